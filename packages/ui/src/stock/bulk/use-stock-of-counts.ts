import { useEffect, useRef } from "react";
import { sendSales } from "#ui/data/device-state.ts";
import { readStock } from "#ui/data/stock.ts";
import { useOnline } from "#ui/lib/online.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { type BulkStockLine, isToRead, withStock } from "./line.ts";

/** What is typed and scanned quickly is read together. */
const READ_AFTER_MS = 300;

export interface CountedLines {
  lines: readonly BulkStockLine[];
  linesNow: () => readonly BulkStockLine[];
  change: (next: (lines: readonly BulkStockLine[]) => readonly BulkStockLine[]) => void;
}

/**
 * Reads the stock of whatever has just been counted, and keeps it with the count: what is sold afterwards stays sold. Without the
 * server it is read as soon as that answers. The answer reads at once what is still to be read.
 */
export function useStockOfCounts({ lines, linesNow, change }: CountedLines): () => Promise<void> {
  const platform = usePlatform();
  const isOnline = useOnline();
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);

  async function read() {
    if (!linesNow().some(isToRead)) return;
    await sendSales(platform);
    const counted = new Map(linesNow().flatMap((line) => (isToRead(line) ? [[line.item.id, line]] : [])));
    if (counted.size === 0) return;
    const stock = await readStock([...counted.keys()]);
    change((now) =>
      now.map((line) => {
        const [before, there] = [counted.get(line.item.id), stock.get(line.item.id)];
        return before && there !== undefined ? withStock(line, before, there) : line;
      }),
    );
  }

  const hasUnread = isOnline && lines.some(isToRead);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each count has a moment of its own.
  useEffect(() => {
    if (!hasUnread) return;
    waiting.current ??= setTimeout(() => {
      waiting.current = undefined;
      // It is read again when the server is back, and before anything is sent.
      read().catch(() => {});
    }, READ_AFTER_MS);
  }, [hasUnread, lines]);
  useEffect(() => () => clearTimeout(waiting.current), []);
  return read;
}
