/*
 * Edits a recurring schedule in a dialog and sends only what was changed. The schedule becomes a
 * set of form terms, kept in a draft and edited through `form`. On saving, the terms as they began
 * and the terms as they stand are both put into request form and compared. With no difference
 * there is no call and the same schedule object comes back, which is how the closing step knows to
 * show no toast.
 */
import { type RecurringExpenseResponse, UpdateRecurringExpenseSchema } from "#shared/accounting/expenses.ts";
import { useExpenseCategories, useUpdateRecurringExpense } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { amountFault, missingFault } from "#ui/kit/fields/faults.ts";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { NamedOptions } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { MoneyAccountSelect } from "#ui/kit/payment/money-account-select.tsx";
import { PaymentMethodField } from "#ui/kit/payment/payment-method-field.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { DateField, Field, fieldsOf, Text } from "#ui/kit/record/fields.tsx";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { endDateFault } from "../dates.ts";
import { FrequencyOptions } from "../form/recurring-section.tsx";

/**
 * Looked up by term name for the inputs drawn through `field`. The payment method and account have
 * no entry, as their own components are drawn without it.
 */
const LABELS: Readonly<Record<string, string>> = {
  name: translate("words.name"),
  description: translate("expenses.form.description"),
  categoryId: translate("words.category"),
  amount: translate("expenses.modal.expectedAmount"),
  frequency: translate("expenses.recurring.filterFrequency"),
  nextDueDate: translate("expenses.form.nextDueDate"),
  endDate: translate("expenses.form.endDate"),
};

interface EditRecurringDialogProps {
  schedule: RecurringExpenseResponse;
  onClose: () => void;
}

/**
 * Null becomes an empty string for the description and the two dates, since their inputs hold
 * text; `requestOf` undoes this on the way out.
 */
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

type Terms = ReturnType<typeof termsOf>;

/**
 * Both sides of the comparison pass through here, so outer spaces and null against empty text
 * don't count as changes: a description of null begins as "", and after typing two spaces it is
 * still null. An empty end date goes out as null, but an empty next due date is left out of the
 * request altogether.
 */
const requestOf = ({ nextDueDate, ...terms }: Terms) => ({
  ...terms,
  name: terms.name.trim(),
  description: terms.description.trim() || null,
  amount: terms.amount.trim(),
  endDate: terms.endDate || null,
  ...(nextDueDate && { nextDueDate }),
});

/** What a schedule reminds of, how much it expects and when. */
export function EditRecurringDialog({ schedule, onClose }: EditRecurringDialogProps) {
  // While this list is empty no category matches, so the select below offers the schedule's own
  // category and its value still has an option.
  const categories = useExpenseCategories().data ?? [];
  const update = useUpdateRecurringExpense();
  const toast = useToast();
  const form = useEditing<Terms, RecurringExpenseResponse>(useDraft(termsOf(schedule)), {
    // The next due date may stay empty only if the schedule came without one; where there was a
    // date, clearing it blocks the save. The end date is checked with all the terms at hand, not
    // alone.
    check: (terms) => ({
      name: missingFault(terms.name),
      amount: amountFault(terms.amount),
      nextDueDate: schedule.nextDueDate ? missingFault(terms.nextDueDate) : undefined,
      endDate: endDateFault(terms),
    }),
    async send(terms, begun) {
      // `begun` holds the terms from before the edits. If only the amount went from 500 to 600,
      // `input` has that one key and the other terms aren't sent.
      const input = changedFields(requestOf(begun), requestOf(terms));
      return Object.keys(input).length === 0 ? schedule : update.mutateAsync({ id: schedule.id, input });
    },
    failure: "expenses.recurring.editError",
    done(saved) {
      // Compared by identity: `send` returns the very `schedule` it was given when nothing had
      // changed.
      if (saved !== schedule) toast({ tone: "success", message: translate("expenses.recurring.editSaved") });
      return onClose;
    },
    isHosted: true,
  });
  // `change` can set several terms at once. Picking a payment method clears the account in the
  // same call, so that an account chosen for the former method isn't kept with the new one.
  const { values: terms, change } = form;
  const field = fieldsOf({
    form,
    record: UpdateRecurringExpenseSchema,
    textsOf: (name) => ({ label: LABELS[name] ?? "" }),
  });
  const optionalNote = translate("common.optionalNote");

  return (
    <FormDialog
      size="md"
      title={translate("expenses.recurring.editTitle")}
      onClose={() => form.isBusy || onClose()}
      onSave={() => form.save("save")}
      saveLabel={translate("common.saveChanges")}
      saving={form.isBusy}
      failure={form.error}
    >
      <div ref={form.frame} className="grid grid-cols-2 items-start gap-3">
        <Text {...field("name")} required className="col-span-2" />
        <Text {...field("description")} optionalNote={optionalNote} className="col-span-2" />
        <Field {...field("categoryId")} required>
          {(control) => (
            <SelectInput {...control}>
              {/* The schedule may stand under one that is no longer in use. */}
              {!categories.some(({ id }) => id === schedule.categoryId) && (
                <option value={schedule.categoryId}>{schedule.categoryName}</option>
              )}
              <NamedOptions of={categories} />
            </SelectInput>
          )}
        </Field>
        <Field {...field("amount")} required>
          {(control) => <RupeeInput {...control} className="text-right" />}
        </Field>
        <Field {...field("frequency")} required>
          {(control) => (
            <SelectInput {...control}>
              <FrequencyOptions />
            </SelectInput>
          )}
        </Field>
        <PaymentMethodField
          label={translate("words.payment")}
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
        <DateField {...field("nextDueDate")} required />
        <DateField {...field("endDate")} optionalNote={optionalNote} />
        <p className="col-span-2 text-label text-ink-3">{translate("expenses.recurring.editHint")}</p>
      </div>
    </FormDialog>
  );
}
