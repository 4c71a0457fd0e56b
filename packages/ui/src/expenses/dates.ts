import type {
  ExpenseResponse,
  RecurrenceFrequency,
  RecurringExpenseResponse,
} from "#shared/accounting/expenses.ts";
import { addDays, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { monthsBefore } from "#ui/kit/dates/calendar-days.ts";

/** The day on which the money left. */
export function paymentDateText({ status, settledAt, expenseDate }: ExpenseResponse): string {
  if (status === "pending") return translate("expenses.modal.notPaidYet");
  return formatDayMonthYear(settledAt ?? expenseDate);
}

/** A schedule that ends before it is due would never remind of anything. */
export const endDateFault = ({ nextDueDate, endDate }: { nextDueDate: string; endDate: string }) =>
  endDate && endDate < nextDueDate ? translate("expenses.form.endBeforeDue") : undefined;

const MONTHS_OF = { monthly: 1, quarterly: 3, half_yearly: 6, yearly: 12 } as const;

/** One period later; the 31st becomes the last day of a shorter month. */
export function oneRecurrenceAfter(date: string, frequency: RecurrenceFrequency): string {
  return frequency === "weekly" ? addDays(date, 7) : monthsBefore(date, -MONTHS_OF[frequency]);
}

type Due = Pick<RecurringExpenseResponse, "daysUntilDue">;

const RECURRING_DUE_SOON_DAYS = 24;

/** Also when the day has passed. */
export const isDueSoon = ({ daysUntilDue }: Due) =>
  daysUntilDue !== null && daysUntilDue <= RECURRING_DUE_SOON_DAYS;

export function dueText(days: number): string {
  if (days === -1) return translate("expenses.recurring.dueYesterday");
  if (days < 0) return translate("expenses.recurring.overdue", { days: -days });
  if (days === 0) return translate("expenses.recurring.dueToday");
  if (days === 1) return translate("expenses.recurring.dueTomorrow");
  const isSoon = days <= RECURRING_DUE_SOON_DAYS;
  return translate(isSoon ? "expenses.recurring.dueIn" : "expenses.recurring.daysAway", { days });
}
