import { keepPreviousData, useQuery } from "@tanstack/react-query";
import type { LedgerPartySort } from "#shared/commerce/ledgers.ts";
import type { SupplierSort } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { LEDGER_QUERY_KEYS } from "./sales-keys.ts";

type MaybeId = string | null | undefined;

/** The most suppliers that the supplier ledger lists beside the page. */
const LEDGER_PARTY_LIMIT = 100;

const FRESH_MS = 10_000;

/** A recorded payment refreshes all of them. */
export const SUPPLIER_LEDGER_QUERY_KEYS = {
  all: ["supplier-ledger"],
  parties: (filter: object) => ["supplier-ledger", "parties", filter],
  statement: (supplierId: MaybeId, range: object) => [
    "supplier-ledger",
    "statement",
    supplierId ?? "",
    range,
  ],
} as const;

/** Customers with what they owe. While another search runs, the last answer stays in sight. */
export const useLedgerParties = (filter: { search?: string; sort: LedgerPartySort }) =>
  useQuery({
    queryKey: LEDGER_QUERY_KEYS.parties(filter),
    staleTime: FRESH_MS,
    placeholderData: keepPreviousData,
    queryFn: () => api.ledger.parties(filter),
  });

export const useSupplierLedgerParties = (filter: { search?: string; sort: SupplierSort }) =>
  useQuery({
    queryKey: SUPPLIER_LEDGER_QUERY_KEYS.parties(filter),
    staleTime: FRESH_MS,
    placeholderData: keepPreviousData,
    queryFn: () =>
      api.suppliers.list({
        ...filter,
        order: filter.sort === "recent" ? "desc" : "asc",
        limit: LEDGER_PARTY_LIMIT,
      }),
  });

/** What came from a supplier and was paid in a period; without dates, all of it. */
export const useSupplierStatement = (id: MaybeId, range: { from: string | null; to: string | null }) =>
  useQuery({
    queryKey: SUPPLIER_LEDGER_QUERY_KEYS.statement(id, range),
    enabled: Boolean(id),
    staleTime: FRESH_MS,
    queryFn: () => api.reports.supplierStatement({ supplierId: id ?? "", ...range }),
  });
