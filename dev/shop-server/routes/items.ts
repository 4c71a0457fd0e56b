/*
 * Serves the shop's item catalogue: listing, tab counts, creating, changing and deleting items,
 * their accounts, image upload addresses and barcodes. Writes run through one path, in which the
 * input is merged over the known row, checked against the shop's rules and only then stored, so a
 * refused item leaves the stored one as it was. Stock and books follow the item: opening stock is
 * received and posted after creation, and remaining stock is written off before deletion. Replies
 * that show an item go through a view that knows the caller's branches and whether costs may be
 * seen.
 */
import { randomUUID } from "node:crypto";
import { ean13CheckDigit, GenerateBarcodesSchema } from "#shared/commerce/barcodes.ts";
import { matchCode } from "#shared/commerce/item-codes.ts";
import { ItemImageUploadRequestSchema } from "#shared/commerce/item-images.ts";
import {
  type CreateItem,
  CreateItemSchema,
  type ItemListQuery,
  ItemListQuerySchema,
  type ItemTabCounts,
  ItemWithCostResponseSchema,
  type UpdateItem,
  UpdateItemSchema,
} from "#shared/commerce/items.ts";
import type { ItemUnit } from "#shared/commerce/units.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, inOrder, named, newRecord, pageOf } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import type { ItemPack, ItemRow, Shop } from "../store.ts";
import { fitsCustomFilters } from "../trade/custom-filters.ts";
import { refuseMissing } from "../trade/custom-values.ts";
import { refuseSharedName } from "../trade/item-names.ts";
import { currentStock, type ItemViewer, itemView, stockStatusOf } from "../trade/item-view.ts";
import { takeCode } from "../trade/numbers.ts";
import { costOpeningStock, postOpening } from "../trade/openings.ts";
import { listedHere, ownerOf, shareList } from "../trade/owners.ts";
import { accountFor, goodsLines, post } from "../trade/postings.ts";
import { followRate } from "../trade/purchases.ts";
import { inStock } from "../trade/quantities.ts";
import { receiveStock, worthOf } from "../trade/stock.ts";
import { uploadAddress } from "../uploads.ts";

/**
 * Gathers what an item's view depends on besides the item itself. Built per call, because the
 * visible branches and the right to see costs belong to the caller.
 */
const viewer = (call: Call): ItemViewer => ({
  practice: call.practice,
  shop: call.shop,
  inventory: call.settings.inventory,
  branchIds: call.viewedBranches,
  seesCost: call.may("billing.margin.view"),
});

const statusOf = (call: Call, item: ItemRow, branchIds: string[]) =>
  stockStatusOf(currentStock(call.shop, item, branchIds), item.lowStockAlertQty, call.settings.inventory);

/**
 * Conditions are joined by "and", and one that was not asked for lets every item through. The list
 * and its tabs both start from listedHere, which narrows the items before these filters apply.
 */
function matching(call: Call, query: ItemListQuery): ItemRow[] {
  const { search, ids, tagIds, brandIds, gstRate, status, stockStatus, barcode } = query;
  // A single categoryId and a list of them may come together; both are merged into one set.
  const asked = [...(query.categoryIds ?? []), ...(query.categoryId ? [query.categoryId] : [])];
  // Adds the direct children of the asked categories, one level down. Asking for Sweets also finds
  // an item filed under its sub-category Toffees.
  const within = call.shop.categories.all().filter(({ parentId }) => parentId && asked.includes(parentId));
  const categories = new Set([...asked, ...within.map(({ id }) => id)]);
  const { customFilters } = query;
  // Custom fields have to be read from the finished view, which is built per item, so the viewer
  // is prepared only if such a filter was sent.
  const view = customFilters && viewer(call);
  const branchIds = call.viewedBranches;
  // An explicit status wins. Without one, archived items are hidden, unless the caller names ids:
  // someone who asks for a particular item gets it even when it is archived.
  return listedHere(call, call.shop.items.all()).filter(
    (item) =>
      (!ids || ids.includes(item.id)) &&
      (!search || holds([item.name, item.displayName, item.model, ...codesOf(item)], search)) &&
      (categories.size === 0 || categories.has(item.categoryId ?? "")) &&
      (!tagIds || tagIds.some((id) => item.tagIds.includes(id))) &&
      (!brandIds || brandIds.includes(item.brandId ?? "")) &&
      (!gstRate || item.gstRate === gstRate) &&
      (status ? item.status === status : ids || item.status !== "archived") &&
      (!barcode || (item.barcode !== null) === (barcode === "with")) &&
      (!view || fitsCustomFilters(itemView(view, item).customFields, customFilters)) &&
      (!stockStatus || statusOf(call, item, branchIds) === stockStatus),
  );
}

/**
 * Every text that can identify the item, its packs' barcodes included. Search and the check for
 * duplicates share this list; entries may be null, so the duplicate check filters them.
 */
const codesOf = (item: ItemRow) => [
  item.itemCode,
  item.aliasCode,
  item.barcode,
  ...item.packs.map((pack) => pack.barcode),
];

/** Whoever types or scans a whole code means that item, however many others hold the same digits. */
const hasCode = ({ packs, ...item }: ItemRow, code: string) =>
  matchCode({ ...item, itemUnits: packs }, code) !== null;

function list(call: Call) {
  const query = call.filters(ItemListQuerySchema);
  const view = viewer(call);
  const { sort, order } = query;
  const rows = inOrder(
    matching(call, query),
    { sort, order: order ?? "asc" },
    {
      usual: (item) => item.name.toLowerCase(),
      recent: (item) => item.createdAt,
      updated: (item) => item.updatedAt,
      // Compared as a number, since as text "100" would come before "90". The stock key does the
      // same and counts an unknown stock as 0.
      price: (item) => Number(item.sellingPrice),
      category: (item) => call.shop.categories.get(item.categoryId)?.name ?? "",
      stock: (item) => Number(currentStock(call.shop, item, view.branchIds) ?? 0),
    },
  );
  const code = query.search?.trim();
  // Lifts items whose whole code was typed above those that merely contain it. The sort is stable,
  // so within both groups the order chosen above remains. It has to run before the page is cut, or
  // an exact match could be left on a later page.
  if (code) rows.sort((a, b) => Number(hasCode(b, code)) - Number(hasCode(a, code)));
  return pageOf(call, rows, (item) => itemView(view, item));
}

/**
 * Archived items are counted apart and not in "all". Low and out are parts of "all", so the four
 * numbers are not meant to add up.
 */
function tabCounts(call: Call): ItemTabCounts {
  const branchIds = call.viewedBranches;
  const counts = { all: 0, low: 0, out: 0, archived: 0 };
  for (const item of listedHere(call, call.shop.items.all())) {
    if (item.status === "archived") counts.archived += 1;
    else {
      counts.all += 1;
      const status = statusOf(call, item, branchIds);
      if (status === "low" || status === "out") counts[status] += 1;
    }
  }
  return counts;
}

function nextItemCode({ shop, settings }: Call): string {
  const { itemCodePrefix = "", itemCodeDigits = 4 } = settings.inventory;
  const taken = shop.items.all().map(({ itemCode }) => itemCode);
  // Pads the number to the set width: prefix "AB" with 4 digits turns 7 into "AB0007", while 12345
  // stays whole as "AB12345". Codes of archived items are among the taken ones too.
  return takeCode(shop, taken, (seq) => `${itemCodePrefix}${String(seq).padStart(itemCodeDigits, "0")}`);
}

/**
 * An id sent along is kept, so a pack stays the same pack across edits; a new one gets a random
 * id. The quantity falls back to the older factor and then to 1, and the unit to the item's own.
 * An empty barcode becomes null.
 */
const packOf = (item: { unitId: string }, pack: ItemUnit): ItemPack => ({
  id: pack.id ?? randomUUID(),
  unitId: pack.unitId,
  containsQty: pack.containsQty ?? pack.factorToPrimary ?? "1",
  containsUnitId: pack.containsUnitId ?? item.unitId,
  priceOverride: pack.priceOverride ?? null,
  barcode: pack.barcode || null,
});

/** What the shop's rules have to say about an item before it is kept. */
function checkItem(call: Call, item: ItemRow, known: ItemRow | null): ItemRow {
  const { shop, settings } = call;
  // Empty codes are dropped, or two items without a barcode would count as twins.
  const codes = codesOf(item).filter(Boolean);
  // Any code may clash with any other kind, such as a new alias with another item's pack barcode.
  // The item itself is skipped by id, so saving it unchanged is no conflict, and items that do not
  // share a list may use equal codes.
  const twin = shop.items
    .all()
    .find(
      (other) =>
        other.id !== item.id && shareList(other, item) && codesOf(other).some((code) => codes.includes(code)),
    );
  if (twin) throw conflict(`${twin.name} already uses one of these codes`);
  refuseSharedName(shop, item, settings.inventory.allowDuplicateItemNames ?? false);
  if (!known || item.customFields !== known.customFields) refuseMissing(shop, "item", item.customFields);
  // Compares the content as a number plus unit, so "500" and "500.00" are the same size. Without a
  // quantity or a unit there is no size, which gives an empty text.
  const sizeOf = (row: ItemRow) =>
    Number(row.contentQty) && row.contentUnitId ? `${Number(row.contentQty)} ${row.contentUnitId}` : "";
  // The content may change freely until the first stock movement; from then on recorded quantities
  // depend on it.
  if (known && sizeOf(known) !== sizeOf(item) && shop.movements.get(item.id)?.length)
    throw conflict(`The stock of ${item.name} has been counted in its content, which can't change any more`);
  return item;
}

/**
 * Builds the complete row for both creating and updating. It returns a new object and stores
 * nothing, so the caller can still check it and compare it with the known row.
 */
function written(call: Call, input: CreateItem | UpdateItem, known: ItemRow | null): ItemRow {
  const { itemUnits, tierPrices, branchPrices, tagIds, ...plain } = input;
  const before = new Map(known?.branchPrices.map((own) => [own.branchId, own.sellingPrice]));
  // Only prices that really change need the right to act for that branch. A form may therefore
  // send back the untouched prices of other branches; null, a missing price and 0 count as equal
  // here.
  for (const { branchId, sellingPrice } of branchPrices ?? [])
    if (Number(sellingPrice ?? 0) !== Number(before.get(branchId) ?? 0)) call.refuseOtherBranch(branchId);
  const base = known ?? {
    status: "active",
    itemType: "product",
    trackInventory: true,
    itemCode: nextItemCode(call),
    ...ownerOf(call, "items", call.branchId),
  };
  // Kept in another form than the reply's; they follow below.
  const prices = { tierPrices: [], branchPrices: [] };
  // The input decides first, then what the item already had, and the shop's default last.
  const costPriceType =
    input.costPriceType ?? known?.costPriceType ?? call.settings.inventory.defaultCostPriceType;
  // Later spreads win: the input overrides the known row or the defaults of a new one, and the
  // time of change overrides both.
  const row = { ...base, ...prices, ...named(plain), costPriceType, updatedAt: call.time };
  const record = newRecord(ItemWithCostResponseSchema, row, call.time);
  // For packs, prices and tags, a missing list keeps what was known and an empty one clears it. A
  // null price removes that entry: tiers A at 90 and B at null leave A alone.
  return {
    ...record,
    packs: itemUnits?.map((pack) => packOf(record, pack)) ?? known?.packs ?? [],
    tierPrices:
      tierPrices?.flatMap(({ tierId, price }) => (price === null ? [] : [{ tierId, price }])) ??
      known?.tierPrices ??
      [],
    branchPrices:
      branchPrices?.flatMap(({ branchId, sellingPrice }) =>
        sellingPrice === null ? [] : [{ branchId, sellingPrice }],
      ) ??
      known?.branchPrices ??
      [],
    tagIds: tagIds ?? known?.tagIds ?? [],
  };
}

function create(call: Call) {
  // The opening stock is split off because it becomes a stock layer, not a field of the item.
  const { openingStock, ...input } = call.read(CreateItemSchema);
  const item = checkItem(call, written(call, input, null), null);
  call.shop.items.put(item);
  // Opening stock sent for an item that doesn't track inventory is not recorded.
  if (openingStock && item.trackInventory) {
    const received = inStock(item, openingStock);
    const { branchId, time } = call;
    const layer = {
      itemId: item.id,
      branchId,
      received,
      receivedAt: time,
      origin: "opening_balance" as const,
    };
    // Receiving the layer also yields its worth, and exactly that amount is posted, so stock and
    // books start out equal.
    const { worth } = receiveStock(call.shop, layer, { reason: "opening_balance", time });
    postOpening(call, item, { accountId: accountFor(call.shop, "inventory"), paise: worth });
  }
  return itemView(viewer(call), item);
}

/** What is left of deleted goods leaves the books with them. */
function writeOff(call: Call, { id, name, itemCode: number }: ItemRow): void {
  const { shop } = call;
  const narration = `${name} deleted`;
  // Worth is kept per branch, so each branch gets its own posting with the negated value. The
  // layers may go only after this loop, since the worth is worked out while they still exist.
  for (const { id: branchId } of shop.branches.all()) {
    const document = { id, number, branchId, date: businessDate(call.now), narration };
    post(call, "stock_cost_correction", document, goodsLines(shop, -worthOf(shop, id, [branchId])));
  }
  shop.layers.delete(id);
}

/** Goods that are on their way have no shelf yet from which they could leave the books. */
function refuseOnItsWay({ stockTransfers }: Shop, { id, name }: ItemRow): void {
  const transfer = stockTransfers
    .all()
    .find(({ status, lines }) => status === "in_transit" && lines.some(({ itemId }) => itemId === id));
  if (transfer)
    throw conflict(`${name} is on its way to ${transfer.toBranchName} with ${transfer.transferNumber}`);
}

function update(call: Call) {
  const known = call.shop.items.find(call.param("id"));
  const item = checkItem(call, written(call, call.read(UpdateItemSchema), known), known);
  call.shop.items.put(item);
  // Stock that came in before the item had a purchase price gets its cost now. This and the GST
  // comparison need the row as it was before the change, hence known.
  if (!known.purchasePrice) costOpeningStock(call, item);
  if (known.gstRate !== item.gstRate) followRate(call.shop, item);
  // Read again, so that the reply shows whatever the two steps above have altered.
  return itemView(viewer(call), call.shop.items.find(item.id));
}

/** In-store numbers begin with 20, as the shop's own barcodes do. */
function generateBarcodes(call: Call) {
  const { itemIds } = call.read(GenerateBarcodesSchema);
  const format = call.settings.inventory.barcodeFormat ?? "ean13";
  const items = itemIds.map((id) => {
    const item = call.shop.items.find(id);
    // A barcode already given is kept and reported as not generated, so asking twice changes
    // nothing.
    if (item.barcode) return { id, barcode: item.barcode, generated: false };
    const seq = call.shop.sequences.get("barcode") ?? 1;
    call.shop.sequences.set("barcode", seq + 1);
    // Twelve digits, to which the check digit adds the thirteenth: number 1 gives "200000000001",
    // then "2000000000015". In other formats the item's code serves as its barcode.
    const digits = `20${String(seq).padStart(10, "0")}`;
    const barcode = format === "ean13" ? digits + ean13CheckDigit(digits) : item.itemCode;
    call.shop.items.change(id, { barcode });
    return { id, barcode, generated: true };
  });
  return { items, format };
}

const ONE = "/inventory/items/{id}";

export const itemRoutes = [
  route("GET /inventory/items", "inventory.view", list),
  route("GET /inventory/items/tab-counts", "inventory.view", tabCounts),
  route(`GET ${ONE}`, "inventory.view", (call) =>
    itemView(viewer(call), call.shop.items.find(call.param("id"))),
  ),
  route("POST /inventory/items", "inventory.item.manage", create),
  route(`PATCH ${ONE}`, "inventory.item.manage", update),
  route(`DELETE ${ONE}`, "inventory.item.manage", (call) => {
    const item = call.shop.items.find(call.param("id"));
    // The order counts: the refusal comes before anything is touched, and the write-off needs the
    // item's stock before the item is removed.
    refuseOnItsWay(call.shop, item);
    writeOff(call, item);
    call.shop.items.remove(item.id);
    return { ok: true };
  }),
  route(`GET ${ONE}/accounts`, "inventory.view", (call) => {
    const { saleAccountId, cogsAccountId } = call.shop.items.find(call.param("id"));
    // Tells whether an account is set on the item itself; "none" means the id beside it is empty.
    const source = { sale: saleAccountId ? "item" : "none", cogs: cogsAccountId ? "item" : "none" };
    return { saleAccountId, cogsAccountId, source };
  }),
  route(`POST ${ONE}/image-upload-url`, "inventory.item.manage", (call) => {
    call.read(ItemImageUploadRequestSchema);
    // A random part in the key gives each upload its own place, so a new image does not overwrite
    // an earlier one.
    const key = `items/${call.param("id")}/${randomUUID()}`;
    return { uploadUrl: uploadAddress(call.frame.origin, key), key, expiresInSeconds: 300 };
  }),
  route("POST /inventory/items/barcodes/generate", "inventory.item.manage", generateBarcodes),
];
