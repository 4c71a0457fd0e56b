import type { ExpenseStatus, RecurrenceFrequency, RecurringStatus } from "#shared/accounting/expenses.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";

type Tone = "success" | "warning" | "neutral" | "error";

export const EXPENSE_STATUS_TONES: Readonly<Record<ExpenseStatus, Tone>> = {
  paid: "success",
  pending: "warning",
  void: "neutral",
  deleted: "neutral",
};

export const RECURRING_STATUS_TONES: Readonly<Record<RecurringStatus, Tone>> = {
  active: "success",
  paused: "neutral",
  cancelled: "error",
};

export const RECURRENCE_FREQUENCY_LABELS = {
  weekly: "expenses.frequency.weekly",
  monthly: "expenses.frequency.monthly",
  quarterly: "expenses.frequency.quarterly",
  half_yearly: "expenses.frequency.halfYearly",
  yearly: "expenses.frequency.yearly",
} as const satisfies Record<RecurrenceFrequency, TextKey>;

/** "3 expenses" */
export const expenseCount = (count: number) =>
  pluralize(count, translate("expenses.list.countSuffixOne"), translate("expenses.list.countSuffix"));
