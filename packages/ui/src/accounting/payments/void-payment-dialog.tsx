/*
 * Asks for a reason and then voids or deletes one payment. The mode picks the mutation, the title,
 * body and button texts and the guides, while the kind of payment picks the sentence about
 * consequences. A confirmed reason goes to the mutation together with the whole row. Success shows
 * a toast and closes the dialog; a failure shows the error and leaves the dialog open, so the
 * person can try again.
 */
import type { PaymentRow } from "#shared/commerce/payments.ts";
import { errorText } from "#ui/api/errors.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ReasonDialog } from "#ui/kit/overlay/reason-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { useRemovePayment, useVoidPayment } from "./queries.ts";

interface VoidPaymentDialogProps {
  payment: PaymentRow;
  /** A deleted payment also leaves the lists. */
  mode: "void" | "remove";
  onClose: () => void;
}

const CONSEQUENCES = {
  receipt: "payments.void.bodyReceipt",
  refund: "payments.void.bodyReceipt",
  collection: "payments.void.bodyCollection",
  supplier_payment: "payments.void.bodySupplier",
} as const;

const GUIDES = {
  void: { reason: "payments.list.void-reason", confirm: "payments.list.void-confirm" },
  remove: { reason: "payments.list.void-reason", confirm: "payments.list.delete-confirm" },
};

/** Takes a payment back, with the reason for the books. */
export function VoidPaymentDialog({ payment, mode, onClose }: VoidPaymentDialogProps) {
  const { kind, number, documentNumber, partyName, amount } = payment;
  const toast = useToast();
  const voidPayment = useVoidPayment();
  const removePayment = useRemovePayment();
  // Both hooks above run on every render, because React needs a steady order of hooks. Only the
  // chosen one is called, and busy follows that one.
  const write = mode === "void" ? voidPayment : removePayment;
  // Falls back from the payment's own number to that of its document, then to the word for its
  // kind, so the name is there without either number.
  const name = number ?? documentNumber ?? translate(`payments.kind.${kind}`);
  return (
    <ReasonDialog
      title={translate(`payments.${mode}.title`)}
      reasonLabel={translate("payments.void.reasonLabel")}
      placeholder={translate("payments.void.reasonPlaceholder")}
      confirmLabel={translate(`payments.${mode}.confirm`)}
      busy={write.isPending}
      onConfirm={(reason) =>
        write.mutate(
          { row: payment, reason },
          {
            onSuccess: () => {
              toast({ tone: "success", message: translate(`payments.${mode}.done`) });
              onClose();
            },
            onError: (error) => toast({ tone: "error", message: errorText(error) }),
          },
        )
      }
      onClose={onClose}
      guides={GUIDES[mode]}
    >
      <p>
        <strong className="font-semibold">{name}</strong>
        {partyName && ` · ${partyName}`} · {formatRupees(amount)}
      </p>
      <p>
        {fillPlaceholders(translate(`payments.${mode}.body`), { number: number ?? "" })}{" "}
        {translate(CONSEQUENCES[kind])}
      </p>
    </ReasonDialog>
  );
}
