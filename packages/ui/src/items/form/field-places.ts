import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import type { ItemFormSituation } from "./validate.ts";

export const ITEM_FORM_TABS = ["details", "inventory", "advanced"] as const;
export type ItemFormTab = (typeof ITEM_FORM_TABS)[number];

/** The tab on which a field stands. */
export const tabOfField = (name: string): ItemFormTab =>
  name === "printNote"
    ? "advanced"
    : /^(openingStock|lowStockAlertQty|itemUnits)\b/.test(name)
      ? "inventory"
      : "details";

const LABEL_KEYS: Readonly<Record<string, TextKey>> = {
  name: "inventory.form.name",
  displayName: "inventory.form.displayName",
  categoryId: "inventory.form.category",
  brandId: "inventory.form.brand",
  model: "inventory.form.model",
  rackLocation: "inventory.form.rackLocation",
  internalNotes: "inventory.form.internalNotes",
  itemCode: "inventory.form.itemCode",
  aliasCode: "inventory.form.aliasCode",
  barcode: "inventory.form.barcode",
  hsnCode: "inventory.form.hsnCode",
  printNote: "inventory.form.printNote",
  sellingPrice: "inventory.form.sellingPrice",
  mrp: "inventory.form.mrp",
  minSellingPrice: "inventory.form.minSellingPrice",
  purchasePrice: "inventory.form.purchasePrice",
  openingStock: "inventory.form.openingStock",
  lowStockAlertQty: "inventory.form.lowStock",
};

/** The fields by the labels that the cashier knows; the parts of one pack together are one field. */
export function labelledFields(names: readonly string[], situation: ItemFormSituation) {
  const byLabel = new Map<string, string>();
  for (const name of names) {
    const label = fieldLabel(name, situation);
    if (!byLabel.has(label)) byLabel.set(label, name);
  }
  return [...byLabel].map(([label, name]) => ({ label, name }));
}

function fieldLabel(name: string, { tiers, branches }: ItemFormSituation): string {
  const [field = "", part = ""] = name.split(".");
  if (field === "itemUnits") {
    return fillPlaceholders(translate("inventory.form.packNumber"), { number: Number(part) + 1 });
  }
  const place = [...tiers, ...branches].find(({ id }) => id === part);
  const key = LABEL_KEYS[field];
  return place?.name ?? (key ? translate(key) : name);
}

export function focusField(form: HTMLFormElement | null, name: string): void {
  const field = form?.elements.namedItem(name);
  if (field instanceof HTMLElement) field.focus();
}
