/** What becomes of the money that the invoice itself does not need. */
export type RefundChoice = "cash" | "credit" | "settle" | "keep";

export interface RefundTerms {
  /** A walk-in has no account to keep credit on, and a shop may allow none. */
  creditOffered: boolean;
  /** The customer owes on other invoices, which store credit could settle. */
  hasOtherDues: boolean;
}

/** The person's choice as far as the terms allow it, else the usual one. */
export function refundInForce(picked: RefundChoice | null, terms: RefundTerms): RefundChoice {
  if (!terms.creditOffered) return "cash";
  if (terms.hasOtherDues) return picked === null || picked === "credit" ? "settle" : picked;
  return picked === null || picked === "cash" ? "cash" : "credit";
}

/** What the server is told about the refund. */
export function refundFields(choice: RefundChoice, moneyAccountId: string | null) {
  if (choice === "cash") {
    return { refundMethod: "cash" as const, ...(moneyAccountId && { moneyAccountId }) };
  }
  return { refundMethod: "credit" as const, ...(choice !== "credit" && { creditUse: choice }) };
}

const DAY_MS = 86_400_000;
const dayStart = (date: string) => Date.parse(`${date.slice(0, 10)}T00:00:00Z`);

/** Whole days since the invoice; null without a date that can be read. */
export function invoiceAge(invoiceDate: string | null, today: string): number | null {
  const days = Math.round((dayStart(today) - dayStart(invoiceDate ?? "")) / DAY_MS);
  return Number.isNaN(days) ? null : days;
}

/** The last day of the window still counts; a window of 0 days never closes. */
export const isPastWindow = (age: number | null, windowDays: number) =>
  windowDays > 0 && age !== null && age > windowDays;
