/*
 * Supplies sample data and server answers for the browser tests of the accounting screens.
 * booksShop maps a method and path to its answer, and a test spreads it and adds the routes it
 * needs. Its settings spread the billing defaults a second time, because an object spread is
 * shallow and would otherwise lose the other billing settings.
 */
import { type Locator, userEvent } from "vitest/browser";
import type { PaymentRow } from "#shared/commerce/payments.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { holdRequests, signedIn } from "#ui/testing/test-page.tsx";

/**
 * An active, ungrouped asset account with zero balances; more is spread last, so it can override
 * any field, even id and name.
 */
export const account = (
  id: string,
  name: string,
  more: Partial<AccountWithBalance> = {},
): AccountWithBalance => ({
  id,
  code: "1000",
  name,
  type: "asset",
  parentId: null,
  description: null,
  isGroup: false,
  taxHead: null,
  gstRate: null,
  isSystem: false,
  isActive: true,
  createdAt: "2026-04-01T00:00:00.000Z",
  debit: "0.00",
  credit: "0.00",
  balance: "0.00",
  direction: "debit",
  roles: [],
  ...more,
});

export const receiptRow: PaymentRow = {
  id: "p1",
  kind: "receipt",
  direction: "in",
  date: "2026-09-05",
  number: "R-7",
  partyType: "customer",
  partyId: "c1",
  partyName: "Ravi Kumar",
  documentId: null,
  documentNumber: null,
  method: "upi",
  amount: "1000.00",
  status: "active",
  reference: null,
  journalEntryId: "e1",
  voidable: true,
  editable: true,
  edited: false,
};

/**
 * Wraps rows as one page of a list; a null cursor means that no page follows.
 */
export const page = <Row>(items: Row[], nextCursor: string | null = null) => ({ items, nextCursor });

/** The answer comes after the click has ended: its notice goes by itself, and would be gone on a slow machine. */
export async function clickAndSee(button: Locator): Promise<void> {
  // Must come before the click, or the request that the click sends could be answered too early.
  const answer = holdRequests();
  await userEvent.click(button);
  // Lets the held answer through, now that the click is over.
  answer();
}

/** A shop whose owner keeps the books. */
export const booksShop = {
  "GET /api/v1/me": {
    ...signedIn,
    permissions: [
      "accounting.view",
      "accounting.export",
      "accounting.voucher.edit_issued",
      "accounting.account.manage",
      "accounting.journal.create",
      "accounting.payment.edit_issued",
      "accounting.payable.pay",
      "billing.view",
      "billing.invoice.void",
      "billing.payment.record",
      "customers.view",
    ],
  },
  "GET /api/v1/settings": {
    ...SETTINGS_DEFAULTS,
    billing: {
      ...SETTINGS_DEFAULTS.billing,
      documentEditing: { payment: { allowEdit: true, allowDelete: true } },
    },
    moneyAccounts: [],
  },
};
