import type { JournalSourceType } from "#shared/accounting/journal-sources.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";

const LINKS: Partial<Record<JournalSourceType, (sourceId: string) => string>> = {
  bill: BILLING_ROUTES.bill,
  bill_void: BILLING_ROUTES.bill,
  bill_restore: BILLING_ROUTES.bill,
  expense: EXPENSE_ROUTES.edit,
  expense_void: EXPENSE_ROUTES.edit,
  expense_settlement: EXPENSE_ROUTES.edit,
  expense_settlement_void: EXPENSE_ROUTES.edit,
};

/** The path of the document that an entry was posted for, where it has a page. */
export const journalSourceLink = (sourceType: JournalSourceType, sourceId: string | null) =>
  sourceId ? (LINKS[sourceType]?.(sourceId) ?? null) : null;
