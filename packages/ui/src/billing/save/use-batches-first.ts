import { useQueryClient } from "@tanstack/react-query";
import type { StockBatchOptionsResponse } from "#shared/commerce/stock.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { spreadBeyondBatch } from "../cart/batches.ts";
import type { CartLine } from "../cart/line.ts";
import { itemBatchesKey } from "../cart/use-batch-priced-add.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";
import { otherTotalText } from "./agreement.ts";
import type { TotalAfter } from "./use-total-after.ts";

/**
 * A hand may save the bill before it leaves the quantity that it has typed: what is more than the batch has left then still
 * stands at its price. Answers why the bill has to be looked at again, where it comes to another sum.
 */
export function useBatchesFirst(
  { linesNow, tierNow, setLines }: Pick<OpenBillState, "linesNow" | "tierNow" | "setLines">,
  before: string,
  totalAfter: TotalAfter,
) {
  const queryClient = useQueryClient();

  const settle = (all: readonly CartLine[], { uid, itemId }: CartLine) => {
    const stock = queryClient.getQueryData<StockBatchOptionsResponse>(itemBatchesKey(itemId ?? ""));
    return stock ? spreadBeyondBatch(all, uid, stock.batches, tierNow()) : all;
  };

  return async (): Promise<string | null> => {
    const lines = linesNow();
    const settled = lines.reduce(settle, lines);
    if (settled === lines) return null;
    setLines(() => settled);
    const total = (await totalAfter(Promise.resolve())) ?? before;
    if (total === before) return null;
    const item = lines.find((line) => !settled.includes(line))?.name ?? "";
    return otherTotalText(fillPlaceholders(translate("billing.agree.batch"), { item }), { total, before });
  };
}
