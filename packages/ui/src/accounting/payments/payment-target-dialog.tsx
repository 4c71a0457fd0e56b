/*
 * Picks the dialog that suits a payment target: an invoice opens the payment modal, a customer the
 * receipt modal, a supplier or a purchase order the supplier modal. `PartyPaymentDialog` puts a
 * step before that, driven by a value its parent holds: null renders nothing, "asked" shows the
 * picker, and the picked target goes up through `onTarget` and comes back as the prop that opens
 * its modal. Closing at either step hands null to the parent.
 */
import { useEffectiveBranchId } from "#ui/data/branch-view.ts";
import { useCurrentBranch } from "#ui/data/current-branch.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PaySupplierModal } from "#ui/payment-dialogs/pay-supplier-modal.tsx";
import { RecordPaymentModal } from "#ui/payment-dialogs/record-payment-modal.tsx";
import { RecordReceiptModal } from "#ui/sales/receipts/record-receipt-modal.tsx";
import { NewPaymentDialog } from "./new-payment-dialog.tsx";
import type { PaymentTarget } from "./pick-lists.tsx";

/** The dialog in which money for this invoice, order or party is recorded. */
export function PaymentTargetDialog({ target, onClose }: { target: PaymentTarget; onClose: () => void }) {
  const inView = useEffectiveBranchId();
  const { here } = useCurrentBranch();
  if (target.kind === "invoice") {
    return <RecordPaymentModal bill={target.bill} onClose={onClose} onDone={onClose} />;
  }
  if (target.kind === "customer") {
    // `due` is optional in the target. The id as key makes React build a fresh modal for another
    // customer, so no typed state carries over.
    const { id, name, due } = target;
    return <RecordReceiptModal key={id} customerId={id} name={name} due={due} onClose={onClose} />;
  }
  if (target.kind === "supplier") {
    const { supplier } = target;
    // A delivery of the counter's own branch need not name it.
    const branchIds = inView === here?.id ? [inView, undefined] : [inView];
    // With branch "a" in view and "a" also the current one, `branchIds` is ["a", undefined]; with
    // "b" in view it is just ["b"].
    const listed = { due: supplier.payable, branchIds };
    return (
      <PaySupplierModal key={supplier.supplierId} supplier={supplier} listed={listed} onClose={onClose} />
    );
  }
  // The other three kinds have returned by now, so TypeScript knows the target is a purchase. A
  // kind added to `PaymentTarget` without an `order` stops compiling here.
  const { supplierId, supplierName, poNumber } = target.order;
  return (
    <PaySupplierModal
      key={poNumber}
      supplier={{ supplierId, supplierName }}
      order={{ poNumber }}
      onClose={onClose}
    />
  );
}

interface PartyPaymentDialogProps {
  kind: "customer" | "supplier";
  /** Whose money it is; "asked" while that has to be chosen. */
  target: PaymentTarget | "asked" | null;
  onTarget: (target: PaymentTarget | null) => void;
}

/** Records a party's money, for a list of parties. */
export function PartyPaymentDialog({ kind, target, onTarget }: PartyPaymentDialogProps) {
  const close = () => onTarget(null);
  if (target !== "asked") return target && <PaymentTargetDialog target={target} onClose={close} />;
  const title = translate(
    kind === "customer" ? "accounting.ar.recordReceipt" : "accounting.ap.recordPayment",
  );
  return <NewPaymentDialog kind={kind} title={title} onClose={close} onPick={onTarget} />;
}
