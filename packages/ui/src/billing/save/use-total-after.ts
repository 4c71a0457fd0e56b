import { useLayoutEffect, useRef } from "react";

/** The next customer stands behind this bill: a reading that takes longer goes on by itself. */
const PATIENCE_MS = 2000;

const pause = (ms = 0) => new Promise((resolve) => setTimeout(resolve, ms));

/** What the screen asks for the bill once something has been read anew; null when another bill is in front by then. */
export type TotalAfter = (reading: Promise<unknown>, patience?: number) => Promise<string | null>;

export function useTotalAfter(billId: string, total: string): TotalAfter {
  const shown = useRef({ billId, total });
  useLayoutEffect(() => {
    shown.current = { billId, total };
  });
  return async (reading, patience = PATIENCE_MS) => {
    await Promise.race([reading.catch(() => {}), pause(patience)]);
    // Queries tell the screen of their answers in a task of their own.
    await pause();
    return shown.current.billId === billId ? shown.current.total : null;
  };
}
