import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { EstimateItemResponse } from "#shared/commerce/estimates.ts";
import { convertUnitPrice, sizeInStock } from "#shared/commerce/listed-price.ts";
import type { SellableUnit } from "#shared/commerce/units.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { priceText, stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { lineDiscount } from "./amounts.ts";
import { cartLineGross, percentText } from "./decimals.ts";
import { canonicalGstRate } from "./gst-slab.ts";
import {
  blankCartLine,
  type CartItem,
  type CartLine,
  cartLineFromItem,
  type LineFieldValue,
  taxOfGoods,
} from "./line.ts";
import { linePrice, type PriceTier } from "./prices.ts";
import { newUid } from "./uid.ts";
import { asGone } from "./units.ts";

/** What the cart reads from a line of a saved bill or estimate. */
export type SavedLine = Pick<
  BillItemResponse,
  | "itemId"
  | "itemName"
  | "itemCode"
  | "description"
  | "customFields"
  | "hsnCode"
  | "unitId"
  | "uom"
  | "unitFactor"
  | "unitPrice"
  | "gstRate"
  | "gstType"
  | "taxCategory"
  | "quantity"
  | "discountAmount"
> & { id?: string } & Partial<
    Pick<BillItemResponse, "batchId" | "batchSeq" | "expiryDate" | "isPriceOverridden">
  >;

/** The catalogue as it is now, by the ids of its items. */
export type Catalogue = ReadonlyMap<string, CartItem>;

/**
 * What was agreed stays: the price counts as typed, in the unit and pack that were sold. The item adds the others, at the
 * prices of the tier in force, and how it is taxed today: so will be whatever is made of the line.
 */
export function cartLineFromSaved(
  saved: SavedLine,
  item?: CartItem,
  discountIsFlat = false,
  tier?: PriceTier,
): CartLine {
  const customFields = savedLineFieldValues(saved.customFields);
  const unit = item && (soldUnit(item, saved) ?? goneUnit(item, saved));
  const catalogue = item && unit ? cartLineFromItem(item, "1", { tier }) : asSaved(saved, item);
  return {
    ...catalogue,
    uid: newUid("l"),
    itemId: saved.itemId,
    name: saved.itemName,
    itemCode: saved.itemCode ?? "",
    description: saved.description ?? "",
    hsnCode: saved.hsnCode,
    unitId: unit?.unitId ?? saved.unitId,
    packId: unit?.packId ?? null,
    ...(item &&
      unit &&
      !item.sellableUnits.includes(unit) && { sellableUnits: [...item.sellableUnits, unit] }),
    uom: saved.uom,
    ...(item ? taxOfGoods(item) : savedTax(saved)),
    quantity: stripTrailingZeros(saved.quantity),
    unitPrice: priceText(saved.unitPrice),
    typedPrice: priceText(saved.unitPrice),
    isAgreedByList: catalogue.itemId !== null && !saved.batchId && saved.isPriceOverridden === false,
    batchId: saved.batchId ?? null,
    batchSeq: saved.batchSeq ?? null,
    expiryDate: saved.expiryDate,
    // What is printed on the goods of one batch, the item does not know.
    ...(saved.batchId && { mrp: null }),
    ...(saved.batchId &&
      saved.isPriceOverridden === false && {
        agreedBatch: { price: priceText(saved.unitPrice), taken: "0" },
        batchQuantity: stripTrailingZeros(saved.quantity),
        batchPrice: unit?.priceOverride
          ? null
          : convertUnitPrice(saved.unitPrice, catalogue.priceUnitFactor, saved.unitFactor),
      }),
    discountValue: savedDiscount(saved, discountIsFlat),
    discountIsFlat,
    ...(Number(saved.discountAmount) > 0 && {
      givenDiscount: {
        amount: saved.discountAmount,
        gross: toRupees(cartLineGross(saved.quantity, saved.unitPrice)),
        isFlat: discountIsFlat,
      },
    }),
    ...(saved.id && { sourceLineId: saved.id }),
    ...(Object.keys(customFields).length > 0 && { customFields }),
  };
}

/** How the line was taxed when it was saved. */
export const savedTax = ({ gstRate, gstType, taxCategory }: SavedLine) => ({
  gstRate: canonicalGstRate(gstRate),
  gstType,
  taxCategory,
});

/**
 * Two packs may share a unit: their size tells them apart. A counter without the server sells in the item's own, and names
 * none.
 */
const soldUnit = (item: CartItem, { unitId, unitFactor }: SavedLine) =>
  item.sellableUnits.find(
    (unit) => unit.unitId === (unitId ?? item.unitId) && Number(sizeInStock(unit)) === Number(unitFactor),
  );

/** The one that it was sold in, where the goods are sold in others by now. The counter's own copy of an item knows none. */
const goneUnit = (item: CartItem, saved: SavedLine) =>
  item.sellableUnits.length > 0
    ? unitAsSaved(saved, item).map((unit) => asGone(unit, item.sellableUnits))[0]
    : undefined;

/** Without its item, or the item's units, a line tells of itself alone. */
const asSaved = (saved: SavedLine, item: CartItem | undefined): CartLine => ({
  ...blankCartLine(),
  sellableUnits: unitAsSaved(saved, item),
  primaryUnitPrice: primaryPriceFromSaved(saved.unitPrice, saved.unitFactor),
});

function savedDiscount({ discountAmount, quantity, unitPrice }: SavedLine, flat: boolean): string {
  const gross = cartLineGross(quantity, unitPrice);
  const discount = toPaise(discountAmount);
  if (discount === 0n || gross === 0n) return "";
  return flat ? discountAmount : percentText(discount, gross);
}

/** All that a saved line tells of its item's units is the one that it was sold in: a kilogram out of a bag is no bag. */
function unitAsSaved({ unitId, uom, unitFactor }: SavedLine, item?: CartItem): CartLine["sellableUnits"] {
  if (!unitId) return [];
  return [
    {
      unitId,
      code: uom,
      name: uom,
      factorToPrimary: unitFactor,
      factorToStock: unitFactor,
      isPrimary: item ? item.uom === uom : Number(unitFactor) === 1,
      priceOverride: null,
    },
  ];
}

export function primaryPriceFromSaved(price: string, unitFactor: string): string {
  return Number(unitFactor) === 1 ? price : convertUnitPrice(price, "1", unitFactor);
}

export function savedLineFieldValues(fields: SavedLine["customFields"]): Record<string, LineFieldValue> {
  return Object.fromEntries(
    fields.flatMap(({ key, value }) => {
      if (Array.isArray(value)) return [];
      return [[key, typeof value === "boolean" ? value : String(value)]];
    }),
  );
}

/**
 * A saved document's lines as the cart shows them: discounts in percent while these give back every saved
 * amount, else all of them in rupees. 10 off 300 would come back as 3.33 %, which is 9.99.
 */
export function cartLinesFromSaved(
  saved: readonly SavedLine[],
  catalogue?: Catalogue,
  tier?: PriceTier,
): CartLine[] {
  const lines = (isFlat: boolean) =>
    saved.map((line) => cartLineFromSaved(line, catalogue?.get(line.itemId ?? ""), isFlat, tier));
  const inPercent = lines(false);
  const isExact = inPercent.every(
    (line, index) => lineDiscount(line) === toPaise(saved[index]?.discountAmount ?? "0"),
  );
  return isExact ? inPercent : lines(true);
}

/** An estimate keeps no more of a unit than its code, and several packs may have the same one. */
function estimatedUnit(
  item: CartItem,
  { uom, unitPrice }: EstimateItemResponse,
  tier?: PriceTier,
): SellableUnit | undefined {
  const units = item.sellableUnits.filter(({ code }) => code === uom);
  if (units.length < 2) return units[0];
  const atThisPrice = units.filter((unit) => {
    const line = {
      ...cartLineFromItem(item, "1", { tier }),
      unitId: unit.unitId,
      packId: unit.packId ?? null,
    };
    return Number(linePrice(line)) === Number(unitPrice);
  });
  return atThisPrice.length === 1 ? atThisPrice[0] : undefined;
}

/** The lines of an estimate, or the one that cannot be billed since its item is no longer sold, or not in its unit. */
export function cartLinesFromEstimate(
  saved: readonly EstimateItemResponse[],
  catalogue: Catalogue,
  tier?: PriceTier,
): { lines: CartLine[]; unsold: EstimateItemResponse | null } {
  const lines: SavedLine[] = [];
  for (const line of saved) {
    const item = catalogue.get(line.itemId ?? "");
    const unit = item && estimatedUnit(item, line, tier);
    // The counter's own copy of an item knows no unit but the one that it is kept in.
    const isKeptIn = item?.sellableUnits.length === 0 && item.uom === line.uom;
    if (line.itemId !== null && !unit && !isKeptIn) return { lines: [], unsold: line };
    lines.push({ ...line, unitId: unit?.unitId ?? null, unitFactor: unit ? sizeInStock(unit) : "1" });
  }
  return { lines: cartLinesFromSaved(lines, catalogue, tier), unsold: null };
}
