import { useRef, useState } from "react";
import type { PurchaseReceiptResponse } from "#shared/commerce/goods-receipts.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { wasNotDone } from "#ui/data/once.ts";
import { type Delivery, usePayForDelivery, useReceiveGoods } from "#ui/data/purchasing.ts";
import { usePurchaseAttachmentUpload } from "#ui/data/purchasing-attachments.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { milliOrZero } from "../lines.ts";
import { isReceivable } from "../statuses.ts";
import { useTellOtherTotal } from "../use-tell-other-total.ts";
import { changesOfOrder, onOrderNow } from "./changed-order.ts";
import { paymentOnDelivery, type ReceivePayment } from "./payment.ts";

interface Posting {
  /** As the form was filled from it. */
  order: PurchaseOrderResponse | null;
  delivery: Delivery;
  payment: ReceivePayment;
  files: readonly File[];
  /** What the delivery comes to on the screen; null while that hides costs. */
  total: string | null;
}

export const postedUnpaidText = ({ receiptNumber: number }: PurchaseReceiptResponse) =>
  fillPlaceholders(translate("purchasing.receive.postedUnpaid"), { number });

const askToPost = async (about: "arrivedMeanwhile" | "orderChanged", lines: readonly string[]) =>
  (await ask({
    title: translate(`purchasing.receive.${about}.title`),
    text: fillPlaceholders(translate(`purchasing.receive.${about}.text`), { lines: lines.join(", ") }),
    choices: [
      { id: "post", label: translate(`purchasing.receive.${about}.post`) },
      { id: "back", label: translate(`purchasing.receive.${about}.back`) },
    ],
  })) === "post";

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

/** Brings the goods into the books, then the money handed over with them, then the papers: each of them once. */
export function usePosting(onDone: (receipt: PurchaseReceiptResponse) => void) {
  const toast = useToast();
  const tellOtherTotal = useTellOtherTotal();
  const isGone = useIsGone();
  const receiveGoods = useReceiveGoods();
  const pay = usePayForDelivery();
  const upload = usePurchaseAttachmentUpload();
  /** The order on which goods may have come in unheard. */
  const unheard = useRef<string>(null);
  const [isOrderCancelled, setOrderCancelled] = useState(false);
  const [isPosting, setPosting] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [posted, setPosted] = useState<PurchaseReceiptResponse | null>(null);

  /** Null when somebody wants to look at the delivery once more. */
  async function bringIn(
    delivery: Delivery,
    order: PurchaseOrderResponse | null,
  ): Promise<PurchaseReceiptResponse | null> {
    if (!order) return receiveGoods.mutateAsync(delivery);
    const now = await api.purchasing.get(order.id);
    setOrderCancelled(now.status === "cancelled");
    // What came in since a try without an answer may be that one.
    if (unheard.current !== order.id && !(await mayReceive(delivery, order, now))) return null;
    try {
      return await receiveGoods.mutateAsync({ ...delivery, lines: onOrderNow(delivery.lines, order, now) });
    } catch (failure) {
      if (!wasNotDone(failure)) unheard.current = order.id;
      throw failure;
    }
  }

  async function compareTotal({ id, receiptNumber: number }: PurchaseReceiptResponse, shown: string) {
    const { items } = await api.purchasing.listReceipts({ search: number });
    tellOtherTotal(number, items.find((receipt) => receipt.id === id)?.amountPayable ?? shown, shown);
  }

  return {
    isPosting,
    error,
    /** Somebody has cancelled the order meanwhile: the goods are here all the same. */
    isOrderCancelled,
    /** Set once the goods are in the books, though the payment may still be missing. */
    posted,
    async post({ order, delivery, payment, files, total }: Posting): Promise<void> {
      setError(null);
      setPosting(true);
      let receipt = posted;
      try {
        receipt ??= await bringIn(delivery, order);
        if (!receipt) {
          setPosting(false);
          return;
        }
        // Unanswered, the delivery's own page still shows what is owed.
        if (!posted && total) void compareTotal(receipt, total).catch(() => {});
        setPosted(receipt);
        if (payment.isOn) await pay.mutateAsync(paymentOnDelivery(payment, receipt, delivery));
        if (files.length > 0) {
          await upload(receipt.id, files).catch(() =>
            toast({ tone: "warning", message: translate("purchases.attachments.postedButUploadFailed") }),
          );
        }
        // Whoever went on to a customer meanwhile stays there.
        if (!isGone.current) onDone(receipt);
      } catch (failure) {
        if (isGone.current && receipt) toast({ tone: "warning", message: postedUnpaidText(receipt) });
        // Where the order could not be read, no write has told of it.
        else if (isGone.current) toast({ tone: "error", message: errorText(failure) });
        setError(errorText(failure, "purchasing.receive.postError"));
        setPosting(false);
      }
    },
  };
}
