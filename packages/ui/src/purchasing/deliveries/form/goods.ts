import { useQueries } from "@tanstack/react-query";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { StockMovementResponse } from "#shared/commerce/stock.ts";
import { sumPaise } from "#shared/money/paise.ts";
import type { Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { PAGE_ROWS } from "#ui/data/find-record.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { useLateItems } from "#ui/goods/use-late-items.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { isAboveZero } from "#ui/purchasing/lines.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { ReceiveColumn } from "./columns.ts";
import { checkReceiptLine, isCostOpen, type ReceiptLineDraft, withLastCost } from "./lines.ts";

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
    modelOf: useModels(lines),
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

/** What sells well has many movements since its last delivery. */
async function wasBought(itemId: string): Promise<boolean> {
  let cursor: string | null = null;
  do {
    const page: Page<StockMovementResponse> = await api.stock.movements(itemId, { limit: PAGE_ROWS, cursor });
    if (page.items.some(({ reason }) => reason === "purchase_receipt")) return true;
    cursor = page.nextCursor;
  } while (cursor);
  return false;
}

/**
 * For whoever may not see costs: whether the shop knows a price for the goods of a line, and will take it. That it has bought
 * an item before stands in the movements of its stock, which tell no costs.
 */
export function useHiddenCosts(
  lines: readonly ReceiptLineDraft[],
): (line: Pick<ReceiptLineDraft, "itemId" | "hasOrderPrice">) => boolean {
  const seesCosts = usePermission("billing.margin.view");
  const asked = lines.flatMap((line) =>
    !seesCosts && isCostOpen(line) && !line.hasOrderPrice ? (line.itemId ?? []) : [],
  );
  const itemIds = [...new Set(asked)];
  const bought = useQueries({
    queries: itemIds.map((itemId) => ({
      queryKey: ["items", "was-bought", itemId],
      queryFn: () => wasBought(itemId),
    })),
    combine: (answers) => itemIds.filter((_, place) => answers[place]?.data),
  });
  return ({ itemId, hasOrderPrice }) =>
    !seesCosts && (hasOrderPrice || (itemId !== null && bought.includes(itemId)));
}
