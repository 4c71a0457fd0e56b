import { useEffect, useRef } from "react";

/** For the body of a table: a line that is added below the fold comes into view. */
export function useShowAddedLine(count: number) {
  const bodyRef = useRef<HTMLTableSectionElement>(null);
  const known = useRef(count);
  useEffect(() => {
    if (count > known.current) bodyRef.current?.lastElementChild?.scrollIntoView({ block: "nearest" });
    known.current = count;
  }, [count]);
  return bodyRef;
}
