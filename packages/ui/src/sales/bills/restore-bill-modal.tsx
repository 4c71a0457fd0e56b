/*
 * Asks for confirmation before a voided bill is restored, then runs the mutation. Success hands a
 * notice to the caller, while failure shows an error toast. There is no open flag: the dialog is
 * open for as long as the component is mounted.
 */
import { errorText } from "#ui/api/errors.ts";
import { useRestoreBill } from "#ui/data/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { BillInQuestion, type QuestionedBill } from "./bill-in-question.tsx";

interface RestoreBillModalProps {
  bill: QuestionedBill;
  onClose: () => void;
  /**
   * Called on success only, and without onClose, so taking the dialog away is then up to the
   * caller.
   */
  onDone: (notice: string) => void;
}

/** Brings a cancelled bill back under its own number. */
export function RestoreBillModal({ bill, onClose, onDone }: RestoreBillModalProps) {
  const toast = useToast();
  const restore = useRestoreBill(bill.id);
  const confirm = () =>
    restore.mutate(undefined, {
      // The entries of moved follow the first text, parted by dots; an empty list leaves the first
      // text alone.
      onSuccess: ({ moved }) => onDone([translate("billing.bills.restored"), ...moved].join(" · ")),
      // Neither callback runs here, so the dialog stays and the user can confirm again.
      onError: (error) => toast({ tone: "error", message: errorText(error) }),
    });
  return (
    <ConfirmDialog
      open
      onClose={onClose}
      onConfirm={confirm}
      title={translate("billing.bills.restoreTitle")}
      confirmLabel={translate("billing.bills.restoreConfirm")}
      tone="primary"
      loading={restore.isPending}
      guide="billing.bills.restore-confirm"
    >
      <div className="grid gap-3">
        <BillInQuestion bill={bill} />
        <p>{translate("billing.bills.restoreBody")}</p>
        <p className="flex gap-2 text-body text-ink-2">
          <Icon name="infoCircle" className="mt-0.5" />
          {translate("billing.bills.restoreKeepsTrail")}
        </p>
      </div>
    </ConfirmDialog>
  );
}
