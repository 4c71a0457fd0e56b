/*
 * Searches the mirror's items, reads them by id, and stores pulled ones together with their stock
 * hints and tier prices, which lie in tables of their own. Both reads select the item joined with
 * its hint, then fetch the prices of all hits in one further query. Storing replaces an item's
 * hint and prices as a whole, so the three tables agree after each row.
 */
import type { Database } from "better-sqlite3";
import type { ItemSearch } from "#bridge/types.ts";
import { type SyncItem, SyncItemSchema } from "#shared/sync/tables.ts";
import { boundedLimit, MIRROR_READ_MAX_LIMIT, tokenClauses } from "../search.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

const SELECT_ITEMS = `
  SELECT id, items.updated_at AS updatedAt, name, alias_code AS aliasCode, barcode, hsn_code AS hsnCode, uom,
    selling_price AS sellingPrice, mrp, min_selling_price AS minSellingPrice, gst_rate AS gstRate,
    gst_type AS gstType, COALESCE(item_type, 'product') AS itemType, category_id AS categoryId, status,
    qty_hint AS stockHint, COALESCE(tax_category, 'taxable') AS taxCategory, display_name AS displayName,
    print_note AS printNote
  FROM items LEFT JOIN stock_hints ON stock_hints.item_id = items.id`;

type StoredItem = Omit<SyncItem, "tierPrices">;

/**
 * Keeps the order of the items given; one without prices gets an empty list, not undefined.
 */
function withTierPrices(db: Database, items: readonly StoredItem[]): SyncItem[] {
  const prices = db
    .prepare<[string], { itemId: string; tierId: string; price: string }>(
      `SELECT item_id AS itemId, tier_id AS tierId, price FROM item_prices
       WHERE item_id IN (SELECT value FROM json_each(?)) ORDER BY item_id, tier_id`,
    )
    .all(JSON.stringify(items.map(({ id }) => id)));
  const byItem = new Map<string, SyncItem["tierPrices"]>();
  for (const { itemId, tierId, price } of prices) {
    const known = byItem.get(itemId);
    if (known) known.push({ tierId, price });
    else byItem.set(itemId, [{ tierId, price }]);
  }
  return items.map((item) => ({ ...item, tierPrices: byItem.get(item.id) ?? [] }));
}

export function readItems(db: Database, { search, status, categoryId, limit }: ItemSearch): SyncItem[] {
  const code = search?.trim();
  // These values fill the placeholders of isMeant, so the order must stay status, then category.
  // Each is dropped under the same condition that leaves its clause out.
  const narrowing = [status, categoryId].filter(Boolean);
  const isMeant = `deleted_at IS NULL${status ? " AND status = ?" : ""}${categoryId ? " AND category_id = ?" : ""}`;
  // Whoever types or scans a whole code means that item, however many others hold the same digits.
  const coded = code
    ? db
        .prepare<unknown[], StoredItem>(
          `${SELECT_ITEMS} WHERE (barcode = ? OR alias_code = ?) AND ${isMeant} ORDER BY name`,
        )
        .all(code, code, ...narrowing)
    : [];
  const words = tokenClauses(search, ["name", "alias_code", "barcode", "display_name"]);
  // The inner query is answered by items_search_idx alone; only the rows of the hits are fetched.
  const items = db
    .prepare<unknown[], StoredItem>(
      `${SELECT_ITEMS} WHERE items.rowid IN (
         SELECT rowid FROM items
         WHERE ${isMeant}${words.sql} ORDER BY name LIMIT ?
       ) ORDER BY name`,
    )
    .all(...narrowing, ...words.patterns, boundedLimit(limit));
  // An item found by its code usually matches the words as well and must not appear twice. With a
  // limit of 20, one code hit and 20 word hits that include it, the result is the code hit
  // followed by the 19 others.
  const known = new Set(coded.map(({ id }) => id));
  const found = [...coded, ...items.filter(({ id }) => !known.has(id))];
  return withTierPrices(db, found.slice(0, boundedLimit(limit)));
}

/**
 * The result is sorted by name, not in the order of the ids. Unknown ids are simply absent, ids
 * past the maximum are ignored, and deleted items are still found.
 */
export function readItemsByIds(db: Database, ids: readonly string[]): SyncItem[] {
  if (ids.length === 0) return [];
  const items = db
    .prepare<[string], StoredItem>(
      `${SELECT_ITEMS} WHERE id IN (SELECT value FROM json_each(?)) ORDER BY name`,
    )
    .all(JSON.stringify(ids.slice(0, MIRROR_READ_MAX_LIMIT)));
  return withTierPrices(db, items);
}

export function upsertItems(db: Database, rows: readonly PulledRow[]): void {
  const storeItem = prepareUpsert(
    db,
    "items",
    "id",
    `name alias_code barcode hsn_code uom selling_price mrp min_selling_price gst_rate gst_type item_type
     category_id status updated_at deleted_at tax_category display_name print_note`,
  );
  const storeHint = prepareUpsert(db, "stock_hints", "item_id", "qty_hint updated_at");
  const dropHint = db.prepare("DELETE FROM stock_hints WHERE item_id = ?");
  const dropPrices = db.prepare("DELETE FROM item_prices WHERE item_id = ?");
  const storePrice = prepareUpsert(db, "item_prices", "item_id tier_id", "price updated_at");

  for (const row of rows) {
    const { id: itemId, updatedAt } = row;
    storeItem({ ...row, deletedAt: null });
    // The loose comparison also catches undefined. With the hint row gone, the left join reads
    // stockHint as null, while a hint of 0 is stored.
    if (row.stockHint == null) dropHint.run(itemId);
    else storeHint({ itemId, qtyHint: row.stockHint, updatedAt });
    // The old prices go first, since an upsert alone would keep the price of a tier that the item
    // no longer has.
    dropPrices.run(itemId);
    // Throws when the prices do not fit the schema, which ends the loop before the remaining rows.
    for (const price of SyncItemSchema.shape.tierPrices.parse(row.tierPrices)) {
      storePrice({ itemId, updatedAt, ...price });
    }
  }
}
