/*
 * Reads the trail of a record, searches the shop, and fetches notifications and marks them read.
 * The calls stand alone; the one that writes is `markRead`, the rest are `get` requests.
 */
import type { ActivityLogResponse } from "#shared/accounting/activity-log.ts";
import type { SearchQuery, SearchResponse } from "#shared/commerce/search.ts";
import type { NotificationFeed } from "#shared/settings/notifications.ts";
import { type Filters, get, path, post } from "../calls.ts";

/** The trail of one record: who changed what, and when. */
export const activity = {
  // The trail hangs under `/items`, though the item itself is read under `/inventory/items`.
  forItem: (itemId: string) => get<ActivityLogResponse>(path`/items/${itemId}/activity`),
  forCustomer: (id: string) => get<ActivityLogResponse>(path`/customers/${id}/activity`),
  forSupplier: (id: string) => get<ActivityLogResponse>(path`/suppliers/${id}/activity`),
  forBill: (id: string) => get<ActivityLogResponse>(path`/bills/${id}/activity`),
  forEstimate: (id: string) => get<ActivityLogResponse>(path`/estimates/${id}/activity`),
  forPurchaseOrder: (id: string) => get<ActivityLogResponse>(path`/purchasing/orders/${id}/activity`),
  forSalesReturn: (id: string) => get<ActivityLogResponse>(path`/returns/${id}/activity`),
  forPurchaseReturn: (id: string) => get<ActivityLogResponse>(path`/purchase-returns/${id}/activity`),
  forPurchaseReceipt: (id: string) => get<ActivityLogResponse>(path`/purchasing/receipts/${id}/activity`),
};

export const search = {
  query: (query: Filters<SearchQuery>) => get<SearchResponse>(path`/search`, query),
};

export const notifications = {
  feed: () => get<NotificationFeed>(path`/notifications`),
  // Takes many keys in one request; they go in the body, wrapped in an object. No reply type is
  // named, so a caller that needs the new state reads `feed` again.
  markRead: (keys: string[]) => post(path`/notifications/read`, { keys }),
};
