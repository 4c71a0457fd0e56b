import { useEffect } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { useOnline } from "#ui/lib/online.ts";

/**
 * Goods that were scanned while the server was away are read once it is back: the counter's own copy knows neither what they
 * cost nor how many there are. `fill` is the same function for good.
 */
export function useLateItems<Line extends { itemId: string | null }>(
  unread: readonly Line[],
  change: (next: (lines: readonly Line[]) => readonly Line[]) => void,
  fill: (line: Line, item: ItemWithCostResponse) => Line,
): void {
  const isOnline = useOnline();
  const asked = unread.flatMap(({ itemId }) => (isOnline && itemId) || []);
  const { data: items } = useItemLookup([...new Set(asked)]);
  useEffect(() => {
    if (!items) return;
    change((lines) =>
      lines.map((line) => {
        const item = items.get(line.itemId ?? "");
        return item ? fill(line, item) : line;
      }),
    );
  }, [items, change, fill]);
}
