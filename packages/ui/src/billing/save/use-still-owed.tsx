import { useState } from "react";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePermission } from "#ui/session/permissions.ts";

const RecordPaymentModal = onDemand(
  async () => (await import("#ui/payment-dialogs/record-payment-modal.tsx")).RecordPaymentModal,
);

interface StillOwed {
  bill: BillDetailResponse;
  goOn: () => void;
}

/** Takes the money for what was forgotten on a paid invoice, as soon as that is corrected. */
export function useStillOwed() {
  const toast = useToast();
  const mayRecord = usePermission("billing.payment.record");
  const [owed, setOwed] = useState<StillOwed | null>(null);
  function end() {
    setOwed(null);
    owed?.goOn();
  }
  return {
    /** `goOn`: what comes once the money is settled. Undefined for who may not take any. */
    collect: mayRecord ? (bill: BillDetailResponse, goOn: () => void) => setOwed({ bill, goOn }) : undefined,
    dialog: owed && (
      <RecordPaymentModal
        bill={owed.bill}
        onClose={end}
        onDone={() => {
          toast({ tone: "success", message: translate("billing.bills.paymentRecorded") });
          end();
        }}
      />
    ),
  };
}
