/*
 * Finds what is wrong in the item form and returns one message for each faulty field, under the
 * field's name. Small rules judge a single text, and validateItemForm applies them according to
 * the shop's field settings, the person's rights and the values of other fields. Limits of the
 * shared schemas and the check that units still convert are worked out separately and merged in at
 * the end. Nothing is stored between calls, so the same values and situation give the same errors.
 */
import { z } from "zod";
import { itemCodeText } from "#shared/commerce/item-codes.ts";
import { UpdateItemSchema } from "#shared/commerce/items.ts";
import {
  factorToStockBasis,
  ItemUnitSchema,
  isCountableUnit,
  resolveUnitBasis,
  type UnitResponse,
} from "#shared/commerce/units.ts";
import { isAboveMrp } from "#shared/money/paise.ts";
import { MoneyString, QtyString } from "#shared/money/text-forms.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { faultsOf } from "#ui/kit/record/changes.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import type { ItemFormValues, PackValues } from "./values.ts";

/** What is wrong, by the name of its field ("mrp", "tierPrices.<id>", "itemUnits.0.unitId"), in screen order. */
export type ItemFormErrors = Readonly<Record<string, string>>;

interface NamedPlace {
  id: string;
  name: string;
}

export interface ItemFormSituation {
  isNew: boolean;
  seesCost: boolean;
  /** False where the items of the shop get their codes by themselves. */
  typesItemCode: boolean;
  fields: FieldRules;
  /** Those with a price field of their own. */
  tiers: readonly (NamedPlace & { isDefault?: boolean })[];
  branches: readonly NamedPlace[];
  units: readonly UnitResponse[];
}

/**
 * Gives the message of a fault, or undefined when the text passes.
 */
type Rule = (text: string | null | undefined) => string | undefined;

const isBlank = (text: string | null | undefined) => !text?.trim();
export const isMoneyText = (text: string) => MoneyString.safeParse(text.trim()).success;
const isQtyText = (text: string) => QtyString.safeParse(text.trim()).success;

/**
 * A required amount left blank gets the message about amounts, not "Required"; an optional one
 * passes when blank.
 */
const moneyRule =
  (required: boolean): Rule =>
  (text) =>
    (isBlank(text) ? !required : isMoneyText(text ?? ""))
      ? undefined
      : translate("inventory.form.moneyInvalid");

const textRule =
  (required: boolean): Rule =>
  (text) =>
    required && isBlank(text) ? translate("common.required") : undefined;

/**
 * Unlike money, a required quantity left blank says "Required"; the message about amounts is kept
 * for text that is no quantity.
 */
const quantityRule =
  (required: boolean): Rule =>
  (text) =>
    isBlank(text)
      ? textRule(required)(text)
      : isQtyText(text ?? "")
        ? undefined
        : translate("inventory.form.moneyInvalid");

/** What a bag holds is said whole, or not at all. */
const contentRule: Rule = (text) =>
  isQtyText(text ?? "") && Number(text) > 0 ? undefined : translate("inventory.form.packNeedsQty");

export function mrpAboveNote(mrp: string, gstType: string): string {
  const key = gstType === "exclusive" ? "common.mrp.aboveWithGst" : "common.mrp.above";
  return translate(key, { mrp: mrp.trim() });
}

const LimitedTexts = UpdateItemSchema.pick({
  name: true,
  displayName: true,
  itemCode: true,
  aliasCode: true,
  barcode: true,
  printNote: true,
  hsnCode: true,
  model: true,
  rackLocation: true,
  internalNotes: true,
});

const LimitedPack = z.object({
  containsQty: ItemUnitSchema.shape.containsQty,
  priceOverride: ItemUnitSchema.shape.priceOverride,
  barcode: ItemUnitSchema.shape.barcode,
});

/**
 * Drops the empty texts before a schema sees them, so that a blank optional field is not refused
 * for its form. Only "" is dropped: a text of spaces stays in.
 */
const filledOf = (values: object) =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value !== ""));

/** After a change of the item's unit, a price "per dozen" or a box of 12 pieces may mean nothing any more. */
function unitErrors(values: ItemFormValues, { units }: ItemFormSituation): Record<string, string> {
  const basis = resolveUnitBasis(units, values.unitId, values.contentQty, values.contentUnitId);
  // An id that is not among the units is not called lost, so a blank choice or a list that is
  // still empty raises no error.
  const isLost = (id: string) => {
    const unit = units.find((candidate) => candidate.id === id);
    return unit !== undefined && factorToStockBasis(unit, basis) === null;
  };
  const error = translate("inventory.form.unitMismatch", { unit: unitShortLabel(basis.primary?.code) });
  // A pack without a quantity is passed over here; missingInPack asks for that quantity.
  const packs = values.itemUnits.flatMap(({ containsQty, containsUnitId }, index) =>
    containsQty && isLost(containsUnitId) ? [[`itemUnits.${index}.containsUnitId`, error]] : [],
  );
  return Object.fromEntries([...(isLost(values.priceUnitId) ? [["sellingPrice", error]] : []), ...packs]);
}

/** Every field of the form, on whatever tab it stands; what the shop hides is not checked. */
export function validateItemForm(values: ItemFormValues, situation: ItemFormSituation): ItemFormErrors {
  const { isNew, seesCost, typesItemCode, fields, tiers, branches } = situation;
  const errors: Record<string, string> = {};
  // Keeps the first fault only, so the order of the rules decides: a price that is no amount is
  // told so before it is compared with the MRP.
  const check = (name: string, text: string | undefined, ...rules: readonly Rule[]) => {
    const [error] = rules.flatMap((rule) => rule(text) ?? []);
    if (error) errors[name] = error;
  };
  // Takes GST into account through the rate and type: at 18% exclusive, a price of 100 breaks an
  // MRP of 110.
  const belowMrp: Rule = (price) =>
    isAboveMrp(price, values.mrp, values.gstRate, values.gstType)
      ? mrpAboveNote(values.mrp, values.gstType)
      : undefined;

  check("name", values.name, textRule(true));
  for (const field of [
    "displayName",
    "categoryId",
    "brandId",
    "model",
    "rackLocation",
    "internalNotes",
  ] as const) {
    // The field settings know this field as "brand", while the form and its errors use "brandId".
    const key = field === "brandId" ? "brand" : field;
    if (fields.isShown(key)) check(field, values[field], textRule(fields.isRequired(key)));
  }
  if (typesItemCode && fields.isShown("itemCode")) {
    check("itemCode", values.itemCode, textRule(fields.isRequired("itemCode")));
  }
  for (const field of ["aliasCode", "barcode", "hsnCode"] as const) {
    if (fields.isShown(field)) check(field, values[field], textRule(fields.isRequired(field)));
  }

  check("sellingPrice", values.sellingPrice, moneyRule(true), belowMrp);
  for (const field of ["mrp", "minSellingPrice", "purchasePrice"] as const) {
    // A cost that the person cannot see must not block the save, since they could neither find nor
    // correct it.
    if (!fields.isShown(field) || (field === "purchasePrice" && !seesCost)) continue;
    check(field, values[field], moneyRule(fields.isRequired(field)));
  }
  // Goes by the tiers and not by the keys of tierPrices, so a price left over from a tier that is
  // gone raises no error without a field to show it.
  for (const { id } of tiers) check(`tierPrices.${id}`, values.tierPrices[id], moneyRule(false), belowMrp);
  for (const { id } of branches)
    check(`branchPrices.${id}`, values.branchPrices[id], moneyRule(false), belowMrp);

  // With tracking off, a faulty stock text typed earlier does not hold up the save.
  if (values.trackInventory) {
    if (isNew) check("openingStock", values.openingStock, quantityRule(false));
    if (fields.isShown("lowStockAlertQty")) {
      check("lowStockAlertQty", values.lowStockAlertQty, quantityRule(fields.isRequired("lowStockAlertQty")));
    }
  }
  const isCountable = isCountableUnit(situation.units.find(({ id }) => id === values.unitId));
  if (isCountable && values.contentUnitId) check("contentQty", values.contentQty, contentRule);
  // Starts with the item's own barcode, so a pack clashes with the item as well as with the packs
  // before it. Of two packs that share a code, the later one gets the error.
  const codes = new Set([itemCodeText(values.barcode)]);
  for (const [index, pack] of values.itemUnits.entries()) {
    const code = itemCodeText(pack.barcode);
    // Later entries win for the same part: a missing value overrides the schema's message, and a
    // shared barcode overrides both.
    const wrong = {
      ...faultsOf(LimitedPack, filledOf(pack)),
      ...missingInPack(pack),
      // The till could not tell them apart.
      ...(code && codes.has(code) && { barcode: translate("inventory.form.packSharesBarcode") }),
    };
    // Added only after the comparison; otherwise each pack with a barcode would clash with itself.
    codes.add(code);
    for (const [part, error] of Object.entries(wrong)) errors[`itemUnits.${index}.${part}`] = error;
  }
  // The order settles which message a field keeps: the checks above override the unit errors, and
  // those override the schema's limits. A selling price that is above the MRP and whose unit no
  // longer converts shows the MRP message first.
  return {
    ...faultsOf(LimitedTexts, filledOf(values)),
    ...unitErrors(values, situation),
    ...errors,
  };
}

/** A row that was only added is left out of the save; one in which something stands has to be whole. */
function missingInPack(pack: PackValues): Record<string, string> {
  const { id, unitId, containsQty, containsUnitId, priceOverride, barcode } = pack;
  // containsUnitId is left out on purpose, as it may be filled in a row nobody has touched. The id
  // is included, so a pack that has one is still checked after its other fields were cleared.
  if ([id, unitId, containsQty, priceOverride, barcode].every(isBlank)) return {};
  return {
    ...(!unitId && { unitId: translate("inventory.form.packNeedsUnit") }),
    ...(isBlank(containsQty) && { containsQty: translate("inventory.form.packNeedsQty") }),
    ...(!containsUnitId && { containsUnitId: translate("inventory.form.packNeedsHolds") }),
  };
}
