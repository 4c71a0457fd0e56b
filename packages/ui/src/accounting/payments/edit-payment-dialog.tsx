import { useState } from "react";
import { SUPPLIER_PAYMENT_METHODS } from "#shared/accounting/supplier-payments.ts";
import { PAYMENT_METHODS } from "#shared/commerce/fields.ts";
import type { PaymentEditability, PaymentRow } from "#shared/commerce/payments.ts";
import { errorText } from "#ui/api/errors.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { type PaymentIncreaseMode, paymentChangeEffect } from "./payment-change.ts";
import { PaymentChangePreview } from "./payment-change-preview.tsx";
import { editKindOf, useEditPayment, usePaymentEditability } from "./queries.ts";

interface EditPaymentDialogProps {
  payment: PaymentRow;
  onClose: () => void;
}

/** Corrects a recorded payment, and shows what that does before it is saved. */
export function EditPaymentDialog({ payment, onClose }: EditPaymentDialogProps) {
  const read = usePaymentEditability(editKindOf(payment), payment.id);
  // Only an answer to this opening counts: what may be edited changes from one minute to the next.
  const isPending = !read.isFetchedAfterMount;
  const record = isPending ? undefined : read.data;
  const title = fillPlaceholders(translate("payments.edit.title"), { number: payment.number ?? "" });
  if (record && !record.editBlockedReason) {
    return <EditForm payment={payment} record={record} title={title} onClose={onClose} />;
  }
  return (
    <Modal open onClose={onClose} size="md" title={title}>
      {!record && <DetailPending error={isPending ? null : read.error} refetch={read.refetch} />}
      {record?.editBlockedReason && (
        <p className="text-read">{translate(`payments.edit.blocked.${record.editBlockedReason}`)}</p>
      )}
    </Modal>
  );
}

interface EditFormProps extends EditPaymentDialogProps {
  record: PaymentEditability;
  title: string;
}

function EditForm({ payment, record: current, title, onClose }: EditFormProps) {
  // As it was when the dialog opened: a later reading must not move what is being typed against.
  const [record] = useState(current);
  const [amount, setAmount] = useState(record.amount);
  const [method, setMethod] = useState(record.method);
  const [reference, setReference] = useState(record.reference ?? "");
  const [note, setNote] = useState(record.note ?? "");
  const [increase, setIncrease] = useState<PaymentIncreaseMode>("spread");
  const toast = useToast();
  const edit = useEditPayment();

  const effect = paymentChangeEffect(record, amount, increase);
  const before = {
    amount: record.amount,
    method: record.method,
    reference: record.reference,
    note: record.note,
  };
  const changes = changedFields(before, {
    amount: effect.kind === "same" ? record.amount : amount.trim(),
    method,
    reference: reference.trim() || null,
    note: note.trim() || null,
  });
  const canSave = effect.kind !== "invalid" && effect.kind !== "over" && Object.keys(changes).length > 0;
  const methods = payment.kind === "receipt" ? PAYMENT_METHODS : SUPPLIER_PAYMENT_METHODS;

  const save = () =>
    edit.mutate(
      {
        row: payment,
        changes: { ...changes, ...(effect.kind === "up" && { increase }) },
      },
      {
        onSuccess: () => {
          toast({ tone: "success", message: translate("payments.edit.done") });
          onClose();
        },
        onError: (error) => toast({ tone: "error", message: errorText(error) }),
      },
    );

  return (
    <Modal
      open
      holdsTyped
      onClose={onClose}
      size="md"
      title={title}
      guide="payments.edit.modal"
      footer={
        <>
          <Button variant="ghost" disabled={edit.isPending} onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            data-enter-submit=""
            disabled={!canSave}
            loading={edit.isPending}
            onClick={save}
            guide="payments.edit.save"
          >
            {translate("payments.edit.save")}
          </Button>
        </>
      }
    >
      {/* What is typed after Save would go with the dialog, as if it were saved too. */}
      <div className="grid gap-3" inert={edit.isPending}>
        <p className="text-read">
          {record.partyName && (
            <>
              <strong className="font-semibold">{record.partyName}</strong> ·{" "}
            </>
          )}
          {fillPlaceholders(translate("payments.edit.was"), { amount: formatRupees(record.amount) })}
        </p>
        <FormField label={translate("payments.edit.amount")} required>
          {(field) => (
            <PrefixedInput
              {...field}
              prefix={translate("common.currencySymbol")}
              inputMode="decimal"
              autoComplete="off"
              wrapperClassName="max-w-50"
              value={amount}
              onChange={(event) => setAmount(event.target.value)}
              {...guideId("payments.edit.amount")}
            />
          )}
        </FormField>
        <PaymentChangePreview effect={effect} increase={increase} onIncrease={setIncrease} />
        <FormField label={translate("payments.edit.method")}>
          {(field) => (
            <SegmentedControl
              {...field}
              size="sm"
              className="self-start"
              ariaLabel={translate("payments.edit.method")}
              value={method}
              onChange={setMethod}
              options={methods.map((value) => ({
                value,
                label: translate(`common.activity.method.${value}`),
              }))}
              {...guideId("payments.edit.method")}
            />
          )}
        </FormField>
        <div className="grid grid-cols-2 gap-3">
          <TextField
            label={translate("payments.edit.reference")}
            maxLength={120}
            autoComplete="off"
            value={reference}
            onChange={setReference}
            guide="payments.edit.reference"
          />
          <TextField
            label={translate("payments.edit.note")}
            maxLength={300}
            autoComplete="off"
            value={note}
            onChange={setNote}
            guide="payments.edit.note"
          />
        </div>
        <p className="text-label text-ink-3">
          {translate(
            record.recordMode === "rewrite" ? "payments.edit.modeRewrite" : "payments.edit.modeCorrection",
          )}
        </p>
      </div>
    </Modal>
  );
}
