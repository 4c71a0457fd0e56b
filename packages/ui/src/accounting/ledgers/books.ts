/*
 * Holds, for the customer and the supplier book, the party kind, the permission name and the text
 * keys that tell the two apart, so that code can handle both alike by looking up a book.
 */
import type { TextKey } from "#ui/i18n/catalog.ts";

/** The books of the parties, which stand beside the accounts. */
export const LEDGER_BOOKS = {
  customers: {
    party: "customer",
    permission: "customers.view",
    label: "accounting.ledger.customerLedger",
    partyLabel: "accounting.ledger.customerFilter",
    pick: "accounting.ledger.pickCustomer",
    nobody: "ledger.pickAParty",
  },
  suppliers: {
    party: "supplier",
    permission: "suppliers.view",
    label: "accounting.ledger.supplierLedger",
    partyLabel: "accounting.ledger.supplierFilter",
    pick: "accounting.ledger.pickSupplier",
    nobody: "ledger.supplier.pickAParty",
  },
} as const satisfies Record<string, Record<string, TextKey | (string & {})>>;
/**
 * Follows the keys above, so a book added there joins this union by itself.
 */
export type LedgerBook = keyof typeof LEDGER_BOOKS;
