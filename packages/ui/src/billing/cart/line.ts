import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice, type SellableUnit } from "#shared/commerce/units.ts";
import type { GstType } from "#shared/money/gst.ts";
import { addQuantities, rateTextOrZero } from "./decimals.ts";
import { newUid } from "./uid.ts";
import { itemPriceUnitFactor, sellableUnitPrice } from "./units.ts";

export type LineFieldValue = string | boolean;

/** One line of an open bill. Its numbers are texts as they are typed. */
export interface CartLine {
  uid: string;
  /** Null on a custom line: something that the catalogue does not have. */
  itemId: string | null;
  name: string;
  itemCode: string;
  categoryName: string | null;
  description: string;
  hsnCode: string | null;
  unitId: string | null;
  packId: string | null;
  sellableUnits: readonly SellableUnit[];
  /** The item's price per price unit, from which the price of every unit comes. */
  primaryUnitPrice: string;
  /** How many stock units that price is for. */
  priceUnitFactor: string;
  uom: string;
  gstRate: string;
  gstType: GstType;
  quantity: string;
  unitPrice: string;
  /** Per primary unit, and only for someone who may see costs. */
  purchasePrice: string | null;
  /** Per price unit, as is the lowest price. */
  mrp: string | null;
  minSellingPrice: string | null;
  /** Null lets the shop choose when the bill is issued. */
  batchId: string | null;
  batchSeq: number | null;
  /** In percent, or in rupees when flat. */
  discountValue: string;
  discountIsFlat: boolean;
  /** The line of a saved document that this one was made from. */
  sourceLineId?: string;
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
>;

export function cartLineFromItem(item: CartItem, quantity = "1"): CartLine {
  return lineAtPrice(item, quantity, effectiveSellingPrice(item));
}

/** A new line of the item's primary unit, at a price that is given per price unit. */
export function lineAtPrice(item: CartItem, quantity: string, price: string): CartLine {
  const priced = { primaryUnitPrice: price, priceUnitFactor: itemPriceUnitFactor(item) };
  const primary = item.sellableUnits.find((unit) => unit.isPrimary);
  return {
    uid: newUid("l"),
    itemId: item.id,
    name: item.name,
    itemCode: item.itemCode,
    categoryName: item.categoryName,
    description: "",
    hsnCode: item.hsnCode,
    unitId: item.unitId || null,
    packId: null,
    sellableUnits: item.sellableUnits,
    ...priced,
    uom: item.uom,
    gstRate: item.gstRate,
    gstType: item.gstType === "exclusive" ? "exclusive" : "inclusive",
    quantity,
    unitPrice: primary ? sellableUnitPrice(priced, primary) : price,
    purchasePrice: item.purchasePrice ?? null,
    mrp: item.mrp,
    minSellingPrice: item.minSellingPrice,
    batchId: null,
    batchSeq: null,
    discountValue: "",
    discountIsFlat: false,
  };
}

export function blankCartLine({ uom = "pcs", gstRate = "0" } = {}): CartLine {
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
    priceUnitFactor: "1",
    uom,
    gstRate,
    gstType: "exclusive",
    quantity: "1",
    unitPrice: "",
    purchasePrice: null,
    mrp: null,
    minSellingPrice: null,
    batchId: null,
    batchSeq: null,
    discountValue: "",
    discountIsFlat: false,
  };
}

/** Adds to the line that the item has, but never to one that sells from a chosen batch. */
export function mergeItemIntoCart(lines: readonly CartLine[], item: CartItem, quantity = "1"): CartLine[] {
  const known = lines.find((line) => line.itemId === item.id && line.batchId === null);
  return known ? addToLine(lines, known, quantity) : [...lines, cartLineFromItem(item, quantity)];
}

export function addToLine(lines: readonly CartLine[], known: CartLine, quantity: string): CartLine[] {
  return lines.map((line) =>
    line === known ? { ...line, quantity: addQuantities(line.quantity, quantity) } : line,
  );
}

/** A custom line needs a name and a price before the bill can be saved. */
export function isLineComplete(line: CartLine): boolean {
  return line.itemId !== null || (line.name.trim() !== "" && Number(rateTextOrZero(line.unitPrice)) > 0);
}

export const lastLineOfItem = (lines: readonly CartLine[], itemId: string) =>
  lines.findLast((line) => line.itemId === itemId);
