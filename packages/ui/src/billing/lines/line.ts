import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import type { GstType, TaxCategory } from "#shared/money/gst.ts";
import { addQuantities, rateTextOrZero } from "./decimals.ts";
import { linePrice, NO_TIER, type PriceTier, pricesAtTier, usualPrice } from "./prices.ts";
import { newUid } from "./uid.ts";
import { isInOwnUnit, itemPriceUnitFactor } from "./units.ts";

export type LineFieldValue = string | boolean;

/** One line of an open bill. Its numbers are texts as they are typed. */
export interface CartLine {
  uid: string;
  /** Null on a custom line: something that the catalogue does not have. */
  itemId: string | null;
  name: string;
  /** What tells it from goods of the same name. */
  model?: string | null | undefined;
  itemCode: string;
  categoryName: string | null;
  description: string;
  hsnCode: string | null;
  unitId: string | null;
  packId: string | null;
  sellableUnits: readonly SellableUnit[];
  /** What it costs where neither its buyer nor its batch has a price of its own, per price unit. */
  primaryUnitPrice: string;
  /** Those of the shop's price tiers, per price unit. */
  tierPrices: CartItem["tierPrices"];
  /** That of the buyer's own tier, or of one that was chosen on the bill. */
  tierPrice: string | null;
  /** Pinned to the chosen batch. */
  batchPrice: string | null;
  /** How many stock units that price is for. */
  priceUnitFactor: string;
  uom: string;
  /** Of the goods: whether it is charged is for their category, and for the shop, to say. */
  gstRate: string;
  gstType: GstType;
  /** Absent for taxable goods. */
  taxCategory?: TaxCategory | undefined;
  quantity: string;
  /** What one costs now: the typed price, else the listed one. */
  unitPrice: string;
  /** What the cashier typed, or what was agreed on a saved document. */
  typedPrice: string | null;
  /** The agreed price is that of the list in force then: it goes when another list holds for the bill. */
  isAgreedByList?: boolean;
  /** Per primary unit, without GST that comes back, and only for someone who may see costs. */
  purchasePrice: string | null;
  /** Per price unit, as is the lowest price. */
  mrp: string | null;
  /** What is printed on the goods of its batch, which may not be what is printed on those that came last. */
  batchMrp?: string | null | undefined;
  minSellingPrice: string | null;
  /** What was on the shelf when the line was added, in the primary unit; null where that is not counted. */
  stock: string | null;
  /** Null lets the shop choose when the bill is issued. */
  batchId: string | null;
  batchSeq: number | null;
  /** The batch that somebody chose for these goods. What it has not got comes from others. */
  firstBatchId?: string | undefined;
  /** How many of what was counted fell to its batch; another quantity has been typed since. */
  batchQuantity?: string | undefined;
  /** The last day of the goods that leave the shelf for it, as far as that is known. */
  expiryDate?: string | null | undefined;
  /**
   * On a saved line at its batch's own price: that price, and how much of the batch has left the shelf for it, in the primary
   * unit.
   */
  agreedBatch?: { price: string; taken: string };
  /** In percent, or in rupees when flat. */
  discountValue: string;
  discountIsFlat: boolean;
  /** The discount that a saved line had, and what its goods came to without it. */
  givenDiscount?: { amount: string; gross: string; isFlat: boolean } | undefined;
  /** The line of a saved document that this one was made from. */
  sourceLineId?: string;
  /** Of an issued invoice: it keeps its price, its tax and its limits, whatever the shop changes since. */
  isIssued?: boolean;
  customFields?: Readonly<Record<string, LineFieldValue>>;
}

/** What the cart takes from an item. */
export type CartItem = Pick<
  ItemWithCostResponse,
  | "id"
  | "name"
  | "itemCode"
  | "categoryName"
  | "hsnCode"
  | "unitId"
  | "uom"
  | "sellableUnits"
  | "gstRate"
  | "gstType"
  | "sellingPrice"
  | "branchSellingPrice"
  | "priceUnitId"
  | "priceFactorToStock"
  | "purchasePrice"
  | "mrp"
  | "minSellingPrice"
> &
  Partial<
    Pick<
      ItemWithCostResponse,
      "costBasis" | "model" | "priceUom" | "trackInventory" | "currentStock" | "taxCategory"
    >
  > & {
    tierPrices: readonly Pick<ItemWithCostResponse["tierPrices"][number], "tierId" | "price">[];
  };

/** Of which pack a new line sells, at which tier. */
export interface LineChoice {
  tier?: PriceTier | undefined;
  packId?: string | null;
}

const stockOf = ({ trackInventory, currentStock }: CartItem) => (trackInventory && currentStock) || null;

const packOf = ({ sellableUnits }: CartItem, { packId }: LineChoice) =>
  packId ? sellableUnits.find((unit) => unit.packId === packId) : undefined;

/** In what the item is sold, and what the shop asks for that. */
function pricesOf(item: CartItem, choice: LineChoice) {
  const { tier = NO_TIER } = choice;
  const pack = packOf(item, choice);
  return {
    unitId: (pack?.unitId ?? item.unitId) || null,
    packId: pack?.packId ?? null,
    sellableUnits: item.sellableUnits,
    primaryUnitPrice: usualPrice(item, tier),
    priceUnitFactor: itemPriceUnitFactor(item),
    tierPrice: pricesAtTier(item, tier).tierPrice,
    batchPrice: null,
    typedPrice: null,
  };
}

/** What the next one on the bill will cost. */
export const priceOfNext = (item: CartItem, tier: PriceTier) => linePrice(pricesOf(item, { tier }));

/** How goods are taxed, as their record says it today. */
export const taxOfGoods = ({ gstRate, gstType, taxCategory }: CartItem) => ({
  gstRate,
  gstType: gstType === "exclusive" ? ("exclusive" as const) : ("inclusive" as const),
  taxCategory,
});

export function cartLineFromItem(item: CartItem, quantity = "1", choice: LineChoice = {}): CartLine {
  const priced = pricesOf(item, choice);
  return {
    uid: newUid("l"),
    itemId: item.id,
    name: item.name,
    model: item.model,
    itemCode: item.itemCode,
    categoryName: item.categoryName,
    description: "",
    hsnCode: item.hsnCode,
    ...priced,
    tierPrices: item.tierPrices.flatMap(({ tierId, price }) => (price ? [{ tierId, price }] : [])),
    uom: packOf(item, choice)?.code ?? item.uom,
    ...taxOfGoods(item),
    quantity,
    unitPrice: linePrice(priced),
    purchasePrice: item.costBasis ?? item.purchasePrice ?? null,
    mrp: item.mrp,
    minSellingPrice: item.minSellingPrice,
    stock: stockOf(item),
    batchId: null,
    batchSeq: null,
    discountValue: "",
    discountIsFlat: false,
  };
}

export function blankCartLine({
  uom = "pcs",
  gstRate = "0",
  gstType = "exclusive",
}: Partial<Pick<CartLine, "uom" | "gstRate" | "gstType">> = {}): CartLine {
  return {
    uid: newUid("l"),
    itemId: null,
    name: "",
    itemCode: "",
    categoryName: null,
    description: "",
    hsnCode: null,
    unitId: null,
    packId: null,
    sellableUnits: [],
    primaryUnitPrice: "",
    tierPrices: [],
    tierPrice: null,
    batchPrice: null,
    priceUnitFactor: "1",
    uom,
    gstRate,
    gstType,
    quantity: "1",
    unitPrice: "",
    typedPrice: "",
    purchasePrice: null,
    mrp: null,
    minSellingPrice: null,
    stock: null,
    batchId: null,
    batchSeq: null,
    discountValue: "",
    discountIsFlat: false,
  };
}

/** Adds to the line that the item has in this pack or its own unit, but never to one that sells from a chosen batch. */
export function mergeItemIntoCart(
  lines: readonly CartLine[],
  item: CartItem,
  quantity = "1",
  choice: LineChoice = {},
): CartLine[] {
  const { packId = null } = choice;
  const isSameUnit = (line: CartLine) => line.packId === packId && (packId !== null || isInOwnUnit(line));
  const known = lines.find((line) => line.itemId === item.id && line.batchId === null && isSameUnit(line));
  if (!known) return [...lines, cartLineFromItem(item, quantity, choice)];
  return addToLine(lines, known, quantity, { stock: stockOf(item) });
}

export const addToLine = (
  lines: readonly CartLine[],
  known: CartLine,
  quantity: string,
  fresh: Partial<CartLine> = {},
): CartLine[] =>
  lines.map((line) =>
    line === known ? { ...line, ...fresh, quantity: addQuantities(line.quantity, quantity) } : line,
  );

/** A custom line needs a name and a price before the bill can be saved. */
export function isLineComplete(line: CartLine): boolean {
  return line.itemId !== null || (line.name.trim() !== "" && Number(rateTextOrZero(line.unitPrice)) > 0);
}

export const lastLineOfItem = (lines: readonly CartLine[], itemId: string) =>
  lines.findLast((line) => line.itemId === itemId);
