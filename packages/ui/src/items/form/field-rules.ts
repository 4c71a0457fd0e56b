import type { FieldFormConfig } from "#shared/rules/custom-fields.ts";
import { fieldRules } from "#ui/data/field-rules.ts";

/** What the shop asks for and leaves out on its item form. */
export function itemFieldRules(config: FieldFormConfig | undefined) {
  // The limit matters only for items that count their stock: only the shop itself can ask for it.
  const coreRequiredFields = config?.coreRequiredFields.filter((field) => field !== "lowStockAlertQty") ?? [];
  return fieldRules(config && { ...config, coreRequiredFields });
}
