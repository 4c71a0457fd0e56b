import { useState } from "react";

/** What was read last: it stays in view while something else is being read. */
export function useLastKnown<Value>(value: Value | undefined, isPending: boolean): Value | undefined {
  const [known, setKnown] = useState(value);
  if (value !== undefined && value !== known) setKnown(value);
  return isPending ? known : value;
}
