import type { LedgerPartySort } from "#shared/commerce/ledgers.ts";
import type { SupplierSort } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { type MaybeId, useById, usePages } from "./reads.ts";
import { LEDGER_QUERY_KEYS } from "./sales-keys.ts";

/** How many parties come at a time. */
const LEDGER_PARTY_LIMIT = 100;

const FRESH_MS = 10_000;

const SUPPLIER_LEDGER_QUERY_KEYS = {
  parties: (filter: object) => ["supplier-ledger", "parties", filter],
  statement: (supplierId: MaybeId, range: object) => [
    "supplier-ledger",
    "statement",
    supplierId ?? "",
    range,
  ],
} as const;

/** Customers with what they owe. */
export const useLedgerParties = (filter: { search?: string; sort: LedgerPartySort }) =>
  usePages(
    LEDGER_QUERY_KEYS.parties(filter),
    (cursor) => api.ledger.parties({ ...filter, limit: LEDGER_PARTY_LIMIT, cursor }),
    { staleTime: FRESH_MS },
  );

export const useSupplierLedgerParties = (filter: { search?: string; sort: SupplierSort }) =>
  usePages(
    SUPPLIER_LEDGER_QUERY_KEYS.parties(filter),
    (cursor) =>
      api.suppliers.list({
        ...filter,
        order: filter.sort === "recent" ? "desc" : "asc",
        limit: LEDGER_PARTY_LIMIT,
        cursor,
      }),
    { staleTime: FRESH_MS },
  );

/** What came from a supplier and was paid in a period; without dates, all of it. */
export const useSupplierStatement = (id: MaybeId, range: { from: string | null; to: string | null }) =>
  useById(
    SUPPLIER_LEDGER_QUERY_KEYS.statement(id, range),
    id,
    (supplierId) => api.reports.supplierStatement({ supplierId, ...range }),
    { staleTime: FRESH_MS },
  );
