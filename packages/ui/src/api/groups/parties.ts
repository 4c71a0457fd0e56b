/*
 * Gives the client typed calls for customers, suppliers, the link between the two, the ledger's
 * parties and loyalty. Each method builds an address with the `path` tag, hands it to one of the
 * shared verbs and returns that verb's result, so nothing is kept here between calls. The type
 * argument tells the compiler the shape of the answer; it is erased at run time and checks nothing
 * by itself. Reads that must not depend on the branch in view pass ALL_BRANCHES after the filters.
 */
import type {
  CounterpartyLinkResponse,
  CustomerCounterpartyInput,
  SupplierCounterpartyInput,
} from "#shared/accounting/counterparty.ts";
import type { CustomerFinancials } from "#shared/commerce/customer-financials.ts";
import type {
  CreateCustomerSchema,
  CustomerFacetsResponse,
  CustomerResponse,
  CustomerStatsResponse,
  CustomerWithBalanceResponse,
  ListCustomersQuery,
  UpdateCustomerSchema,
} from "#shared/commerce/customers.ts";
import type { LedgerPartiesQuery, LedgerPartyRow } from "#shared/commerce/ledgers.ts";
import type { SupplierSummaryResponse } from "#shared/commerce/supplier-summary.ts";
import type {
  CreateSupplierSchema,
  ListSuppliersQuery,
  SupplierResponse,
  SupplierWithPayablesResponse,
  UpdateSupplierSchema,
} from "#shared/commerce/suppliers.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import type {
  LoyaltyAdjustSchema,
  LoyaltyMember,
  LoyaltyMembersQuery,
  LoyaltyQuote,
  LoyaltySummary,
  LoyaltyTransaction,
} from "#shared/settings/loyalty.ts";
import { type Filters, get, type Page, patch, path, post, put, remove, type Sent } from "../calls.ts";

export const customers = {
  list: (filters?: Filters<ListCustomersQuery>) =>
    get<Page<CustomerWithBalanceResponse>>(path`/customers`, filters),
  get: (id: string) => get<CustomerWithBalanceResponse>(path`/customers/${id}`),
  stats: (id: string) => get<CustomerStatsResponse>(path`/customers/${id}/stats`),
  // There are no filters, but `undefined` has to hold their place: without it ALL_BRANCHES would
  // be taken as the filters.
  financials: (id: string) =>
    get<CustomerFinancials>(path`/customers/${id}/financials`, undefined, ALL_BRANCHES),
  facets: () => get<CustomerFacetsResponse>(path`/customers/facets`),
  create: (customer: Sent<typeof CreateCustomerSchema>) => post<CustomerResponse>(path`/customers`, customer),
  // Answers with CustomerResponse, while `list` and `get` read CustomerWithBalanceResponse, so a
  // caller that holds one of those can't count on this answer to replace it.
  update: (id: string, changes: Sent<typeof UpdateCustomerSchema>) =>
    patch<CustomerResponse>(path`/customers/${id}`, changes),
  delete: (id: string) => remove(path`/customers/${id}`),
};

export const suppliers = {
  list: (filters?: Filters<ListSuppliersQuery>) =>
    get<Page<SupplierWithPayablesResponse>>(path`/suppliers`, filters),
  get: (id: string) => get<SupplierResponse>(path`/suppliers/${id}`),
  summary: (id: string) => get<SupplierSummaryResponse>(path`/suppliers/${id}/summary`),
  create: (supplier: Sent<typeof CreateSupplierSchema>) => post<SupplierResponse>(path`/suppliers`, supplier),
  update: (id: string, changes: Sent<typeof UpdateSupplierSchema>) =>
    patch<SupplierResponse>(path`/suppliers/${id}`, changes),
  delete: (id: string) => remove(path`/suppliers/${id}`),
};

/** A customer who is a supplier too. */
export const counterparty = {
  forCustomer: (customerId: string) =>
    get<CounterpartyLinkResponse>(path`/customers/${customerId}/counterparty`),
  // Writes to the address that `forCustomer` reads and gets the same type back, so the answer can
  // replace an earlier read.
  linkCustomer: (customerId: string, link: CustomerCounterpartyInput) =>
    put<CounterpartyLinkResponse>(path`/customers/${customerId}/counterparty`, link),
  forSupplier: (supplierId: string) =>
    get<CounterpartyLinkResponse>(path`/suppliers/${supplierId}/counterparty`),
  linkSupplier: (supplierId: string, link: SupplierCounterpartyInput) =>
    put<CounterpartyLinkResponse>(path`/suppliers/${supplierId}/counterparty`, link),
};

export const ledger = {
  parties: (filters: Filters<LedgerPartiesQuery>) =>
    get<Page<LedgerPartyRow>>(path`/ledger/parties`, filters, ALL_BRANCHES),
};

/**
 * Amounts are strings so that their digits travel as written and not through floating point, where
 * 0.1 + 0.2 gives 0.30000000000000004.
 */
export interface LoyaltyQuoteQuery {
  customerId: string;
  subtotal: string;
  discountAmount: string;
  total: string;
  goodsValue: string;
}

export const loyalty = {
  summary: () => get<LoyaltySummary>(path`/loyalty/summary`),
  // Not a Page like the customer list. `total` may be absent, which must not be read as zero.
  members: (filters?: Filters<LoyaltyMembersQuery>) =>
    get<{ rows: LoyaltyMember[]; total?: number }>(path`/loyalty/members`, filters),
  // Takes a cursor, but answers with a bare array that has no field of its own for the next one.
  activity: (filters?: { customerId?: string; cursor?: string | null; limit?: number }) =>
    get<LoyaltyTransaction[]>(path`/loyalty/activity`, filters),
  quote: (bill: Filters<LoyaltyQuoteQuery>) => get<LoyaltyQuote>(path`/loyalty/quote`, bill),
  adjust: (adjustment: Sent<typeof LoyaltyAdjustSchema>) => post(path`/loyalty/adjust`, adjustment),
};
