import { type ReactNode, useEffect, useRef, useState } from "react";

/** Drawn at once; as many again each time that the end comes near. */
const STEP = 100;
const NEAR = "1200px";

interface GrowingRowsProps<Row> {
  rows: readonly Row[];
  children: (row: Row, index: number) => ReactNode;
}

/** The rows of a table that may be thousands: they are drawn as it is scrolled, and the window never stands still. */
export function GrowingRows<Row>({ rows, children }: GrowingRowsProps<Row>) {
  const [count, setCount] = useState(STEP);
  const endRef = useRef<HTMLTableRowElement>(null);
  const hasMore = count < rows.length;

  useEffect(() => {
    const end = endRef.current;
    if (!end || !hasMore) return;
    const watcher = new IntersectionObserver(
      (seen) => {
        if (seen.some(({ isIntersecting }) => isIntersecting)) setCount(count + STEP);
      },
      { root: scrollerOf(end), rootMargin: NEAR },
    );
    watcher.observe(end);
    return () => watcher.disconnect();
  }, [count, hasMore]);

  return (
    <>
      {rows.slice(0, count).map(children)}
      {hasMore && <tr ref={endRef} />}
    </>
  );
}

/** What moves the rows: the table's own room, or the page around it. */
function scrollerOf(row: Element): Element | null {
  for (let room = row.parentElement; room; room = room.parentElement) {
    if (room.scrollHeight > room.clientHeight && /auto|scroll/.test(getComputedStyle(room).overflowY)) {
      return room;
    }
  }
  return null;
}
