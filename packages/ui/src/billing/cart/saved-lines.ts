import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { EstimateItemResponse } from "#shared/commerce/estimates.ts";
import { toPaise } from "#shared/money/paise.ts";
import { lineDiscount } from "./amounts.ts";
import { cartLineGross, percentText } from "./decimals.ts";
import { canonicalGstRate } from "./gst-slab.ts";
import type { CartLine, LineFieldValue } from "./line.ts";
import { newUid } from "./uid.ts";
import { convertUnitPrice } from "./units.ts";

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
  | "quantity"
  | "discountAmount"
> & { id?: string; batchId?: string | null };

export function cartLineFromSaved(saved: SavedLine, discountIsFlat = false): CartLine {
  const customFields = savedLineFieldValues(saved.customFields);
  return {
    uid: newUid("l"),
    itemId: saved.itemId,
    name: saved.itemName,
    itemCode: saved.itemCode ?? "",
    categoryName: null,
    description: saved.description ?? "",
    hsnCode: saved.hsnCode,
    unitId: saved.unitId,
    packId: null,
    sellableUnits: unitAsSaved(saved),
    primaryUnitPrice: primaryPriceFromSaved(saved.unitPrice, saved.unitFactor),
    priceUnitFactor: "1",
    uom: saved.uom,
    gstRate: canonicalGstRate(saved.gstRate),
    gstType: saved.gstType,
    quantity: saved.quantity,
    unitPrice: saved.unitPrice,
    purchasePrice: null,
    mrp: null,
    minSellingPrice: null,
    batchId: saved.batchId ?? null,
    batchSeq: null,
    discountValue: savedDiscount(saved, discountIsFlat),
    discountIsFlat,
    ...(saved.id && { sourceLineId: saved.id }),
    ...(Object.keys(customFields).length > 0 && { customFields }),
  };
}

function savedDiscount({ discountAmount, quantity, unitPrice }: SavedLine, flat: boolean): string {
  const gross = cartLineGross(quantity, unitPrice);
  const discount = toPaise(discountAmount);
  if (discount === 0n || gross === 0n) return "";
  return flat ? discountAmount : percentText(discount, gross);
}

/** All that a saved line tells of its item's units is the one that it was sold in. */
function unitAsSaved({ unitId, uom, unitFactor }: SavedLine): CartLine["sellableUnits"] {
  if (!unitId) return [];
  return [
    {
      unitId,
      code: uom,
      name: uom,
      factorToPrimary: unitFactor,
      factorToStock: unitFactor,
      isPrimary: Number(unitFactor) === 1,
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
export function cartLinesFromSaved(saved: readonly SavedLine[]): CartLine[] {
  const lines = saved.map((line) => cartLineFromSaved(line));
  const isExact = lines.every(
    (line, index) => lineDiscount(line) === toPaise(saved[index]?.discountAmount ?? "0"),
  );
  return isExact ? lines : saved.map((line) => cartLineFromSaved(line, true));
}

/** An estimate keeps no units: its lines are in the item's primary unit. */
export function cartLinesFromEstimate(saved: readonly EstimateItemResponse[]): CartLine[] {
  return cartLinesFromSaved(saved.map((line) => ({ ...line, unitId: null, unitFactor: "1" })));
}
