/*
 * Wraps the answering of a route so that writes leave a trail on their record. answerOnRecord puts
 * the watch on prices around answerWithTrail, which runs the route and keeps an entry for the
 * paths in KEPT. A new record gets a "created" entry; an edited one is read before and after the
 * write, turned into texts by shown and compared by changesBetween. Entries gather in the shop's
 * trails under the record's id.
 */
import { randomUUID } from "node:crypto";
import type { ActivityAction, ActivityChange } from "#shared/accounting/activity-log.ts";
import type { Call } from "./call.ts";
import type { Route, Router } from "./router.ts";
import { watchPrices } from "./trade/price-history.ts";

/** The fields that a trail names; after "=" stands where the record has what people read. */
const KEPT: Record<string, string> = {
  "/inventory/items":
    "name displayName itemCode aliasCode barcode hsnCode categoryId=categoryName brandId=brand sellingPrice mrp " +
    "minSellingPrice gstRate gstType unitId=uom lowStockAlertQty stock=currentStock rackLocation status",
  "/customers":
    "name phone email companyName gstin creditLimit openingBalance creditDays defaultPaymentMode city state pincode notes status",
  "/suppliers":
    "name phone email companyName gstin category creditDays defaultPaymentMode minimumOrderValue city state pincode notes status",
  "/bills":
    "customerName customerPhone invoiceDate dueDate salespersonName discountAmount total amountPaid notes terms",
  "/estimates":
    "customerName customerPhone estimateDate validUntil salespersonName discountAmount total notes terms",
  "/purchasing/orders": "poDate shipTo notesToSupplier internalNotes total",
  "/purchasing/receipts": "Supplier_invoice=supplierInvoiceNumber invoiceDate=supplierInvoiceDate notes",
  "/returns": "Reason=reason notes=note total",
  "/purchase-returns": "Reason=reason notes=note total",
};

const API = "/api/v1";
/** The writes that correct a record; what else happens to it stands in documents of their own. */
const EDITS = ["", "/edit", "/stock-adjustment"];

/** Where prices of items change, and what their history calls it. */
const PRICED: Record<string, string> = {
  "/inventory/items": "item_form",
  "/purchasing": "purchase_receipt",
};

type Shown = Map<string, string | null>;
const read = (record: unknown, name: string): unknown =>
  typeof record === "object" && record !== null ? Reflect.get(record, name) : undefined;
const textOf = (value: unknown) =>
  value === null || value === undefined || value === "" ? null : String(value);
/** 40 and 40.00 are one price. */
const plain = (text: string | null) => (text && /^\d+\.\d+$/.test(text) ? text.replace(/\.?0+$/, "") : text);
const rowsOf = (record: unknown, ...names: string[]): unknown[] => {
  // The first name that holds an array wins, even an empty one; a record without any gives no
  // rows.
  const found = names.map((name) => read(record, name)).find(Array.isArray);
  return found ?? [];
};

function shown(record: unknown, fields: string): Shown {
  const texts: Shown = new Map();
  // A name without "=" is its own source. "unitId=uom" files the text of uom under unitId, and
  // "Supplier_invoice" becomes "Supplier invoice", since a blank already parts the names.
  for (const [field = "", source = field] of fields.split(" ").map((name) => name.split("="))) {
    texts.set(field.replace("_", " "), textOf(read(record, source)));
  }
  for (const price of rowsOf(record, "tierPrices")) {
    texts.set(`tierPrice:${read(price, "tierName")}`, textOf(read(price, "price")));
  }
  for (const line of rowsOf(record, "items", "lines")) {
    const [name, quantity, price] = [
      ["itemName", "name"],
      ["quantity", "quantityReceived"],
      ["unitPrice", "unitCost", "estimatedUnitCost"],
    ].map((names) => names.map((own) => read(line, own)).find((value) => value !== undefined));
    // Lines of one name share a key and are joined: 2 of Rice at 50 and 3 at 45 give "2 × Rice
    // (50), 3 × Rice (45)". Otherwise the last would replace the first.
    const known = texts.get(`line:${name}`);
    const text = `${quantity} × ${name} (${price})`;
    texts.set(`line:${name}`, known ? `${known}, ${text}` : text);
  }
  return texts;
}

function changesBetween(before: Shown, after: Shown): ActivityChange[] {
  return [...new Set([...before.keys(), ...after.keys()])].flatMap((key) => {
    const [from, to] = [before.get(key) ?? null, after.get(key) ?? null];
    // A key found on one side only has null on the other, so added and removed lines show up. The
    // item's name leaves the field, as the texts carry it.
    return plain(from) === plain(to) ? [] : [{ field: key.replace(/^line:.*$/s, "line"), from, to }];
  });
}

export function keep(
  call: Call,
  id: string,
  changes: ActivityChange[],
  action: ActivityAction = "updated",
): void {
  const { trails } = call.shop;
  const entry = { id: randomUUID(), action, changes, event: null, actorName: call.person.name };
  // The newest entry stands first.
  trails.set(id, [{ ...entry, createdAt: call.time }, ...(trails.get(id) ?? [])]);
}

/** Answers a write, and keeps who made the record or what the write changed on it. */
export async function answerOnRecord(router: Router, route: Route, call: Call): Promise<unknown> {
  const [area] = Object.keys(PRICED).filter((prefix) => route.path.startsWith(API + prefix));
  if (!area || route.method === "GET") return answerWithTrail(router, route, call);
  // The watch has to begin before the write; its result is called only after the route has
  // answered, so a write that throws keeps no prices.
  const keepPrices = watchPrices(call);
  const answer = await answerWithTrail(router, route, call);
  const isDelivery = area === "/purchasing";
  keepPrices(PRICED[area] ?? "", isDelivery ? String(read(answer, "id")) : null);
  return answer;
}

async function answerWithTrail(router: Router, route: Route, call: Call): Promise<unknown> {
  // A path counts when nothing or one of EDITS is left after the id: "/api/v1/bills/{id}/edit"
  // leaves "/edit" and matches "/bills".
  const path = Object.keys(KEPT).find(
    (own) => route.path === API + own || EDITS.includes(route.path.replace(`${API}${own}/{id}`, "")),
  );
  if (!path || !["POST", "PATCH"].includes(route.method)) return route.answer(call);
  const fields = KEPT[path] ?? "";
  if (route.path === API + path) {
    const made = await route.answer(call);
    const id = String(read(made, "id"));
    // A record that already has a trail gets no second "created" entry.
    if (!call.shop.trails.has(id)) keep(call, id, [], "created");
    return made;
  }
  // Both readings go through the record's own GET route. They become texts only after the write,
  // so that route must not hand out an object which the write alters. Without such a route both
  // are undefined and no change is found.
  const seen = router.match("GET", `${API}${path}/${call.param("id")}`)?.route;
  const before = await seen?.answer(call);
  const answer = await route.answer(call);
  const after = await seen?.answer(call);
  const changes = changesBetween(shown(before, fields), shown(after, fields));
  // The note of a stock adjustment joins the entry only when a kept field changed too.
  const note = route.path.endsWith("adjustment") ? textOf(read(call.body, "note")) : null;
  if (note && changes.length > 0) changes.push({ field: "stockNote", from: null, to: note });
  // A draft is written, not corrected.
  const isDraft =
    read(after, "editCount") !== undefined && read(after, "editCount") === read(before, "editCount");
  // Records without an editCount are kept at each change; those with one only when the write
  // altered it.
  if (changes.length > 0 && !isDraft) keep(call, String(read(after, "id")), changes);
  return answer;
}
