import { useState } from "react";
import type { PurchaseReceiptResponse } from "#shared/commerce/goods-receipts.ts";
import { errorText } from "#ui/api/errors.ts";
import { type Delivery, usePayForDelivery, useReceiveGoods } from "#ui/data/purchasing.ts";
import { usePurchaseAttachmentUpload } from "#ui/data/purchasing-attachments.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useIsGone } from "#ui/lib/is-gone.ts";
import { paymentOnDelivery, type ReceivePayment } from "./payment.ts";

interface Posting {
  delivery: Delivery;
  payment: ReceivePayment;
  files: readonly File[];
}

export const postedUnpaidText = ({ receiptNumber: number }: PurchaseReceiptResponse) =>
  fillPlaceholders(translate("purchasing.receive.postedUnpaid"), { number });

/** Brings the goods into the books, then the money handed over with them, then the papers: each of them once. */
export function usePosting(onDone: (receipt: PurchaseReceiptResponse) => void) {
  const toast = useToast();
  const isGone = useIsGone();
  const receiveGoods = useReceiveGoods();
  const pay = usePayForDelivery();
  const upload = usePurchaseAttachmentUpload();
  const [isPosting, setPosting] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [posted, setPosted] = useState<PurchaseReceiptResponse | null>(null);

  return {
    isPosting,
    error,
    /** Set once the goods are in the books, though the payment may still be missing. */
    posted,
    async post({ delivery, payment, files }: Posting): Promise<void> {
      setError(null);
      setPosting(true);
      let receipt = posted;
      try {
        receipt ??= await receiveGoods.mutateAsync(delivery);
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
        setError(errorText(failure, "purchasing.receive.postError"));
        setPosting(false);
      }
    },
  };
}
