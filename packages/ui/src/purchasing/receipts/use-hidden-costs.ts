import { useQueries } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { STOCK_HISTORY_PAGE_SIZE } from "#ui/data/stock.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { isCostOpen, type ReceiptLineDraft } from "./lines.ts";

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
      queryFn: async () => {
        const { items } = await api.stock.movements(itemId, { limit: STOCK_HISTORY_PAGE_SIZE });
        return items.some(({ reason }) => reason === "purchase_receipt");
      },
    })),
    combine: (answers) => itemIds.filter((_, place) => answers[place]?.data),
  });
  return ({ itemId, hasOrderPrice }) =>
    !seesCosts && (hasOrderPrice || (itemId !== null && bought.includes(itemId)));
}
