import { useCallback } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { parseMilli } from "../cart/decimals.ts";
import { lastLineOfItem, mergeItemIntoCart } from "../cart/line.ts";
import type { useAddItems } from "../controls/use-add-items.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";

/** Sets how many of an item are in the cart, by the buttons on its card. More of it must be in stock. */
export function useCardQuantity(
  { linesNow, tierNow, setLines }: Pick<OpenBillState, "linesNow" | "tierNow" | "setLines">,
  allowsStock: ReturnType<typeof useAddItems>["allowsStock"],
  setQuantity: (uid: string, quantity: string) => void,
) {
  return useCallback(
    (item: ItemWithCostResponse, quantity: string) => {
      const line = lastLineOfItem(linesNow(), item.id);
      const more = parseMilli(quantity) - parseMilli(line?.quantity ?? "0");
      if (more > 0n && !allowsStock(item, quantityText(more))) return;
      if (line) setQuantity(line.uid, quantity);
      else setLines((lines) => mergeItemIntoCart(lines, item, quantity, { tier: tierNow() }));
    },
    [linesNow, tierNow, setLines, allowsStock, setQuantity],
  );
}
