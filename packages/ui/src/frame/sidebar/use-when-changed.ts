import { useState } from "react";

/** Reacts while drawing, so that nothing is painted with the state of before. */
export function useWhenChanged<Value>(value: Value, react: (value: Value) => void): void {
  const [known, setKnown] = useState(value);
  if (Object.is(value, known)) return;
  setKnown(value);
  react(value);
}
