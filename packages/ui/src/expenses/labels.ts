/*
 * Ties each recurrence frequency to its translation key and words a count of expenses.
 */
import type { RecurrenceFrequency } from "#shared/accounting/expenses.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";

/**
 * A frequency added to the shared type fails to compile here until it has a key, and a misspelt
 * key fails too.
 */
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
