import type {
  ExpenseResponse,
  RecurrenceFrequency,
  RecurringExpenseResponse,
} from "#shared/accounting/expenses.ts";
import { addDays } from "#shared/rules/business-date.ts";

/** A cost that repeats, on the terms of the expense that began it. */
export interface Schedule extends RecurringExpenseResponse {
  /** Whose cost it is. */
  branchId?: string | undefined;
  /** The day of the month that was meant, where shorter months have none. */
  dueDay: number;
  taxTerms: Pick<ExpenseResponse, "taxType" | "gstRate" | "txType">;
}

const MONTHS: Record<Exclude<RecurrenceFrequency, "weekly">, number> = {
  monthly: 1,
  quarterly: 3,
  half_yearly: 6,
  yearly: 12,
};

export const dayOf = (date: string) => Number(date.slice(8));

const isMonthEnd = (date: string) => dayOf(addDays(date, 1)) === 1;

/** Begun on the 31st and due next on 30 November or 28 February, a cost is meant for the 31st. */
export const dayMeant = (begun: string, nextDueDate: string) =>
  Math.max(dayOf(nextDueDate), isMonthEnd(nextDueDate) ? dayOf(begun) : 0);

/** The next day on which a cost is due: the day that was meant, or the last one of a shorter month. */
function nextDue(date: string, frequency: RecurrenceFrequency, dueDay: number): string {
  if (frequency === "weekly") return addDays(date, 7);
  const [year = 0, month = 1] = date.split("-").map(Number);
  const at = month - 1 + MONTHS[frequency];
  const lastDay = new Date(Date.UTC(year, at + 1, 0)).getUTCDate();
  return new Date(Date.UTC(year, at, Math.min(dueDay, lastDay))).toISOString().slice(0, 10);
}

/** Where a schedule stands once the cost of a day was recorded. Past its end it is over for good. */
export function afterRecording(
  { frequency, dueDay, endDate, status }: Schedule,
  date: string,
): Pick<Schedule, "nextDueDate" | "status"> {
  const next = nextDue(date, frequency, dueDay);
  return endDate && next > endDate
    ? { nextDueDate: null, status: "cancelled" }
    : { nextDueDate: next, status };
}
