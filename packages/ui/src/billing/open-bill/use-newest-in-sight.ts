import { type RefObject, useEffect } from "react";

/** Scrolls a list of lines so that the one that came last can be seen. */
export function useNewestInSight(listRef: RefObject<Element | null>, count: number): void {
  useEffect(() => {
    listRef.current?.children[count - 1]?.scrollIntoView({ block: "nearest" });
  }, [listRef, count]);
}
