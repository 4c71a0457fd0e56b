import { useLayoutEffect, useRef } from "react";
import { isSameValue } from "#ui/lib/same-value.ts";

/** For the answer to a save: whether more has been typed since the save was asked for, which it does not hold. */
export function useTypedSince(values: object): () => boolean {
  const latest = useRef(values);
  useLayoutEffect(() => {
    latest.current = values;
  });
  return () => !isSameValue(latest.current, values);
}
