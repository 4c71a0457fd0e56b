/*
 * Turns a grid row into the contents of a create or an update request, and a stored supplier back
 * into cell texts. Text and flag fields go by key lists that all three conversions share, so a key
 * added there takes part in each of them. Creating fills in all fields, while updating sends just
 * the keys named as changed.
 */
import {
  SUPPLIER_ACCOUNT_TYPES,
  SUPPLIER_CATEGORIES,
  SUPPLIER_PAYMENT_MODES,
  SUPPLIER_TDS_SECTIONS,
  SUPPLIER_TEXT_FIELDS,
  type SupplierResponse,
} from "#shared/commerce/suppliers.ts";
import type { api } from "#ui/api/endpoints.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { type BulkGridRow, type CellValues, cellOrNull, cellText, splitTagNames } from "../rows.ts";

type NewSupplier = Parameters<typeof api.suppliers.create>[0];
type SupplierChanges = Parameters<typeof api.suppliers.update>[1];

const TEXT_KEYS = [...SUPPLIER_TEXT_FIELDS, "minimumOrderValue", "tdsRate"] as const;
const FLAG_KEYS = ["tcsApplicable", "reverseChargeApplicable", "purchasePriceIncludesGst"] as const;
/**
 * Used for reading back only: choicesOf has to name the same keys, or a choice would go one way
 * and not the other.
 */
const CHOICE_KEYS = ["category", "accountType", "defaultPaymentMode", "tdsSection"] as const;

const isYes = (row: BulkGridRow, key: string) => cellText(row, key) === "true";
/**
 * Gives the list's own value, which narrows the type. A text that is not in the list becomes null.
 */
const chosen = <Value extends string>(values: readonly Value[], row: BulkGridRow, key: string) =>
  values.find((value) => value === cellText(row, key)) ?? null;

const choicesOf = (row: BulkGridRow) => ({
  category: chosen(SUPPLIER_CATEGORIES, row, "category"),
  accountType: chosen(SUPPLIER_ACCOUNT_TYPES, row, "accountType"),
  defaultPaymentMode: chosen(SUPPLIER_PAYMENT_MODES, row, "defaultPaymentMode"),
  tdsSection: chosen(SUPPLIER_TDS_SECTIONS, row, "tdsSection"),
});

const creditDaysOf = (row: BulkGridRow) => {
  // Null is kept apart since Number(null) is 0: an empty cell would turn into zero credit days.
  const days = cellOrNull(row, "creditDays");
  return days === null ? null : Number(days);
};

export function supplierCreatePayload(row: BulkGridRow): NewSupplier {
  const supplier: NewSupplier = {
    name: cellText(row, "name"),
    phone: cellText(row, "phone"),
    code: cellOrNull(row, "code"),
    tags: splitTagNames(cellText(row, "tags")),
    creditDays: creditDaysOf(row),
    ...choicesOf(row),
  };
  for (const key of TEXT_KEYS) supplier[key] = cellOrNull(row, key);
  // Three answers are possible here: an empty cell goes as null, "true" as true and other text as
  // false.
  for (const key of FLAG_KEYS) supplier[key] = cellText(row, key) === "" ? null : isYes(row, key);
  return supplier;
}

/**
 * The tidied minimumOrderValue has to come after the spread, which holds the raw one under the
 * same key. A flag that is false or null becomes an empty cell, but 0 credit days stay "0".
 */
export const supplierRowValues = (supplier: SupplierResponse): CellValues => ({
  ...Object.fromEntries([...TEXT_KEYS, ...CHOICE_KEYS].map((key) => [key, supplier[key] ?? ""])),
  ...Object.fromEntries(FLAG_KEYS.map((key) => [key, supplier[key] ? "true" : ""])),
  name: supplier.name,
  code: supplier.code,
  phone: supplier.phone,
  tags: supplier.tags.join(", "),
  creditDays: supplier.creditDays === null ? "" : String(supplier.creditDays),
  minimumOrderValue: tidyAmountText(supplier.minimumOrderValue),
});

export function supplierUpdatePayload(row: BulkGridRow, changed: readonly string[]): SupplierChanges {
  const is = (key: string) => changed.includes(key);
  const changes: SupplierChanges = Object.fromEntries(
    Object.entries(choicesOf(row)).filter(([key]) => is(key)),
  );
  for (const key of TEXT_KEYS) if (is(key)) changes[key] = cellOrNull(row, key);
  // Unlike in a new supplier, an emptied flag means false: unticking a box that held "true" has to
  // switch it off.
  for (const key of FLAG_KEYS) if (is(key)) changes[key] = isYes(row, key);
  if (is("name")) changes.name = cellText(row, "name");
  if (is("phone")) changes.phone = cellText(row, "phone");
  if (is("tags")) changes.tags = splitTagNames(cellText(row, "tags"));
  if (is("creditDays")) changes.creditDays = creditDaysOf(row);
  return changes;
}
