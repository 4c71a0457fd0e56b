import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { sumPaise } from "#shared/money/paise.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { useLateItems } from "#ui/goods/use-late-items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { isAboveZero } from "../lines.ts";
import type { ReceiveColumn } from "./columns.ts";
import { checkReceiptLine, isCostOpen, type ReceiptLineDraft, withLastCost } from "./lines.ts";
import { useHiddenCosts } from "./use-hidden-costs.ts";

/** These tell of the item as the shop has it. */
const COLUMNS_OF_ITEM: readonly ReceiveColumn[] = ["inStock", "currentPrice", "sellingPrice", "mrp"];

/** What the shop knows of the goods on a delivery, and what they come to. */
export function useDeliveredGoods(
  lines: readonly ReceiptLineDraft[],
  changeLines: (next: (lines: readonly ReceiptLineDraft[]) => readonly ReceiptLineDraft[]) => void,
  shownColumns: readonly ReceiveColumn[],
) {
  const needsItems = shownColumns.some((column) => COLUMNS_OF_ITEM.includes(column));
  const lookup = useItemLookup(needsItems ? [...new Set(lines.flatMap(({ itemId }) => itemId ?? []))] : []);
  // While an added item is read, the others keep their prices.
  const items = useAnswer(null, lookup).data;
  const itemOf = ({ itemId }: ReceiptLineDraft): ItemWithCostResponse | undefined => items?.get(itemId ?? "");
  const seesCosts = usePermission("billing.margin.view");
  useLateItems(seesCosts ? lines.filter(({ isCostUnread }) => isCostUnread) : [], changeLines, withLastCost);
  const isCostHidden = useHiddenCosts(lines);
  const checks = lines.map((line) => checkReceiptLine(line, itemOf(line)));
  const open = lines.filter(isCostOpen);
  return {
    itemOf,
    /** An empty cost is a price that is not for these eyes; else it is missing. */
    isCostHidden,
    /** Somebody has to say what these goods cost. */
    lacksCost: !open.every(isCostHidden),
    /** Some are booked at a price that is not for these eyes. */
    hasHiddenCosts: open.some(isCostHidden),
    hasGoods: lines.some(({ quantity }) => isAboveZero(quantity)),
    isWrong: checks.some(({ isInvalid }) => isInvalid),
    value: sumPaise(checks.map(({ value }) => value)),
  };
}
