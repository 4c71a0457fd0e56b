/*
 * Asks for a reason and hands it to the caller's `takeBack`, run through useAccountingWrite. The
 * pending state and the error of that write go back into the dialog, which closes on success
 * alone; after a failure it stays open and shows the error text.
 */
import { errorText } from "#ui/api/errors.ts";
import { useAccountingWrite } from "#ui/data/accounting.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ReasonDialog } from "#ui/kit/overlay/reason-dialog.tsx";

interface VoidDialogProps {
  /**
   * Shown in the title and nowhere else; it doesn't select what is voided.
   */
  number: string;
  /** What it does to the books. */
  hint: string;
  /**
   * Gets just the reason, so the caller must already have bound it to the document to void.
   */
  takeBack: (reason: string) => Promise<unknown>;
  onClose: () => void;
  /** "accounting.voucher" */
  guide: string;
}

/** Voids a voucher or a settlement, with the reason for the books. */
export function VoidDialog({ number, hint, takeBack, onClose, guide }: VoidDialogProps) {
  const write = useAccountingWrite(takeBack);
  return (
    <ReasonDialog
      title={`${translate("accounting.voucher.voidTitle")} ${number}`}
      reasonLabel={translate("accounting.voucher.voidReason")}
      confirmLabel={translate("accounting.voucher.voidAction")}
      busy={write.isPending}
      failure={write.error && errorText(write.error)}
      onConfirm={(reason) => write.mutate(reason, { onSuccess: onClose })}
      onClose={onClose}
      guides={{
        modal: `${guide}.void-modal`,
        reason: `${guide}.void-reason`,
        confirm: `${guide}.void-confirm`,
      }}
    >
      <p>{hint}</p>
    </ReasonDialog>
  );
}
