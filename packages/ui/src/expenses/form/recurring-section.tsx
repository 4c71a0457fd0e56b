/*
 * Lets a new expense set up its next occurrence: a switch, and once it is on, the frequency, next
 * due date and optional end date. The due date is proposed from the expense date and frequency and
 * follows them until the user enters another. An effect makes the proposal, and a ref remembers
 * the last one so that it can be told from a typed date.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { RECURRENCE_FREQUENCIES } from "#shared/accounting/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { DateField, Field } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { oneRecurrenceAfter } from "../dates.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "../labels.ts";
import type { ExpenseFields, ExpenseFormControl } from "./fields.ts";

const GUIDE = "expenses.expense-form";

/** A reminder of the next time, made together with the expense. */
export function RecurringSection({ form, field }: { form: ExpenseFormControl; field: ExpenseFields }) {
  const { makeRecurring: isRecurring, expenseDate: date, frequency, nextDueDate } = form.values;
  // An empty expense date gives an empty string, which the effect below takes as nothing to
  // propose.
  const oneLater = date && oneRecurrenceAfter(date, frequency);
  // A ref, since remembering the proposal needs no new render.
  const proposed = useRef("");
  // As an effect event it reads the latest due date and form without making them dependencies.
  // Clearing the due date therefore does not refill it at once; the next change of date, frequency
  // or switch does.
  const propose = useEffectEvent((dueDate: string) => {
    // Example: the 10th was proposed and the new proposal is the 15th. If the field still holds
    // the 10th or is empty, it becomes the 15th; if it holds the 12th, the 12th stays.
    const isTyped = !["", proposed.current].includes(nextDueDate);
    if (!isTyped) form.change({ nextDueDate: dueDate });
    // Stored after the comparison, which needs the earlier proposal.
    proposed.current = dueDate;
  });
  useEffect(() => {
    if (isRecurring && oneLater) propose(oneLater);
  }, [isRecurring, oneLater]);
  return (
    <SectionCard
      title={translate("expenses.form.recurringTitle")}
      subtitle={translate("expenses.form.recurringSubtitle")}
      density="default"
    >
      <ToggleSwitch
        label={translate("expenses.form.makeRecurring")}
        checked={isRecurring}
        onChange={(makeRecurring) => form.change({ makeRecurring })}
        guide={`${GUIDE}.recurring-toggle`}
      />
      {isRecurring && (
        <>
          <FieldGrid cols={3}>
            <Field {...field("frequency")} required>
              {(control) => (
                <SelectInput {...control}>
                  <FrequencyOptions />
                </SelectInput>
              )}
            </Field>
            <DateField {...field("nextDueDate")} required guide={`${GUIDE}.next-due-date`} />
            <DateField {...field("endDate")} guide={`${GUIDE}.end-date`} />
          </FieldGrid>
          <p className="text-label text-ink-3">{translate("expenses.form.recurringHint")}</p>
        </>
      )}
    </SectionCard>
  );
}

export const FrequencyOptions = () => (
  <Options
    of={RECURRENCE_FREQUENCIES}
    text={(frequency) => translate(RECURRENCE_FREQUENCY_LABELS[frequency])}
  />
);
