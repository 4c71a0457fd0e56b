import { type ReactNode, useEffect, useRef, useState } from "react";

/** Drawn at once; as many again each time that the end comes near. */
const STEP = 25;
const NEAR = "1200px";

interface GrowingRowsProps {
  /** The place of a row that must be there, from 0: somebody comes back to it. */
  upTo?: number;
  children: ReactNode;
}

/** The rows of a table that may be thousands: they are drawn as it is scrolled, and the window never stands still. */
export function GrowingRows({ upTo = -1, children }: GrowingRowsProps) {
  const [count, setCount] = useState(STEP);
  if (upTo >= count) setCount(upTo + STEP);
  const endRef = useRef<HTMLTableRowElement>(null);
  const room = { rows: count, isFull: false };
  const drawn = takeRows(children, room);
  const hasMore = room.isFull;

  useEffect(() => {
    const end = endRef.current;
    if (!end || !hasMore) return;
    const watcher = new IntersectionObserver(
      (seen) => {
        if (seen.some(({ isIntersecting }) => isIntersecting)) setCount(count + STEP);
      },
      { rootMargin: NEAR, scrollMargin: NEAR },
    );
    watcher.observe(end);
    return () => watcher.disconnect();
  }, [count, hasMore]);

  return (
    <>
      {drawn}
      {hasMore && <tr ref={endRef} />}
    </>
  );
}

/** The first rows, each in its place and the same element as before: those that are drawn already cost nothing. */
function takeRows(children: ReactNode, room: { rows: number; isFull: boolean }): ReactNode {
  if (!Array.isArray(children)) {
    if (children && typeof children === "object") room.rows -= 1;
    return children;
  }
  const taken: ReactNode[] = [];
  for (const child of children) {
    room.isFull ||= room.rows <= 0 && Boolean(child);
    if (room.isFull) break;
    taken.push(takeRows(child, room));
  }
  return taken;
}
