/*
 * Turns the input for one document line into the line that is stored, leaving the totals at zero
 * for a later computation. `writeLine` takes one of three ways: a line without an item is stored
 * as typed, an issued line still in its unit keeps what was issued, and any other line is built
 * from the item of today. The last way settles the unit first, since the list price, price floor,
 * MRP and stock quantity all depend on its size. `labelled` keeps custom field values together
 * with their labels.
 */
import { randomUUID } from "node:crypto";
import type { BillItemResponse, BillLineInput, DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import {
  convertUnitPrice,
  type ItemPrices,
  listedPrice,
  sizeInStock,
} from "#shared/commerce/listed-price.ts";
import { type GstType, gstSlabOf, type TaxPolicy } from "#shared/money/gst.ts";
import { priceAboveMrp } from "#shared/money/paise.ts";
import { addressFieldParts, type CustomFieldEntity } from "#shared/rules/custom-fields.ts";
import { chargedRate } from "#shared/rules/tax-policy.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import { invalid } from "../refusal.ts";
import type { ItemRow, Shop } from "../store.ts";
import { unitsOf } from "./item-view.ts";
import { refuseUnlisted } from "./owners.ts";
import { batchPriceOf, itemPrices } from "./prices.ts";
import { quantityText, stockThousandths } from "./quantities.ts";
import { layerOf } from "./stock.ts";

interface LineContext {
  shop: Shop;
  settings: SettingsBundle;
  branchId: string;
  /**
   * Decides through `chargedRate` which GST rate a new line gets; a corrected line of the same
   * item keeps its issued rate.
   */
  taxPolicy: TaxPolicy;
  /** Of the customer's own price tier, or of one that was chosen. */
  tierId: string | null;
  /** Nothing is too cheap for whoever writes the line. */
  mayUndercut: boolean;
  /** Of the issued invoice that is being corrected. */
  issuedLines: readonly BillItemResponse[];
}

/** A stored line; what the document computation works out is still zero. */
export function writeLine(context: LineContext, input: BillLineInput, position: number): BillItemResponse {
  // Both the line and its item must match. If the item was swapped during a correction, the line
  // counts as new and gets today's price checks and tax.
  const issued = context.issuedLines.find(
    ({ id, itemId }) => id === input.sourceLineId && itemId === (input.itemId ?? null),
  );
  // Shared by all three ways. The line gets a fresh id even in a correction, while the batch of
  // the issued line stays unless the input names another.
  const common = {
    id: randomUUID(),
    batchId: input.batchId ?? issued?.batchId ?? null,
    description: input.description || null,
    quantity: input.quantity,
    priceTierId: input.priceTierId ?? null,
    discountAmount: input.discountAmount ?? "0.00",
    billDiscountShare: "0.00",
    pointsShare: "0.00",
    taxableValue: "0.00",
    taxAmount: "0.00",
    lineTotal: "0.00",
    position,
    customFields: labelled(context.shop, "bill_line", input.customFields),
  };
  // There is no item to measure against, so the factor is "1" and the base quantity equals the
  // quantity. The price counts as overridden because no list price exists.
  if (!input.itemId) {
    const taxCategory = input.taxCategory ?? "taxable";
    return {
      ...common,
      itemId: null,
      itemName: input.itemName ?? "",
      itemCode: null,
      hsnCode: input.hsnCode || null,
      uom: input.uom ?? "",
      unitId: null,
      unitFactor: "1",
      baseQuantity: input.quantity,
      unitPrice: input.unitPrice ?? "0",
      isPriceOverridden: true,
      gstType: input.gstType ?? "exclusive",
      taxCategory,
      gstRate: chargedRate(context.taxPolicy, { gstRate: input.gstRate ?? "0", taxCategory }),
    };
  }

  // This way doesn't need the item to exist any more. `common` is spread after `issued`, so the
  // new quantity, discount and description win, while name, tax and unit factor stay as issued.
  if (issued && keepsUnit(context, issued, input)) {
    // A price left out means the issued one. Prices are compared as numbers, so "10" against
    // "10.00" is no override, and a line that was overridden once stays so.
    const unitPrice = input.unitPrice ?? issued.unitPrice;
    return {
      ...issued,
      ...common,
      unitPrice,
      baseQuantity: quantityText(stockThousandths(input.quantity, issued.unitFactor)),
      isPriceOverridden: issued.isPriceOverridden || Number(unitPrice) !== Number(issued.unitPrice),
    };
  }

  const item = context.shop.items.find(input.itemId);
  refuseUnlisted(context.shop, context.branchId, item);
  const units = sellableUnits(context, item);
  // A pack is found by its id alone; `unitId` matters just for plain units.
  const unit = input.packId
    ? units.sellable.find((sold) => sold.packId === input.packId)
    : // Two packs may share a unit: without its pack nobody knows how much is meant.
      units.sellable.find((sold) => !sold.packId && sold.unitId === (input.unitId ?? item.unitId));
  if (!unit) throw invalid(`${item.name} is not sold in that unit`);
  const unitFactor = sizeInStock(unit);
  // The item's prices are per price unit. The floor and the MRP have to go through this before
  // they can be compared with a price per sold unit.
  const inUnit = (price: string) => convertUnitPrice(price, unitFactor, units.priceFactor);

  const listed = listedPrice(pricesOf(context, item, input), unit, units.priceFactor);
  const asked = input.unitPrice ?? listed;
  // The MRP printed on the chosen batch goes before the item's present one, so old stock is held
  // to its own label.
  const mrp = layerOf(context.shop, input)?.mrp ?? item.mrp;
  // A price on a corrected line is taken as asked: it was issued before, so neither the floor nor
  // the MRP check applies.
  const unitPrice = issued ? asked : allowedPrice(context, { ...item, mrp }, asked, inUnit);
  // The tax fields of an issued line are spread last and replace those of the item, so a rate or
  // HSN code changed since then doesn't alter a correction.
  return {
    ...common,
    itemId: item.id,
    itemName: item.displayName || item.name,
    itemCode: item.itemCode,
    description: common.description ?? item.printNote,
    hsnCode: item.hsnCode,
    uom: unit.code,
    unitId: unit.unitId,
    unitFactor,
    baseQuantity: quantityText(stockThousandths(input.quantity, unitFactor)),
    unitPrice,
    isPriceOverridden: Number(unitPrice) !== Number(listed),
    gstType: gstTypeOf(item),
    taxCategory: item.taxCategory,
    gstRate: gstSlabOf(chargedRate(context.taxPolicy, item)),
    ...(issued && taxOf(issued)),
  };
}

const sellableUnits = ({ shop, settings }: LineContext, item: ItemRow) =>
  unitsOf(shop, item, settings.inventory.allowLooseSale ?? true);

const taxOf = ({ gstType, taxCategory, gstRate, hsnCode }: BillItemResponse) => {
  return { gstType, taxCategory, gstRate, hsnCode };
};

/** An issued line is still in its unit, whatever became of the item and its packs since. */
function keepsUnit(context: LineContext, issued: BillItemResponse, { unitId, packId }: BillLineInput) {
  // The item is looked up only when a pack is named, as a unit id alone can be compared with the
  // issued line directly.
  const item = packId ? context.shop.items.get(issued.itemId) : undefined;
  const pack = item && sellableUnits(context, item).sellable.find((unit) => unit.packId === packId);
  // A pack must have the issued size as well as the unit: with a factor of 12 issued, choosing a
  // pack of 10 in the same unit sends the line through today's item. A pack that can't be found
  // doesn't stand in the way.
  return (
    (unitId ?? issued.unitId) === issued.unitId &&
    (!pack || Number(sizeInStock(pack)) === Number(issued.unitFactor))
  );
}

/**
 * Whatever isn't marked exclusive is treated as a price with the tax inside.
 */
const gstTypeOf = (item: ItemRow): GstType => (item.gstType === "exclusive" ? "exclusive" : "inclusive");

function pricesOf({ shop, branchId, tierId }: LineContext, item: ItemRow, input: BillLineInput): ItemPrices {
  const batch = layerOf(shop, input);
  // A tier chosen on the line goes before the tier of the whole document.
  return {
    batchPrice: batch && batchPriceOf(shop, item, batch),
    ...itemPrices(shop, item, { branchId, tierId: input.priceTierId ?? tierId }),
  };
}

function allowedPrice(
  { settings, mayUndercut }: LineContext,
  item: ItemRow,
  asked: string,
  inUnit: (price: string) => string,
): string {
  const floor = item.minSellingPrice ? inUnit(item.minSellingPrice) : null;
  const isHeld = settings.billing.minSellingPriceEnforcement === "block" && !mayUndercut;
  // A price below the floor is raised without an error. With a floor of 90, an asked 80 becomes
  // 90; under any enforcement other than "block", or with `mayUndercut`, it stays 80.
  const raised = floor && isHeld && Number(asked) < Number(floor);
  const price = raised ? floor : asked;
  const mrp = item.mrp ? inUnit(item.mrp) : null;
  // Runs on the price after raising, so a floor that lies above the MRP is refused as well.
  if (priceAboveMrp({ price, mrp, gstRate: item.gstRate, gstType: item.gstType })) {
    throw invalid(`${item.name} is priced above its MRP of ₹${mrp}`);
  }
  return price;
}

/** Values as a document keeps them: with the labels of today. A key without a definition is dropped. */
export function labelled(
  shop: Shop,
  entity: CustomFieldEntity,
  values: BillLineInput["customFields"],
): DocumentCustomField[] {
  if (!values) return [];
  return shop.customFields.all().flatMap((definition): DocumentCustomField[] => {
    const given = values[definition.key];
    // Empty values are dropped, but 0 and false are kept as real answers. The result follows the
    // order of the definitions, not that of the input.
    if (definition.entity !== entity || given === undefined || given === null || given === "") return [];
    const value = typeof given === "object" ? addressFieldParts(definition.options ?? [], given) : given;
    const { key, label, fieldType } = definition;
    return value === null ? [] : [{ key, label, fieldType, value }];
  });
}
