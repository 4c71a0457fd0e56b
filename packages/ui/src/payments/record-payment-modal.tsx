import { useRef, useState } from "react";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { errorText } from "#ui/api/errors.ts";
import { useRecordBillPayment } from "#ui/data/bills.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { TenderAccountSelects } from "./money-account-select.tsx";
import { PaymentAmountHeader, RevealFieldToggle } from "./payment-dialog-parts.tsx";
import { SplitPaymentPanel } from "./split-payment-panel.tsx";
import { moneyAccountField, type TenderAccounts } from "./tender-accounts.ts";
import { useSplitPayment } from "./use-split-payment.ts";

/** Another amount is typed over the one that is due, not behind it. */
const selectAmount = (section: HTMLElement | null) => section?.querySelector("input")?.select();

interface RecordPaymentModalProps {
  bill: Pick<BillDetailResponse, "id" | "billNumber" | "customerName" | "total" | "amountPaid">;
  onClose: () => void;
  onDone: () => void;
}

/** Takes money for an issued bill. */
export function RecordPaymentModal({ bill, onClose, onDone }: RecordPaymentModalProps) {
  const due = toPaise(bill.total) - toPaise(bill.amountPaid);
  const remaining = toRupees(due > 0n ? due : 0n);
  const split = useSplitPayment(remaining);
  const [accounts, setAccounts] = useState<TenderAccounts>({});
  const [reference, setReference] = useState("");
  // Sent again after a lost reply, a tender is not taken twice; a changed one is another tender.
  const keys = useRef(new Map<string, string>());
  const record = useRecordBillPayment();
  const toast = useToast();
  const tenders = split.billPayments();

  function submit() {
    const payments = tenders.map(({ method, amount }) => {
      const payment = {
        method,
        amount,
        reference: reference.trim() || null,
        ...moneyAccountField(accounts, method),
      };
      const contents = JSON.stringify(payment);
      const idempotencyKey = keys.current.get(contents) ?? crypto.randomUUID();
      keys.current.set(contents, idempotencyKey);
      return { ...payment, idempotencyKey };
    });
    record
      .mutateAsync({ id: bill.id, input: { payments } }, { onSuccess: onDone })
      // Also when the dialog was closed meanwhile.
      .catch((error) => toast({ tone: "error", message: errorText(error) }));
  }

  return (
    <Modal
      open
      onClose={onClose}
      title={translate("billing.payment.title")}
      footer={
        <>
          <Button type="button" variant="ghost" onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            data-enter-submit=""
            disabled={tenders.length === 0}
            loading={record.isPending}
            onClick={submit}
            {...guideId("billing.bills.record-payment-btn")}
          >
            {translate("billing.payment.submit")}
          </Button>
        </>
      }
    >
      <div className="grid gap-3">
        <PaymentAmountHeader
          mono
          title={bill.billNumber ?? ""}
          subtitle={bill.customerName ?? translate("billing.bills.walkIn")}
          amount={formatRupees(remaining)}
          caption={fillPlaceholders(translate("billing.payment.ofTotal"), {
            total: formatRupees(bill.total),
          })}
        />
        <section ref={selectAmount} className="grid gap-2">
          <h3 className="text-label font-medium text-ink-2">{translate("billing.payment.method")}</h3>
          <SplitPaymentPanel split={split} size="lg" showCredit={false} />
          <TenderAccountSelects
            tenders={tenders}
            value={accounts}
            onChange={setAccounts}
            guide="billing.payment.received-into"
          />
        </section>
        <RevealFieldToggle
          label={translate("billing.payment.addReference")}
          guide="billing.bills.record-payment-reference"
        >
          <FormField label={translate("billing.payment.reference")}>
            {(field) => (
              <TextInput
                {...field}
                // The button that revealed it has lost the focus.
                autoFocus
                maxLength={120}
                value={reference}
                placeholder={translate("billing.payment.referencePlaceholder")}
                onChange={(event) => setReference(event.target.value)}
              />
            )}
          </FormField>
        </RevealFieldToggle>
      </div>
    </Modal>
  );
}
