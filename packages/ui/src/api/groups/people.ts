/*
 * Calls for saved addresses and salespersons, two groups built alike: a filtered list that comes
 * as a Page, then reading, creating, changing and deleting one entry by its id. No call depends on
 * an earlier one except through the id it is given, and no answer is stored here.
 */
import type {
  CreateSalespersonSchema,
  ListSalespersonsQuery,
  SalespersonResponse,
  SalespersonStatsResponse,
  UpdateSalespersonSchema,
} from "#shared/commerce/salespersons.ts";
import type {
  CreateSavedAddressSchema,
  ListSavedAddressesQuery,
  SavedAddressResponse,
  UpdateSavedAddressSchema,
} from "#shared/commerce/saved-addresses.ts";
import { type Filters, get, type Page, patch, path, post, remove, type Sent } from "../calls.ts";

export const savedAddresses = {
  list: (filters?: Filters<ListSavedAddressesQuery>) =>
    get<Page<SavedAddressResponse>>(path`/saved-addresses`, filters),
  get: (id: string) => get<SavedAddressResponse>(path`/saved-addresses/${id}`),
  create: (address: Sent<typeof CreateSavedAddressSchema>) =>
    post<SavedAddressResponse>(path`/saved-addresses`, address),
  // Creating, changing and reading one address all answer with the same type, so the result can
  // replace the entry a caller holds without a second read.
  update: (id: string, changes: Sent<typeof UpdateSavedAddressSchema>) =>
    patch<SavedAddressResponse>(path`/saved-addresses/${id}`, changes),
  delete: (id: string) => remove(path`/saved-addresses/${id}`),
};

export const salespersons = {
  list: (filters?: Filters<ListSalespersonsQuery>) =>
    get<Page<SalespersonResponse>>(path`/salespersons`, filters),
  get: (id: string) => get<SalespersonResponse>(path`/salespersons/${id}`),
  // Read apart from the salesperson, so a change made through `update` doesn't bring new figures
  // with it.
  stats: (id: string) => get<SalespersonStatsResponse>(path`/salespersons/${id}/stats`),
  create: (salesperson: Sent<typeof CreateSalespersonSchema>) =>
    post<SalespersonResponse>(path`/salespersons`, salesperson),
  update: (id: string, changes: Sent<typeof UpdateSalespersonSchema>) =>
    patch<SalespersonResponse>(path`/salespersons/${id}`, changes),
  delete: (id: string) => remove(path`/salespersons/${id}`),
};
