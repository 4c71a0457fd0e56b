import { useState } from "react";
import type { PurchaseReceiptResponse } from "#shared/commerce/deliveries.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { api } from "#ui/api/endpoints.ts";
import type { KeptTry } from "#ui/data/once-write.ts";
import { type Delivery, useReceiveGoods } from "#ui/data/purchasing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { milliOrZero } from "#ui/purchasing/lines.ts";
import { isReceivable } from "#ui/purchasing/statuses.ts";
import { changesOfOrder, onOrderNow } from "./changed-order.ts";

export const postedUnpaidText = ({ receiptNumber: number }: PurchaseReceiptResponse) =>
  translate("purchasing.receive.postedUnpaid", { number });

const askToPost = async (about: "arrivedMeanwhile" | "orderChanged", lines: readonly string[]) =>
  agreesTo({
    title: translate(`purchasing.receive.${about}.title`),
    text: translate(`purchasing.receive.${about}.text`, { lines: lines.join(", ") }),
    yes: translate(`purchasing.receive.${about}.post`),
    no: translate(`purchasing.receive.${about}.back`),
  });

/** Two people may have the same delivery in their hands: it would come in twice. And the office may edit the order. */
async function mayReceive(
  { lines }: Delivery,
  opened: PurchaseOrderResponse,
  now: PurchaseOrderResponse,
): Promise<boolean> {
  // An order that takes no more goods is the server's to refuse.
  if (!isReceivable(now)) return true;
  const before = new Map(opened.lines.map((line) => [line.id, milliOrZero(line.receivedQuantity)]));
  const arrived = now.lines.filter(
    ({ id, receivedQuantity }) => milliOrZero(receivedQuantity) > (before.get(id) ?? 0n),
  );
  const goods = arrived.map(
    ({ name, quantity, receivedQuantity }) =>
      `${name} ${formatQty(receivedQuantity)} / ${formatQty(quantity)}`,
  );
  if (goods.length > 0 && !(await askToPost("arrivedMeanwhile", goods))) return false;
  const changes = changesOfOrder(lines, opened, now);
  return changes.length === 0 || askToPost("orderChanged", changes);
}

/** Brings goods into the books, on their order as it is by now. `kept` remembers what was sent. */
export function useBringIn(kept: KeptTry) {
  const receiveGoods = useReceiveGoods(kept);
  const [isOrderCancelled, setOrderCancelled] = useState(false);
  return {
    /** Somebody has cancelled the order meanwhile: the goods are here all the same. */
    isOrderCancelled,
    /** Null when somebody wants to look at the delivery once more. */
    async bringIn(
      delivery: Delivery,
      order: PurchaseOrderResponse | null,
    ): Promise<PurchaseReceiptResponse | null> {
      if (!order) return receiveGoods.mutateAsync(delivery);
      const now = await api.purchasing.get(order.id);
      setOrderCancelled(now.status === "cancelled");
      // What came in since a try without an answer may be that one.
      const unheard = kept.read()?.inputs.at(-1) as Delivery | undefined;
      if (unheard?.purchaseOrderId !== order.id && !(await mayReceive(delivery, order, now))) return null;
      return receiveGoods.mutateAsync({ ...delivery, lines: onOrderNow(delivery.lines, order, now) });
    },
  };
}
