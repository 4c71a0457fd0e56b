import type { LedgerEntryKind } from "#shared/accounting/account-ledgers.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";

/** The most that the server gives at once. */
export const LEDGER_PAGE_SIZE = 200;
/** The most customers, and the most suppliers, that a search lists beside a ledger. */
export const RAIL_PARTY_HIT_LIMIT = 5;

export const ACCOUNT_LEDGER_LIST_ID = "account-ledger";
export const LEDGER_COLUMNS = ["particulars", "party", "account", "voucher"] as const;
export type LedgerColumnId = (typeof LEDGER_COLUMNS)[number];
export const LEDGER_COLUMN_LABELS = {
  particulars: "accounting.ledger.colParticulars",
  party: "accounting.ledger.colParty",
  account: "accounting.ledger.colAccount",
  voucher: "accounting.ledger.colVoucher",
} as const satisfies Record<LedgerColumnId, TextKey>;

export interface LedgerFilters {
  kinds: LedgerEntryKind[];
  /** As `rateTagValue` writes them. */
  rates: string[];
}
export const LEDGER_FILTER_DEFAULTS: LedgerFilters = { kinds: [], rates: [] };
