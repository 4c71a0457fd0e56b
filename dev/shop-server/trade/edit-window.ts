/*
 * Works out the last day on which an issued document may be changed and the reason why it may not.
 * editabilityOf applies the shop's rule to editing and deleting separately, and refuseFixed turns
 * a reason into a conflict with a readable sentence. Days are compared as year-month-day text,
 * whose order is that of the calendar.
 */
import type { DocumentEditability } from "#shared/commerce/edit-blocks.ts";
import { addDays, businessDate } from "#shared/rules/business-date.ts";
import {
  type DocumentEditType,
  documentEditRuleFor,
  type InvoiceEditWindow,
} from "#shared/settings/billing.ts";
import type { Call } from "../call.ts";
import { conflict } from "../refusal.ts";

/** The last day on which a document issued on a date may be changed; never past its financial year. */
export function lastEditDay(window: InvoiceEditWindow, issuedOn: string): string {
  const [year = 0, month = 1] = issuedOn.split("-").map(Number);
  // The financial year ends on 31 March, so from April on it is the next year's.
  const endOfFinancialYear = `${month >= 4 ? year + 1 : year}-03-31`;
  // Shifts Sunday's 0 to 6, so that weeks run from Monday. A Wednesday becomes 2, and 6 - 2 = 4
  // days later is Sunday.
  const weekday = (new Date(`${issuedOn}T00:00Z`).getUTCDay() + 6) % 7;
  // Date.UTC counts months from 0, so the month as written with day 0 is the last day of that
  // month.
  const last = {
    today: issuedOn,
    week: addDays(issuedOn, 6 - weekday),
    month: new Date(Date.UTC(year, month, 0)).toISOString().slice(0, 10),
    financialYear: endOfFinancialYear,
  }[window];
  return last < endOfFinancialYear ? last : endOfFinancialYear;
}

const WHY_FIXED: Record<string, string> = {
  disabled: "this shop doesn't change what was issued",
  "not-issued": "it has not been issued yet",
  voided: "it has been cancelled",
  void: "it has been cancelled",
  "has-return": "goods have been returned on it. Cancel that return first",
  "outside-window": "the time for that is over",
  paid: "it has been paid",
  refunded: "money was paid back for it",
};

/** Somebody may have gone ahead while the document stood open at a counter. */
export function refuseFixed(document: string, reason: string | null | undefined): void {
  if (reason) throw conflict(`This ${document} can't be changed: ${WHY_FIXED[reason] ?? reason}.`);
}

/** Whether a document other than an invoice may be changed or deleted now. */
export function editabilityOf(
  call: Call,
  type: DocumentEditType,
  row: { createdAt: string; status?: string },
): DocumentEditability {
  const { billing } = call.settings;
  const { allowEdit, allowDelete, window } = documentEditRuleFor(billing.documentEditing, type);
  const editableUntil = lastEditDay(window, businessDate(row.createdAt));
  // The order decides which reason is shown: a rule that forbids the change comes before a
  // cancelled document, and that before a window that has passed.
  const blocked = (isAllowed: boolean): DocumentEditability["editBlockedReason"] => {
    if (!isAllowed) return "disabled";
    if (row.status === "voided" || row.status === "deleted") return "voided";
    return businessDate(call.now) > editableUntil ? "outside-window" : null;
  };
  return {
    editBlockedReason: blocked(allowEdit),
    deleteBlockedReason: blocked(allowDelete),
    recordMode: billing.editRecordMode ?? "correction",
    window,
    editableUntil,
    lockedLineIds: [],
  };
}
