import { type RefObject, useLayoutEffect, useRef } from "react";

/** A value as it was drawn last, for work that ends later than it began. */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}
