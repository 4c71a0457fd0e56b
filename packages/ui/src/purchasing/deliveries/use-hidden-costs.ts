import { useQueries } from "@tanstack/react-query";
import type { StockMovementResponse } from "#shared/commerce/stock.ts";
import type { Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { PAGE_ROWS } from "#ui/data/find-record.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { isCostOpen, type ReceiptLineDraft } from "./lines.ts";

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
