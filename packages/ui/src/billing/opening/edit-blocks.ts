import type { BillEditBlock } from "#shared/commerce/bill-edits.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";

/** Why an issued bill cannot be corrected. */
export const BILL_EDIT_BLOCK_TEXTS: Readonly<Record<BillEditBlock, TextKey>> = {
  disabled: "billing.edit.blocked.disabled",
  "not-issued": "billing.edit.blocked.notIssued",
  voided: "billing.edit.blocked.voided",
  "has-return": "billing.edit.blocked.hasReturn",
  "outside-window": "billing.edit.blocked.outsideWindow",
  paid: "billing.edit.blocked.paid",
};

/** The setting that keeps it from being corrected. */
export const SETTINGS_OF_BLOCKS: Readonly<Partial<Record<BillEditBlock, TextKey>>> = {
  disabled: "settings.billing.allowInvoiceEditing",
  "outside-window": "settings.billing.editWindow",
  paid: "settings.billing.allowEditPaid",
};
