/*
 * Requests for the shop's items and for the lists kept around them, from brands and units to price
 * tiers and invoice series. The item reads need the most care: the same path can be asked for
 * different branches, chosen by the third argument of `get`, and the stock in the reply depends on
 * it. A caller has to pick the endpoint that fits what it will do with the item.
 */
import type { GenerateBarcodesSchema, GeneratedBarcodes } from "#shared/commerce/barcodes.ts";
import type { BrandResponse, CreateBrandSchema, UpdateBrandSchema } from "#shared/commerce/brands.ts";
import type {
  CategoryCount,
  CategoryResponse,
  CreateCategorySchema,
  UpdateCategorySchema,
} from "#shared/commerce/categories.ts";
import type {
  CreateInvoiceSeriesSchema,
  InvoiceSeries,
  InvoiceSeriesList,
  UpdateInvoiceSeriesSchema,
} from "#shared/commerce/invoice-series.ts";
import type { ItemImageUploadRequestSchema, ItemImageUploadUrl } from "#shared/commerce/item-images.ts";
import type {
  CreateItemSchema,
  ItemAccounts,
  ItemListQuery,
  ItemResponse,
  ItemTabCounts,
  UpdateItemSchema,
} from "#shared/commerce/items.ts";
import type {
  CreatePriceTierSchema,
  PriceTierResponse,
  UpdatePriceTierSchema,
} from "#shared/commerce/price-tiers.ts";
import type { CreateTagSchema, TagResponse, UpdateTagSchema } from "#shared/commerce/tags.ts";
import type { CreateUnitSchema, UnitResponse, UpdateUnitSchema } from "#shared/commerce/units.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { type Filters, get, type Page, patch, path, post, remove, type Sent } from "../calls.ts";
import { toQueryString } from "../client.ts";

export const items = {
  // Three lists share this path and its filters and differ only in the third argument to `get`. So
  // a cache must tell them apart by more than path and filters, or the stock of one branch could
  // show as that of another.
  list: (filters?: Filters<ItemListQuery>) => get<Page<ItemResponse>>(path`/inventory/items`, filters),
  /** With the stock and the prices of the branch in which a bill would land. */
  listToSell: (filters?: Filters<ItemListQuery>) =>
    get<Page<ItemResponse>>(path`/inventory/items`, filters, "POST"),
  /** With the stock of all branches together. */
  listEverywhere: (filters?: Filters<ItemListQuery>) =>
    get<Page<ItemResponse>>(path`/inventory/items`, filters, ALL_BRANCHES),
  // Gives `get` no branch, so its stock need not be that of the branch a change would land in; a
  // form that edits the item starts from `getToChange`. There the null only fills the place of the
  // filters.
  get: (id: string) => get<ItemResponse>(path`/inventory/items/${id}`),
  /** With the stock of the branch in which a change of it would land. */
  getToChange: (id: string) => get<ItemResponse>(path`/inventory/items/${id}`, null, "POST"),
  tabCounts: () => get<ItemTabCounts>(path`/inventory/items/tab-counts`),
  create: (item: Sent<typeof CreateItemSchema>) => post<ItemResponse>(path`/inventory/items`, item),
  update: (id: string, changes: Sent<typeof UpdateItemSchema>) =>
    patch<ItemResponse>(path`/inventory/items/${id}`, changes),
  delete: (id: string) => remove(path`/inventory/items/${id}`),
  accounts: (id: string) => get<ItemAccounts>(path`/inventory/items/${id}/accounts`),
  // Yields only the URL; uploading the image is a further step for the caller.
  imageUploadUrl: (id: string, request: Sent<typeof ItemImageUploadRequestSchema>) =>
    post<ItemImageUploadUrl>(path`/inventory/items/${id}/image-upload-url`, request),
  generateBarcodes: (request: Sent<typeof GenerateBarcodesSchema>) =>
    post<GeneratedBarcodes>(path`/inventory/items/barcodes/generate`, request),
};

/**
 * Deleting a brand takes a second, optional id, which is added to the finished path as a query
 * string, since `remove` is given a path and no body.
 */
export const brands = {
  list: () => get<BrandResponse[]>(path`/inventory/brands`),
  create: (brand: Sent<typeof CreateBrandSchema>) => post<BrandResponse>(path`/inventory/brands`, brand),
  update: (id: string, changes: Sent<typeof UpdateBrandSchema>) =>
    patch<BrandResponse>(path`/inventory/brands/${id}`, changes),
  /** Its items go to the other brand, or to none. */
  delete: (id: string, reassignToId?: string | null) =>
    remove(path`/inventory/brands/${id}` + toQueryString({ reassignToId })),
};

export const units = {
  list: () => get<UnitResponse[]>(path`/inventory/units`),
  create: (unit: Sent<typeof CreateUnitSchema>) => post<UnitResponse>(path`/inventory/units`, unit),
  update: (id: string, changes: Sent<typeof UpdateUnitSchema>) =>
    patch<UnitResponse>(path`/inventory/units/${id}`, changes),
  // Unlike `brands.delete`, takes no replacement for the items that use the unit.
  delete: (id: string) => remove(path`/inventory/units/${id}`),
};

export const tags = {
  list: () => get<TagResponse[]>(path`/inventory/tags`),
  create: (tag: Sent<typeof CreateTagSchema>) => post<TagResponse>(path`/inventory/tags`, tag),
  update: (id: string, changes: Sent<typeof UpdateTagSchema>) =>
    patch<TagResponse>(path`/inventory/tags/${id}`, changes),
  delete: (id: string) => remove(path`/inventory/tags/${id}`),
};

export const categories = {
  list: () => get<CategoryResponse[]>(path`/inventory/categories`),
  // Separate from `list`, so the two replies may come from different moments: a category just
  // created can be in one and not in the other.
  counts: () => get<CategoryCount[]>(path`/inventory/categories/counts`),
  get: (id: string) => get<CategoryResponse>(path`/inventory/categories/${id}`),
  create: (category: Sent<typeof CreateCategorySchema>) =>
    post<CategoryResponse>(path`/inventory/categories`, category),
  update: (id: string, changes: Sent<typeof UpdateCategorySchema>) =>
    patch<CategoryResponse>(path`/inventory/categories/${id}`, changes),
  delete: (id: string) => remove(path`/inventory/categories/${id}`),
};

export const priceTiers = {
  // `list()` passes null for the filters and `list(true)` passes `{ activeOnly: true }`; the value
  // false is never sent.
  list: (activeOnly = false) =>
    get<PriceTierResponse[]>(path`/price-tiers`, activeOnly ? { activeOnly } : null),
  create: (tier: Sent<typeof CreatePriceTierSchema>) => post<PriceTierResponse>(path`/price-tiers`, tier),
  update: (id: string, changes: Sent<typeof UpdatePriceTierSchema>) =>
    patch<PriceTierResponse>(path`/price-tiers/${id}`, changes),
  delete: (id: string) => remove(path`/price-tiers/${id}`),
};

export const invoiceSeries = {
  list: () => get<InvoiceSeriesList>(path`/invoice-series`),
  create: (series: Sent<typeof CreateInvoiceSeriesSchema>) =>
    post<InvoiceSeries>(path`/invoice-series`, series),
  update: (id: string, changes: Sent<typeof UpdateInvoiceSeriesSchema>) =>
    patch<InvoiceSeries>(path`/invoice-series/${id}`, changes),
  // The key is `remove`, not `delete` as in the groups above, and the body still calls the
  // imported helper, since a key makes no variable.
  remove: (id: string) => remove(path`/invoice-series/${id}`),
};
