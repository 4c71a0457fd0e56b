/*
 * Stocks the shop: tags, brands and categories first, then items made from the aisles, each
 * followed by its stock in every branch, and last a delivery service without stock. Items go round
 * the list of variants until the wanted count is reached, and later rounds are told apart by a
 * number. Prices and quantities share one seeded sequence, so a draw added for one item changes
 * those that follow. The units, branches and price tiers must already be in the shop.
 */
import { ean13CheckDigit } from "#shared/commerce/barcodes.ts";
import { suggestCategoryIcon } from "#shared/commerce/suggest-category-icon.ts";
import { TAG_COLOR_PALETTE } from "#shared/commerce/tags.ts";
import { addDays, businessDate } from "#shared/rules/business-date.ts";
import type { ItemRow, Shop, StockLayer } from "../store.ts";
import { thousandthsOf } from "../trade/quantities.ts";
import { receiveStock } from "../trade/stock.ts";
import { AISLES, type Aisle, type Good } from "./goods.ts";
import { seededId, seededRandom } from "./ids.ts";

const TAGS = ["Bestseller", "Festival", "New"];
/**
 * Must match the word used for sizes in the list of goods.
 */
const LOOSE = "loose";

/** What all goods have alike. */
const PLAIN_ITEM = {
  displayName: null,
  printNote: null,
  branchPrices: [],
  contentQty: null,
  contentUnitId: null,
  priceUnitId: null,
  packsOnly: false,
  status: "active",
  saleAccountId: null,
  cogsAccountId: null,
  model: null,
  internalNotes: null,
  imageKey: null,
  customFields: {},
  defaultSupplierId: null,
} satisfies Partial<ItemRow>;

interface SeedClock {
  /** When the shop last counted its stock. */
  opened: string;
  /**
   * Expiry dates are counted from this day, not from the opening, so that no stock has expired
   * when the server starts.
   */
  today: string;
}

export function seedItems(shop: Shop, count: number, clock: SeedClock): void {
  const random = seededRandom(11);
  const unit = (code: string) => shop.units.all().find((known) => known.code === code)?.id ?? "";
  for (const [index, name] of TAGS.entries()) {
    shop.tags.put({
      id: seededId("tag", index),
      name,
      color: TAG_COLOR_PALETTE[index] ?? "#3b82f6",
      itemCount: 0,
    });
  }
  // A brand can stand in several aisles, as Annavelu does; the set gives it one row, and its place
  // here is the index of its id.
  const brands = [...new Set(AISLES.flatMap((aisle) => aisle.brands))];
  for (const [index, name] of brands.entries()) {
    shop.brands.put({ id: seededId("brand", index), name, itemCount: 0 });
  }
  for (const [index, aisle] of AISLES.entries()) {
    shop.categories.put({
      id: seededId("category", index),
      name: aisle.name,
      parentId: null,
      defaultGstRate: aisle.gstRate,
      defaultGstType: "inclusive",
      saleAccountId: null,
      cogsAccountId: null,
      isActive: true,
      icon: suggestCategoryIcon(aisle.name),
      color: "#64748b",
      createdAt: clock.opened,
      updatedAt: clock.opened,
    });
  }

  const variants = [...goodsOnTheShelf()];
  const wholesale = shop.priceTiers.all().find((tier) => !tier.isDefault)?.id;
  for (let index = 0; index < count; index++) {
    // Without variants the remainder is NaN and the lookup gives undefined, which ends the seeding
    // below.
    const variant = variants[index % variants.length];
    if (!variant) return;
    const { aisle, good, size, brand } = variant;
    // The aisles give 309 variants, so index 309 starts round 1 with the first of them again,
    // named "Sona rice No. 2".
    const round = Math.floor(index / variants.length);
    const isLoose = size === LOOSE;
    const isSecondMaker = brand !== aisle.brands[0];
    // The base price is scaled to the size, then moved by up to 6% either way and rounded to whole
    // rupees. Sona rice costs 62 a kilogram, so 25 kg comes to about 1320 and ends between 1240
    // and 1399.
    const price = Math.round(good.price * (isLoose ? 1 : sizeFactor(good, size)) * (0.94 + random() * 0.12));
    const id = seededId("item", index);
    // The other prices derive from the selling price. At 62 rupees the MRP is 66.00, rounded up so
    // that it is never below the price, the purchase price 50.84, the lowest price 55.00 and the
    // wholesale price 58.90.
    const item: ItemRow = {
      ...PLAIN_ITEM,
      id,
      // As people ask for it; only the second maker's is told apart by its name.
      name: [good.name, !isLoose && size, isSecondMaker && brand, round > 0 && `No. ${round + 1}`]
        .filter(Boolean)
        .join(" "),
      itemCode: `ITM-${String(index + 1).padStart(4, "0")}`,
      aliasCode: index < 99 ? String(index + 101) : null,
      barcode: isLoose ? null : barcodeOf(index),
      hsnCode: aisle.hsn,
      categoryId: seededId("category", AISLES.indexOf(aisle)),
      sellingPrice: `${price}.00`,
      mrp: isLoose ? null : `${Math.ceil(price * 1.06)}.00`,
      minSellingPrice: index % 5 === 0 ? `${Math.floor(price * 0.9)}.00` : null,
      purchasePrice: (price * 0.82).toFixed(2),
      lastPurchasePrice: (price * 0.82).toFixed(2),
      costPriceType: "exclusive",
      tierPrices:
        wholesale && index % 3 === 0 ? [{ tierId: wholesale, price: (price * 0.95).toFixed(2) }] : [],
      gstRate: aisle.gstRate,
      gstType: "inclusive",
      taxCategory: aisle.gstRate === "0" ? "exempt" : "taxable",
      unitId: unit(isLoose ? "kg" : "pcs"),
      packs: packsOf(index, isLoose, price, unit),
      lowStockAlertQty: index % 4 === 0 ? "12" : null,
      trackInventory: true,
      brandId: isLoose ? null : seededId("brand", brands.indexOf(brand)),
      itemType: "product",
      rackLocation: `${String.fromCharCode(65 + AISLES.indexOf(aisle))}${1 + (index % 6)}`,
      tagIds: index % 9 === 0 ? [seededId("tag", index % TAGS.length)] : [],
      createdAt: clock.opened,
      updatedAt: clock.opened,
    };
    shop.items.put(item);
    stockShelf(shop, item, index, random, clock);
  }

  shop.items.put(delivery(unit("pcs"), clock.opened));
  // Moves the sequence past the codes given out above, so that the next new item doesn't repeat
  // one.
  shop.sequences.set("code ITM-0000", count + 1);
}

/**
 * The order of the loops fixes the index of each variant and with it the item's id. Sona rice
 * yields five: loose under the first brand only, then 5 kg and 25 kg under both brands.
 */
function* goodsOnTheShelf(): Generator<{ aisle: Aisle; good: Good; size: string; brand: string }> {
  for (const aisle of AISLES) {
    for (const good of aisle.goods) {
      for (const size of good.sizes) {
        const brands = size === LOOSE ? aisle.brands.slice(0, 1) : aisle.brands;
        for (const brand of brands) yield { aisle, good, size, brand };
      }
    }
  }
}

/** Larger sizes cost a little less by weight. */
function sizeFactor(good: Good, size: string): number {
  // Compares a size with the one the price is for, which is 1 kg when the first size is loose.
  // Toor dal at 152 a kilogram gives 0.518 for 500 g, about 79 rupees where plain halving would
  // give 76.
  const sizes = good.sizes.filter((known) => known !== LOOSE);
  const first = amountOf(good.sizes[0] === LOOSE ? "1 kg" : (sizes[0] ?? size));
  return (amountOf(size) / first) ** 0.95;
}

/**
 * Brings kilograms to grams and litres to millilitres and leaves other units alone; only ratios
 * within one good are used. A multipack is multiplied out, so "4 x 100 g" is 400, but its unit
 * isn't converted and has to be g or ml.
 */
function amountOf(size: string): number {
  const [number = "1", unit = ""] = size.split(" ");
  const times = /^(\d+) x (\d+)/.exec(size);
  if (times) return Number(times[1]) * Number(times[2]);
  return Number(number) * (unit === "kg" || unit === "l" ? 1000 : 1);
}

// Numbers that begin with 29 are for use inside a shop, so they can't be any maker's.
function barcodeOf(index: number): string {
  // Two digits and ten padded ones make the twelve that the check digit of an EAN-13 code is
  // worked out from.
  const digits = `29${String(index + 1).padStart(10, "0")}`;
  return digits + ean13CheckDigit(digits);
}

function packsOf(
  index: number,
  isLoose: boolean,
  price: number,
  unit: (code: string) => string,
): ItemRow["packs"] {
  const id = seededId("pack", index);
  if (isLoose) {
    // A bag of 25 kg costs as much as 24 loose ones: at 60 a kilogram, 1440.00 and not 1500.00.
    const bag = { unitId: unit("bag"), containsQty: "25", containsUnitId: unit("kg") };
    return [{ id, ...bag, priceOverride: (price * 24).toFixed(2), barcode: null }];
  }
  if (index % 7 !== 0) return [];
  const box = { unitId: unit("box"), containsQty: "12", containsUnitId: unit("pcs") };
  // The million keeps box barcodes clear of those of the items, whose indexes stay far below it.
  return [{ id, ...box, priceOverride: null, barcode: barcodeOf(index + 1_000_000) }];
}

function stockShelf(shop: Shop, item: ItemRow, index: number, random: () => number, clock: SeedClock): void {
  const cause = { reason: "opening_balance" as const, time: clock.opened };
  for (const [at, branch] of shop.branches.all().entries()) {
    // Some shelves are empty or nearly so, as in any shop.
    const quantity = index % 31 === 30 ? 0 : index % 17 === 16 ? 5 : 40 + Math.floor(random() * 160);
    // An empty shelf gets no layer at all, so none with a quantity of zero is ever received.
    if (quantity === 0) continue;
    // Quantities are received in thousandths. The stock expires 20 to 319 days from today.
    const layer = {
      id: seededId(`layer ${at}`, index),
      itemId: item.id,
      branchId: branch.id,
      origin: "opening_balance" as const,
      received: thousandthsOf(String(quantity)),
      receivedAt: clock.opened,
      unitCost: item.purchasePrice ?? "0.00",
      expiryDate: addDays(clock.today, 20 + Math.floor(random() * 300)),
    };
    receiveStock(shop, layer, cause);
    // Every 13th item gets a second layer of the same quantity and cost but with its own id, batch
    // number and a price 4% higher, so one item lies on the shelf at two prices. The later spread
    // must win, or both layers would share an id.
    if (index % 13 === 0) receiveStock(shop, { ...layer, ...dearerBatch(item, at, index) }, cause);
  }
}

function dearerBatch(item: ItemRow, at: number, index: number): Partial<StockLayer> {
  const sellingPrice = (Number(item.sellingPrice) * 1.04).toFixed(2);
  return { id: seededId(`second layer ${at}`, index), sellingPrice, supplierBatchNo: `LOT${1000 + index}` };
}

/**
 * Doesn't track inventory, so it needs no layers. Its price excludes tax, unlike that of the
 * goods: 40.00 with 18% GST comes to 47.20.
 */
function delivery(unitId: string, createdAt: string): ItemRow {
  return {
    ...PLAIN_ITEM,
    id: seededId("service", 0),
    name: "Home delivery",
    itemCode: "SRV-0001",
    aliasCode: null,
    barcode: null,
    hsnCode: "9968",
    categoryId: null,
    sellingPrice: "40.00",
    mrp: null,
    minSellingPrice: null,
    purchasePrice: null,
    costPriceType: null,
    tierPrices: [],
    gstRate: "18",
    gstType: "exclusive",
    taxCategory: "taxable",
    unitId,
    packs: [],
    lowStockAlertQty: null,
    trackInventory: false,
    brandId: null,
    itemType: "service",
    rackLocation: null,
    tagIds: [],
    createdAt,
    updatedAt: createdAt,
  };
}

export const seedClock = (): SeedClock => {
  const today = businessDate();
  // 03:30 UTC is nine in the morning in India. The bills reach back 58 days, so 62 puts the count
  // before the first of them.
  return { today, opened: new Date(`${addDays(today, -62)}T03:30:00.000Z`).toISOString() };
};
