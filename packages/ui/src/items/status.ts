import { ITEM_STATUSES } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";

const LABEL_KEYS = {
  active: "inventory.form.statusActive",
  inactive: "inventory.form.statusInactive",
  archived: "inventory.form.statusArchived",
} as const;

/** The status pill takes its colour from the value. */
export const ITEM_STATUS_OPTIONS = ITEM_STATUSES.map((value) => ({
  value,
  label: translate(LABEL_KEYS[value]),
}));
