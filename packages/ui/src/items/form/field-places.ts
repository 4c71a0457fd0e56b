/*
 * Translates between the technical names of the form's fields and what the user sees: the tab a
 * field stands on, its label, and the input to focus. Names may have parts joined by dots, such as
 * a list, then an index or id.
 */
import { findText, translate } from "#ui/i18n/translate.ts";
import type { ItemFormSituation } from "./validate.ts";

/**
 * The tab bar draws its tabs in this order.
 */
export const ITEM_FORM_TABS = ["details", "inventory", "advanced"] as const;
export type ItemFormTab = (typeof ITEM_FORM_TABS)[number];

/** The tab on which a field stands. */
export const tabOfField = (name: string): ItemFormTab =>
  name === "printNote"
    ? "advanced"
    : /^(unitId|openingStock|lowStockAlertQty|itemUnits|lotPrices|contentQty)\b/.test(name)
      ? "inventory"
      : "details";

/** Fields whose label has another name than they have. */
const LABELS: Partial<Record<string, string>> = {
  categoryId: "category",
  brandId: "brand",
  lowStockAlertQty: "lowStock",
  contentQty: "unitsAndStock",
};

export const labelOf = (field: string) => findText(`inventory.form.${LABELS[field] ?? field}`);

/** The fields by the labels that the cashier knows; the parts of one pack together are one field. */
export function labelledFields(names: readonly string[], situation: ItemFormSituation) {
  const byLabel = new Map<string, string>();
  for (const name of names) {
    const label = fieldLabel(name, situation);
    // The first name under a label wins, so a pack with two named parts gives one entry that leads
    // to the first.
    if (!byLabel.has(label)) byLabel.set(label, name);
  }
  return [...byLabel].map(([label, name]) => ({ label, name }));
}

function fieldLabel(name: string, { tiers, branches }: ItemFormSituation): string {
  const [field = "", part = ""] = name.split(".");
  // Packs count from 0 in names and from 1 on screen: "itemUnits.1" becomes pack number 2.
  if (field === "itemUnits" && part) {
    return translate("inventory.form.packNumber", { number: Number(part) + 1 });
  }
  const place = [...tiers, ...branches].find(({ id }) => id === part);
  return place?.name ?? labelOf(field) ?? translate(`inventory.form.tab.${tabOfField(name)}`);
}

export function focusField(form: HTMLFormElement | null, name: string): void {
  // The lookup may give null or a list of inputs that share the name; neither is focused.
  const field = form?.elements.namedItem(name);
  if (field instanceof HTMLElement) field.focus();
}
