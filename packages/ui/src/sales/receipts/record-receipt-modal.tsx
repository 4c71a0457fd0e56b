import { useState } from "react";
import type { ReceiptAllocationSuggestion } from "#shared/commerce/receipts.ts";
import { computedPaise, toPaise, toRupees } from "#shared/money/paise.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { AllocatedPaymentDialog } from "#ui/payments/allocated-payment-dialog.tsx";
import { type AllocationRow, RECEIPT_ALLOCATION_COPY } from "#ui/payments/allocation.ts";
import { RevealFieldToggle } from "#ui/payments/payment-dialog-parts.tsx";
import { useSplitPayment } from "#ui/payments/use-split-payment.ts";
import { useCreateReceipt, useReceiptSuggestion } from "./queries.ts";

const GUIDES = {
  date: "ledger.receipt.date",
  method: "ledger.receipt.method",
  account: "ledger.receipt.received-into",
  toggle: "ledger.receipt.allocation-toggle",
  row: "ledger.receipt.allocate-row",
  cancel: "ledger.receipt.cancel",
  submit: "ledger.receipt.submit",
};

interface RecordReceiptModalProps {
  customerId: string;
  name: string;
  onClose: () => void;
}

/** Takes money that a customer pays on his account, not at a bill. */
export function RecordReceiptModal({ customerId, name, onClose }: RecordReceiptModalProps) {
  const [reference, setReference] = useState("");
  const [note, setNote] = useState("");
  const create = useCreateReceipt();

  const owed = useReceiptSuggestion(customerId, "0").data?.totalOutstanding;
  const split = useSplitPayment(owed && computedPaise(owed) > 0n ? owed : "");
  const amount = toRupees(split.tenders().reduce((sum, tender) => sum + toPaise(tender.amount), 0n));
  const proposal = useReceiptSuggestion(customerId, amount === "0.00" ? "0" : amount);
  const outstanding = owed ?? proposal.data?.totalOutstanding;

  return (
    <AllocatedPaymentDialog
      title={translate("ledger.receipt.title")}
      party={{
        label: translate("ledger.receipt.collectingFrom"),
        name,
        amount: outstanding === undefined ? "…" : formatRupees(outstanding),
        caption: translate("ledger.receipt.outstanding"),
      }}
      split={split}
      direction="in"
      rows={proposal.data?.invoices.map(allocationRow) ?? []}
      read={proposal}
      texts={{
        date: translate("ledger.receipt.date"),
        method: translate("ledger.receipt.method"),
        submit: translate("ledger.receipt.submit"),
        failed: "ledger.receipt.failed",
      }}
      copy={RECEIPT_ALLOCATION_COPY}
      guides={GUIDES}
      details={[reference.trim(), note.trim()]}
      record={({ method, amount: paid, date, accountId, allocations, idempotencyKey }) =>
        create.mutateAsync({
          customerId,
          method,
          amount: paid,
          receiptDate: date,
          idempotencyKey,
          allocations: allocations.map((share) => ({ billId: share.key, amount: share.amount })),
          ...(accountId && { moneyAccountId: accountId }),
          ...(reference.trim() && { reference: reference.trim() }),
          ...(note.trim() && { note: note.trim() }),
        })
      }
      onClose={onClose}
      onRecorded={onClose}
    >
      <RevealFieldToggle label={translate("ledger.receipt.addDetails")} guide="ledger.receipt.add-details">
        <div className="grid grid-cols-2 gap-3">
          <FormField label={translate("ledger.receipt.reference")}>
            {(field) => (
              <TextInput
                {...field}
                // The button that revealed it has lost the focus.
                autoFocus
                maxLength={120}
                value={reference}
                placeholder={translate("ledger.receipt.referencePlaceholder")}
                onChange={(event) => setReference(event.target.value)}
                {...guideId("ledger.receipt.reference")}
              />
            )}
          </FormField>
          <FormField label={translate("ledger.receipt.note")}>
            {(field) => (
              <TextInput
                {...field}
                maxLength={500}
                value={note}
                placeholder={translate("ledger.receipt.notePlaceholder")}
                onChange={(event) => setNote(event.target.value)}
                {...guideId("ledger.receipt.note")}
              />
            )}
          </FormField>
        </div>
      </RevealFieldToggle>
    </AllocatedPaymentDialog>
  );
}

const allocationRow = (invoice: ReceiptAllocationSuggestion): AllocationRow => ({
  key: invoice.billId,
  reference: [invoice.billNumber ?? "-", invoice.branchName].filter(Boolean).join(" · "),
  date: invoice.invoiceDate,
  daysOverdue: invoice.daysOverdue,
  outstanding: invoice.outstanding,
  value: invoice.suggested,
});

interface RecordReceiptModalHostProps {
  open: boolean;
  onClose: () => void;
  customerId: string;
  customerName: string;
}

/** Each customer begins with an empty dialog. */
export function RecordReceiptModalHost(props: RecordReceiptModalHostProps) {
  const { open, onClose, customerId, customerName } = props;
  return (
    open && (
      <RecordReceiptModal key={customerId} onClose={onClose} customerId={customerId} name={customerName} />
    )
  );
}
