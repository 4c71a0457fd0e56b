import { type QueryKey, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import type { LedgerPartySort } from "#shared/commerce/ledgers.ts";
import type { SupplierSort } from "#shared/commerce/suppliers.ts";
import type { Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { LEDGER_QUERY_KEYS } from "./sales-keys.ts";

type MaybeId = string | null | undefined;

/** How many parties come at a time. */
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

/** Customers with what they owe. */
export const useLedgerParties = (filter: { search?: string; sort: LedgerPartySort }) =>
  useLedgerPages(LEDGER_QUERY_KEYS.parties(filter), (cursor) =>
    api.ledger.parties({ ...filter, limit: LEDGER_PARTY_LIMIT, cursor }),
  );

export const useSupplierLedgerParties = (filter: { search?: string; sort: SupplierSort }) =>
  useLedgerPages(SUPPLIER_LEDGER_QUERY_KEYS.parties(filter), (cursor) =>
    api.suppliers.list({
      ...filter,
      order: filter.sort === "recent" ? "desc" : "asc",
      limit: LEDGER_PARTY_LIMIT,
      cursor,
    }),
  );

const useLedgerPages = <Row>(queryKey: QueryKey, read: (cursor: string | null) => Promise<Page<Row>>) =>
  useInfiniteQuery({
    queryKey,
    staleTime: FRESH_MS,
    initialPageParam: null as string | null,
    queryFn: ({ pageParam }) => read(pageParam),
    getNextPageParam: (page) => page.nextCursor,
  });

/** What came from a supplier and was paid in a period; without dates, all of it. */
export const useSupplierStatement = (id: MaybeId, range: { from: string | null; to: string | null }) =>
  useQuery({
    queryKey: SUPPLIER_LEDGER_QUERY_KEYS.statement(id, range),
    enabled: Boolean(id),
    staleTime: FRESH_MS,
    queryFn: () => api.reports.supplierStatement({ supplierId: id ?? "", ...range }),
  });
