import type { Call } from "../call.ts";
import { route } from "../router.ts";
import type { Shop } from "../store.ts";

interface Traced {
  id: string;
  createdAt: string;
  createdByName?: string | null;
  billedByName?: string | null;
}

const trail = (path: string, find: (shop: Shop, id: string) => Traced) =>
  route(`GET ${path}/{id}/activity`, "activity.view", (call: Call) => {
    const { id, createdAt, createdByName, billedByName } = find(call.shop, call.param("id"));
    const created = { id: `${id}:created`, action: "created", changes: [], event: null, createdAt };
    return { entries: [{ ...created, actorName: createdByName ?? billedByName ?? null }], truncated: false };
  });

/** Only who made a record and when; the practice shop keeps no audit log. */
export const activityRoutes = [
  trail("/items", (shop, id) => shop.items.find(id)),
  trail("/customers", (shop, id) => shop.customers.find(id)),
  trail("/suppliers", (shop, id) => shop.suppliers.find(id)),
  trail("/bills", (shop, id) => shop.bills.find(id)),
  trail("/estimates", (shop, id) => shop.estimates.find(id)),
  trail("/purchasing/orders", (shop, id) => shop.purchaseOrders.find(id)),
  trail("/purchasing/receipts", (shop, id) => shop.goodsReceipts.find(id)),
  trail("/returns", (shop, id) => shop.returns.find(id)),
  trail("/purchase-returns", (shop, id) => shop.purchaseReturns.find(id)),
];
