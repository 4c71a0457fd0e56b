import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import type { LedgerPartySort } from "#shared/commerce/ledgers.ts";
import type { SupplierSort } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { type MaybeId, pagesOf, readOf } from "./reads.ts";

/** How many parties come at a time. */
const LEDGER_PARTY_LIMIT = 100;

const FRESH_MS = 10_000;

/** Customers with what they owe. */
export const useLedgerParties = (filter: { search?: string; sort: LedgerPartySort }) =>
  useInfiniteQuery({
    ...pagesOf(api.ledger.parties, { ...filter, limit: LEDGER_PARTY_LIMIT }),
    staleTime: FRESH_MS,
  });

export const useSupplierLedgerParties = (filter: { search?: string; sort: SupplierSort }) =>
  useInfiniteQuery({
    ...pagesOf(api.suppliers.list, {
      ...filter,
      order: filter.sort === "recent" ? "desc" : "asc",
      limit: LEDGER_PARTY_LIMIT,
    }),
    staleTime: FRESH_MS,
  });

/** What came from a supplier and was paid in a period; without dates, all of it. */
export const useSupplierStatement = (id: MaybeId, range: { from: string | null; to: string | null }) =>
  useQuery({
    ...readOf(api.reports.supplierStatement, id ? { supplierId: id, ...range } : null),
    staleTime: FRESH_MS,
  });
