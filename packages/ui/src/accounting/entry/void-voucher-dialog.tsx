/*
 * Asks for a reason and voids one voucher with it. Confirming starts the write; while it runs the
 * dialog is marked busy, and it closes once the write succeeds. A failed write leaves it open with
 * the error text.
 */
import type { VoucherResponse } from "#shared/accounting/vouchers.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useAccountingWrite } from "#ui/data/accounting.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ReasonDialog } from "#ui/kit/overlay/reason-dialog.tsx";

interface VoidVoucherDialogProps {
  /**
   * The id goes into the call and the number into the title, so a caller doesn't need the whole
   * voucher.
   */
  voucher: Pick<VoucherResponse, "id" | "number">;
  onClose: () => void;
}

const GUIDES = {
  modal: "accounting.voucher.void-modal",
  reason: "accounting.voucher.void-reason",
  confirm: "accounting.voucher.void-confirm",
};

export function VoidVoucherDialog({ voucher, onClose }: VoidVoucherDialogProps) {
  // `mutate` takes the bare reason, which is wrapped here into the `{ reason }` body of the call.
  const voidVoucher = useAccountingWrite((reason: string) =>
    api.accounting.voidVoucher(voucher.id, { reason }),
  );
  return (
    <ReasonDialog
      title={`${translate("accounting.voucher.voidTitle")} ${voucher.number}`}
      reasonLabel={translate("accounting.voucher.voidReason")}
      confirmLabel={translate("accounting.voucher.voidAction")}
      busy={voidVoucher.isPending}
      failure={voidVoucher.error && errorText(voidVoucher.error)}
      onConfirm={(reason) => voidVoucher.mutate(reason, { onSuccess: onClose })}
      onClose={onClose}
      guides={GUIDES}
    >
      <p>{translate("accounting.voucher.voidHint")}</p>
    </ReasonDialog>
  );
}
