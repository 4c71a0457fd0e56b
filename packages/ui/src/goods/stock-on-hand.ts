import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";

type StockedItem = Pick<ItemWithCostResponse, "trackInventory" | "currentStock" | "uom">;

/** The counter's own copy of an item, read while the server is away, does not say how much there is. */
export const isStockUnknown = ({ trackInventory, currentStock }: StockedItem) =>
  trackInventory && currentStock === null;

/** "12 Pcs", or "-" while nobody can tell. */
export const stockOnHand = (item: StockedItem) =>
  isStockUnknown(item) ? "-" : `${formatQty(item.currentStock ?? 0)} ${unitShortLabel(item.uom)}`;
