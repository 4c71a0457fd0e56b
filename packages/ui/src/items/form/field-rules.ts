import type { ConfigurableItemField } from "#shared/commerce/items.ts";
import type { FieldFormConfig } from "#shared/rules/custom-fields.ts";

/** What the shop asks for and leaves out on its item form. */
export interface ItemFieldRules {
  isShown(field: ConfigurableItemField): boolean;
  isRequired(field: ConfigurableItemField): boolean;
}

type Lists = Pick<FieldFormConfig, "requiredFields" | "coreRequiredFields" | "hiddenFields">;

/** While the configuration is not known, every field is shown and none is asked for. */
export function itemFieldRules(config: Lists | undefined): ItemFieldRules {
  const { requiredFields = [], coreRequiredFields = [], hiddenFields = [] } = config ?? {};
  return {
    isShown: (field) => !hiddenFields.includes(field),
    isRequired: (field) =>
      requiredFields.includes(field) ||
      // The limit matters only for items that count their stock, so it is never asked for in general.
      (field !== "lowStockAlertQty" && coreRequiredFields.includes(field)),
  };
}
