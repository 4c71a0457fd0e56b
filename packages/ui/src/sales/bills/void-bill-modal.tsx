/*
 * Asks for a reason and voids the bill with it. The mutation's pending and error states feed the
 * dialog, so a failure is shown inside it and the user can confirm again. Success calls onDone
 * with a notice text.
 */
import { errorText } from "#ui/api/errors.ts";
import { useVoidBill } from "#ui/data/bills.ts";
import { keptMoney } from "#ui/data/moved-money.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ReasonDialog } from "#ui/kit/overlay/reason-dialog.tsx";
import { BillInQuestion, type QuestionedBill } from "./bill-in-question.tsx";

interface VoidBillModalProps {
  bill: QuestionedBill;
  onClose: () => void;
  /**
   * Called on success only; onClose is not called as well, so the caller has to take the dialog
   * away.
   */
  onDone: (notice: string) => void;
}

/** Cancels an issued bill. It keeps its number and says why. */
export function VoidBillModal({ bill, onClose, onDone }: VoidBillModalProps) {
  const cancel = useVoidBill(bill.id);
  const confirm = (reason: string) =>
    cancel.mutate(reason, {
      // keptMoney gets the bill from the answer, as the bill prop dates from before the voiding.
      onSuccess: ({ bill: voided, moved }) =>
        onDone([translate("billing.bills.voided"), ...moved, ...keptMoney(voided)].join(" · ")),
    });
  return (
    <ReasonDialog
      title={translate("billing.bills.voidTitle")}
      reasonLabel={translate("billing.bills.voidReasonLabel")}
      placeholder={translate("billing.bills.voidReasonPlaceholder")}
      confirmLabel={translate("billing.bills.voidConfirm")}
      busy={cancel.isPending}
      failure={cancel.error && errorText(cancel.error)}
      onConfirm={confirm}
      onClose={onClose}
      guides={{ confirm: "billing.bills.void-confirm" }}
    >
      <BillInQuestion bill={bill} />
      <p>{translate("billing.bills.voidBody")}</p>
    </ReasonDialog>
  );
}
