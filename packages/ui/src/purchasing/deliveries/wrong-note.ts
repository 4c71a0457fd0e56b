import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { RECEIVE_COLUMN_LABELS } from "./columns.ts";
import type { NumberField } from "./lines.ts";

const AMOUNTS: Readonly<Partial<Record<NumberField, string>>> = {
  unitCost: translate("purchasing.receive.colUnitCost"),
  listUnitCost: RECEIVE_COLUMN_LABELS.listCost,
  mrp: RECEIVE_COLUMN_LABELS.mrp,
  sellingPrice: RECEIVE_COLUMN_LABELS.sellingPrice,
};

/** Why a number of a line cannot be posted. */
export function wrongNote(field: NumberField): string {
  const amount = AMOUNTS[field];
  if (amount) return fillPlaceholders(translate("purchasing.receive.wrongNumber.amount"), { field: amount });
  return translate(`purchasing.receive.wrongNumber.${field === "quantity" ? field : "discountPercent"}`);
}
