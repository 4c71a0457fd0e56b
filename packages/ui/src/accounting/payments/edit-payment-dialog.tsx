/*
 * Lets the user correct the amount, method, reference and note of a recorded payment. The dialog
 * first reads whether the payment may be edited: a blocked one shows the reason, an editable one
 * opens the form. The form works against the record as it stood at opening. The typed amount goes
 * through paymentChangeEffect, whose result feeds the preview, helps decide whether saving is
 * possible and settles whether the increase mode is sent. Only fields that differ from the record
 * go into the mutation.
 */
import { useState } from "react";
import { SUPPLIER_PAYMENT_METHODS } from "#shared/accounting/supplier-payments.ts";
import { PAYMENT_METHODS } from "#shared/commerce/fields.ts";
import { EditPaymentSchema, type PaymentEditability, type PaymentRow } from "#shared/commerce/payments.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadNow } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useBookedAccount } from "#ui/kit/payment/booked-account.ts";
import { changedFields } from "#ui/kit/record/changes.ts";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { Field, fieldsOf, Text } from "#ui/kit/record/fields.tsx";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import { type PaymentChangeEffect, type PaymentIncreaseMode, paymentChangeEffect } from "./payment-change.ts";
import { editKindOf, useEditPayment } from "./queries.ts";

interface EditPaymentDialogProps {
  payment: PaymentRow;
  onClose: () => void;
}

/** Corrects a recorded payment, and shows what that does before it is saved. */
export function EditPaymentDialog({ payment, onClose }: EditPaymentDialogProps) {
  const read = useReadNow(api.payments.editability, editKindOf(payment), payment.id);
  // Only an answer to this opening counts: what may be edited changes from one minute to the next.
  const isPending = !read.isFetchedAfterMount;
  // While the read is pending, data left from an earlier opening is passed over, because EditForm
  // keeps the first record it is given.
  const record = isPending ? undefined : read.data;
  const title = translate("payments.edit.title", { number: payment.number ?? "" });
  if (record && !record.editBlockedReason) {
    return <EditForm payment={payment} record={record} title={title} onClose={onClose} />;
  }
  return (
    <Modal onClose={onClose} size="md" title={title}>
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
  const { amount: paid, method, reference, note } = record;
  // The text fields need strings, so a null reference or note starts as an empty one; the
  // comparison below turns blanks back into null.
  const [opened] = useState({ amount: paid, method, reference: reference ?? "", note: note ?? "" });
  // Matters only when the amount goes up: "spread" settles what the party owes first, "advance"
  // puts all of the extra on account.
  const [increase, setIncrease] = useState<PaymentIncreaseMode>("spread");
  const toast = useToast();
  const edit = useEditPayment();
  const accountOf = useBookedAccount(payment.kind === "receipt" ? "in" : "out");
  const draft = useDraft(opened);
  const { values } = draft;
  // Worked out anew on each render, so the preview and the save button follow both the typed
  // amount and the increase mode.
  const effect = paymentChangeEffect(record, values.amount, increase);
  // An amount that is merely written differently, such as "1000.0" for "1000.00", has the effect
  // "same" and is replaced by the recorded one, so it does not count as a change. Blank texts
  // become null for the same reason: an untouched empty note must equal the null in the record.
  const changes = changedFields(
    { amount: paid, method, reference, note },
    {
      amount: effect.kind === "same" ? paid : values.amount.trim(),
      method: values.method,
      reference: values.reference.trim() || null,
      note: values.note.trim() || null,
    },
  );
  // An unusable amount bars saving even if only the note was meant to change, and so does a form
  // in which nothing differs.
  const isRight = effect.kind !== "invalid" && effect.kind !== "over" && Object.keys(changes).length > 0;
  const form = useEditing<typeof opened, unknown>(draft, {
    // The object names no field, since the preview already tells what is wrong with the amount.
    missing: () => (isRight ? undefined : {}),
    send() {
      // By another method the money lies in another account, and in one of this branch.
      const account = changes.method && accountOf(changes.method, null);
      // The increase mode is sent only with a higher amount, and an account only when the method
      // changed and one was found for it. Spreading a false or undefined value adds no key, so
      // otherwise neither appears in the request.
      const further = {
        ...(effect.kind === "up" && { increase }),
        ...(account && { moneyAccountId: account }),
      };
      return edit.mutateAsync({ row: payment, changes: { ...changes, ...further } });
    },
    isToldAside: true,
    // The closing function is returned, not called here.
    done() {
      toast({ tone: "success", message: translate("payments.edit.done") });
      return onClose;
    },
    isHosted: true,
  });
  const field = fieldsOf({
    form,
    record: EditPaymentSchema,
    // Label and guide share one key built from the field's name, so a field added to the form
    // needs its text under payments.edit.
    textsOf: (name) => ({ label: translate(`payments.edit.${name}`), guide: `payments.edit.${name}` }),
  });
  // Money received and money paid out have different lists of methods, so the choice goes by the
  // kind of the payment.
  const methods = payment.kind === "receipt" ? PAYMENT_METHODS : SUPPLIER_PAYMENT_METHODS;
  return (
    <FormDialog
      size="md"
      title={title}
      guide="payments.edit.modal"
      saveLabel={translate("payments.edit.save")}
      saveGuide="payments.edit.save"
      canSave={form.canSave}
      saving={form.isBusy}
      onSave={() => form.save("save")}
      onClose={onClose}
    >
      <p className="text-read">
        {record.partyName && (
          <>
            <strong className="font-semibold">{record.partyName}</strong> ·{" "}
          </>
        )}
        {translate("payments.edit.was", { amount: formatRupees(paid) })}
      </p>
      <Field {...field("amount")} required>
        {(control) => <RupeeInput {...control} wrapperClassName="max-w-50" />}
      </Field>
      <PaymentChangePreview effect={effect} increase={increase} onIncrease={setIncrease} />
      <Field {...field("method")}>
        {({ name: _, onBlur: _onBlur, ...control }) => (
          <SegmentedControl
            {...control}
            size="sm"
            className="self-start"
            ariaLabel={translate("payments.edit.method")}
            options={methods.map((value) => ({
              value,
              label: translate(`common.activity.method.${value}`),
            }))}
          />
        )}
      </Field>
      <div className="grid grid-cols-2 gap-3">
        <Text {...field("reference")} />
        <Text {...field("note")} />
      </div>
      <p className="text-label text-ink-3">
        {translate(
          record.recordMode === "rewrite" ? "payments.edit.modeRewrite" : "payments.edit.modeCorrection",
        )}
      </p>
    </FormDialog>
  );
}

interface PaymentChangePreviewProps {
  /**
   * Effect and mode both belong to the form, which needs them for saving too; this part only shows
   * them and reports another choice.
   */
  effect: PaymentChangeEffect;
  increase: PaymentIncreaseMode;
  onIncrease: (increase: PaymentIncreaseMode) => void;
}

/** What another amount does to the documents that the payment has settled. */
function PaymentChangePreview({ effect, increase, onIncrease }: PaymentChangePreviewProps) {
  if (effect.kind === "same") return null;
  // Both kinds bar saving in the form, so the reason is given as an alert: either the most that is
  // allowed, or that the amount cannot be used.
  if (effect.kind === "invalid" || effect.kind === "over") {
    return (
      <p role="alert" className="text-label text-danger-ink">
        {effect.kind === "over"
          ? translate("payments.edit.overMax", { max: formatRupees(effect.max) })
          : translate("payments.edit.invalidAmount")}
      </p>
    );
  }
  if (effect.kind === "down") {
    const { fromAdvance, released } = effect;
    // With nothing taken from the advance and no document released, the list would be an empty
    // box.
    if (isZeroAmount(fromAdvance) && released.length === 0) return null;
    return (
      <ul className="rounded-(--radius) bg-sunken px-3 py-2 text-label text-ink-2">
        {!isZeroAmount(fromAdvance) && (
          <li>{translate("payments.edit.fromAdvance", { amount: formatRupees(fromAdvance) })}</li>
        )}
        {released.map(({ number, amount }, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two documents may lack their numbers.
          <li key={`${number} ${index}`}>
            {translate("payments.edit.released", { amount: formatRupees(amount), number: number || "-" })}
          </li>
        ))}
      </ul>
    );
  }
  // Only an increase is left here. With 1,000.00 raised to 1,500.00 and 300.00 owed, the extra is
  // 500.00: "spread" settles 300.00 and leaves 200.00 on account, "advance" settles nothing and
  // leaves all 500.00.
  return (
    <div className="grid justify-items-start gap-2 rounded-(--radius) bg-sunken px-3 py-2 text-label text-ink-2">
      <p>{translate("payments.edit.extra", { amount: formatRupees(effect.extra) })}</p>
      <SegmentedControl
        size="sm"
        ariaLabel={translate("payments.edit.extraWhere")}
        value={increase}
        onChange={onIncrease}
        options={(["spread", "advance"] as const).map((value) => ({
          value,
          label: translate(`payments.edit.${value}`),
        }))}
        guide="payments.edit.increase"
      />
      <p>
        {translate("payments.edit.upResult", {
          settles: formatRupees(effect.settles),
          onAccount: formatRupees(effect.onAccount),
        })}
      </p>
    </div>
  );
}
