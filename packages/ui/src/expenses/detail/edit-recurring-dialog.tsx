import { useState } from "react";
import { RECURRENCE_FREQUENCIES, type RecurringExpenseResponse } from "#shared/accounting/expenses.ts";
import { errorText } from "#ui/api/errors.ts";
import { useExpenseCategories, useUpdateRecurringExpense } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { DateField } from "#ui/kit/dates/date-field.tsx";
import { amountFault, missingFault, useFaults } from "#ui/kit/fields/faults.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { MoneyAccountSelect } from "#ui/kit/payment/money-account-select.tsx";
import { PaymentMethodField } from "#ui/kit/payment/payment-method-field.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { endDateFault } from "../dates.ts";
import { FrequencyOptions } from "../options.tsx";

interface EditRecurringDialogProps {
  schedule: RecurringExpenseResponse;
  onClose: () => void;
}

const termsOf = (schedule: RecurringExpenseResponse) => ({
  name: schedule.name,
  description: schedule.description ?? "",
  categoryId: schedule.categoryId,
  amount: tidyAmountText(schedule.amount),
  frequency: schedule.frequency,
  nextDueDate: schedule.nextDueDate ?? "",
  endDate: schedule.endDate ?? "",
  paymentMethod: schedule.paymentMethod,
  paidFromAccountId: schedule.paidFromAccountId,
});

const requestOf = ({ nextDueDate, ...terms }: ReturnType<typeof termsOf>) => ({
  ...terms,
  name: terms.name.trim(),
  description: terms.description.trim() || null,
  amount: terms.amount.trim(),
  endDate: terms.endDate || null,
  ...(nextDueDate && { nextDueDate }),
});

/** What a schedule reminds of, how much it expects and when. */
export function EditRecurringDialog({ schedule, onClose }: EditRecurringDialogProps) {
  const [saved] = useState(() => termsOf(schedule));
  const [terms, setTerms] = useState(saved);
  const change = (changed: Partial<typeof terms>) => setTerms({ ...terms, ...changed });
  const categories = useExpenseCategories().data ?? [];
  const update = useUpdateRecurringExpense();
  const toast = useToast();
  const optional = translate("common.optionalNote");

  const faults = useFaults({
    name: missingFault(terms.name),
    amount: amountFault(terms.amount),
    nextDueDate: schedule.nextDueDate ? missingFault(terms.nextDueDate) : undefined,
    endDate: endDateFault(terms),
  });

  function save() {
    if (!faults.canSave()) return;
    const input = changedFields(requestOf(saved), requestOf(terms));
    if (Object.keys(input).length === 0) return onClose();
    update.mutate(
      { id: schedule.id, input },
      {
        onSuccess: () => {
          toast({ tone: "success", message: translate("expenses.recurring.editSaved") });
          onClose();
        },
      },
    );
  }

  return (
    <Modal
      open
      holdsTyped
      onClose={() => update.isPending || onClose()}
      title={translate("expenses.recurring.editTitle")}
      footer={
        <>
          <Button type="button" variant="ghost" disabled={update.isPending} onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button type="button" data-enter-submit="" loading={update.isPending} onClick={save}>
            {translate("common.saveChanges")}
          </Button>
        </>
      }
    >
      {/* What is typed after Save would go with the dialog, as if it were saved too. */}
      <div ref={faults.fieldsRef} className="grid grid-cols-2 items-start gap-3" inert={update.isPending}>
        {update.isError && (
          <Note tone="danger" className="col-span-2">
            {errorText(update.error, "expenses.recurring.editError")}
          </Note>
        )}
        <TextField
          required
          label={translate("expenses.recurring.colName")}
          error={faults.shown.name}
          className="col-span-2"
          maxLength={120}
          value={terms.name}
          onChange={(name) => change({ name })}
        />
        <TextField
          label={translate("expenses.form.description")}
          optionalNote={optional}
          className="col-span-2"
          maxLength={300}
          value={terms.description}
          onChange={(description) => change({ description })}
        />
        <SelectField
          required
          label={translate("expenses.list.colCategory")}
          value={terms.categoryId}
          onChange={(categoryId) => change({ categoryId })}
        >
          {/* The schedule may stand under one that is no longer in use. */}
          {!categories.some(({ id }) => id === schedule.categoryId) && (
            <option value={schedule.categoryId}>{schedule.categoryName}</option>
          )}
          <NamedOptions of={categories} />
        </SelectField>
        <FormField required label={translate("expenses.modal.expectedAmount")} error={faults.shown.amount}>
          {(field) => (
            <PrefixedInput
              {...field}
              prefix={translate("common.currencySymbol")}
              inputMode="decimal"
              className="text-right"
              value={terms.amount}
              onChange={(event) => change({ amount: event.target.value })}
            />
          )}
        </FormField>
        <SelectField
          required
          label={translate("expenses.recurring.colFrequency")}
          value={terms.frequency}
          onChange={(picked) =>
            change({
              frequency: RECURRENCE_FREQUENCIES.find((known) => known === picked) ?? terms.frequency,
            })
          }
        >
          <FrequencyOptions />
        </SelectField>
        <PaymentMethodField
          label={translate("expenses.list.colPayment")}
          value={terms.paymentMethod}
          onChange={(paymentMethod) => change({ paymentMethod, paidFromAccountId: null })}
        />
        <MoneyAccountSelect
          direction="out"
          method={terms.paymentMethod}
          value={terms.paidFromAccountId}
          onChange={(paidFromAccountId) => change({ paidFromAccountId })}
          className="col-span-2"
        />
        <DateField
          required
          label={translate("expenses.form.nextDueDate")}
          error={faults.shown.nextDueDate}
          value={terms.nextDueDate}
          onChange={(nextDueDate) => change({ nextDueDate })}
        />
        <DateField
          label={translate("expenses.form.endDate")}
          optionalNote={optional}
          error={faults.shown.endDate}
          value={terms.endDate}
          onChange={(endDate) => change({ endDate })}
        />
        <p className="col-span-2 text-label text-ink-3">{translate("expenses.recurring.editHint")}</p>
      </div>
    </Modal>
  );
}
