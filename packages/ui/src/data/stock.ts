import type { StockMovementBatch, StockReason } from "#shared/commerce/stock.ts";
import { api } from "#ui/api/endpoints.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { branchViewStore, writesToAnotherBranch } from "./branch-view.ts";
import { ITEM_LOOKUP_LIMIT } from "./items.ts";
import { readOf } from "./reads.ts";
import { useRowUpdater, useWrite } from "./writes.ts";

export const STOCK_HISTORY_PAGE_SIZE = 50;

/** What there is of these items right now, in the branch in which a change would land. */
export async function readStock(ids: readonly string[]): Promise<ReadonlyMap<string, string>> {
  const read = new Map<string, string>();
  const [id = ""] = ids;
  // Alone, an item says that it is gone.
  if (ids.length === 1) return read.set(id, (await api.items.getToChange(id)).currentStock ?? "0");
  for (let start = 0; start < ids.length; start += ITEM_LOOKUP_LIMIT) {
    const part = ids.slice(start, start + ITEM_LOOKUP_LIMIT);
    const { items } = await api.items.listToSell({ ids: part, limit: ITEM_LOOKUP_LIMIT });
    for (const item of items) read.set(item.id, item.currentStock ?? "0");
  }
  return read;
}

/** What a counter may sell of an item, in the order in which the shop sells it. */
export const itemBatchesQuery = (itemId: string) => ({
  queryKey: ["item-batches", itemId],
  queryFn: () => api.stock.batches(itemId),
  staleTime: 5_000,
  retry: false,
});

export const useStockRowAdjuster = () => useRowUpdater(api.stock.adjust);

/** Gives one lot of the item its own selling price; null returns it to the item's. */
export const useSetLayerPrice = (id: string) =>
  useWrite(
    ({ batchId, sellingPrice }: { batchId: string; sellingPrice: string | null }) =>
      api.stock.setLayerPrice(batchId, { sellingPrice }),
    "trade",
    (cache, layers) => {
      // The answer has the lots of the counter's own branch.
      if (!writesToAnotherBranch(branchViewStore.getState()))
        cache.setQueryData(readOf(api.stock.stockLayers, id).queryKey, layers);
    },
  );

type ReasonTone = "error" | "success" | "warning" | "neutral" | "accent";

const reason = (labelKey: TextKey, tone: ReasonTone) => ({ labelKey, tone });

export const STOCK_MOVEMENT_REASONS: Readonly<Record<StockReason, ReturnType<typeof reason>>> = {
  sale: reason("inventory.ledger.reason_sale", "error"),
  sales_return: reason("inventory.ledger.reason_sales_return", "accent"),
  purchase_receipt: reason("inventory.ledger.reason_purchase_receipt", "success"),
  purchase_return: reason("inventory.ledger.reason_purchase_return", "accent"),
  adjustment: reason("inventory.ledger.reason_adjustment", "warning"),
  opening_balance: reason("inventory.ledger.reason_opening_balance", "success"),
  transfer: reason("inventory.ledger.reason_transfer", "neutral"),
  bill_void: reason("inventory.ledger.reason_bill_void", "success"),
  bill_restore: reason("inventory.ledger.reason_bill_restore", "error"),
  bill_edit: reason("inventory.ledger.reason_bill_edit", "warning"),
};

/** "#3 · LOT-7", or why the quantity belongs to no lot. */
export function movementBatchLabel(entry: StockMovementBatch): string {
  if (entry.unbatched || entry.batchSeq === null) {
    return translate(
      entry.qtyDelta.startsWith("-") ? "inventory.ledger.unbatched" : "inventory.ledger.overdraftFilled",
    );
  }
  return [`#${entry.batchSeq}`, entry.supplierBatchNo].filter(Boolean).join(" · ");
}
