import { accountingSettings } from "./settings/accounting.ts";
import { billFieldsSettings } from "./settings/bill-fields.ts";
import { billingSettings } from "./settings/billing.ts";
import { branchesSettings } from "./settings/branches.ts";
import { companySettings } from "./settings/company.ts";
import { customerFieldsSettings } from "./settings/customer-fields.ts";
import { deniedSettings } from "./settings/denied.ts";
import { devicesSettings } from "./settings/devices.ts";
import { displaySettings } from "./settings/display.ts";
import { expenseFieldsSettings } from "./settings/expense-fields.ts";
import { fieldsSettings } from "./settings/fields.ts";
import { formFieldsSettings } from "./settings/form-fields.ts";
import { inventorySettings } from "./settings/inventory.ts";
import { itemFieldsSettings } from "./settings/item-fields.ts";
import { loyaltySettings } from "./settings/loyalty.ts";
import { modulesSettings } from "./settings/modules.ts";
import { navSettings } from "./settings/nav.ts";
import { notificationsSettings } from "./settings/notifications.ts";
import { numberingSettings } from "./settings/numbering.ts";
import { priceTiersSettings } from "./settings/price-tiers.ts";
import { printerSettings } from "./settings/printer.ts";
import { purchaseOrderFieldsSettings } from "./settings/purchase-order-fields.ts";
import { purchaseReceiptFieldsSettings } from "./settings/purchase-receipt-fields.ts";
import { salespersonFieldsSettings } from "./settings/salesperson-fields.ts";
import { shareSettings } from "./settings/share.ts";
import { sharingSettings } from "./settings/sharing.ts";
import { shortcutsSettings } from "./settings/shortcuts.ts";
import { supplierFieldsSettings } from "./settings/supplier-fields.ts";
import { unsavedSettings } from "./settings/unsaved.ts";
import { usersSettings } from "./settings/users.ts";

/** Every settings panel, the settings navigation and search, form-field configuration. The settings search finds a group's members in their order here. */
export const settings = {
  searchPlaceholder: "Search settings",
  searchNothing: "No setting matches that.",
  inertNote: "These settings are coming soon.",
  noPermission: "You do not have permission to view this settings area.",
  searchResults: "Settings",
  saved: "Saved",
  thisCounterOnly: "For this counter only",
  numberAtLeast: "Enter {min} or more",
  numberMissing: "Enter a number",
  numberWhole: "Enter a whole number",
  numberFromTo: "Enter a number from {min} to {max}",

  accounting: accountingSettings,
  billFields: billFieldsSettings,
  billing: billingSettings,
  branches: branchesSettings,
  company: companySettings,
  customerFields: customerFieldsSettings,
  denied: deniedSettings,
  devices: devicesSettings,
  display: displaySettings,
  expenseFields: expenseFieldsSettings,
  fields: fieldsSettings,
  formFields: formFieldsSettings,
  inventory: inventorySettings,
  itemFields: itemFieldsSettings,
  loyalty: loyaltySettings,
  modules: modulesSettings,
  nav: navSettings,
  notifications: notificationsSettings,
  numbering: numberingSettings,
  priceTiers: priceTiersSettings,
  printer: printerSettings,
  purchase_orderFields: purchaseOrderFieldsSettings,
  purchase_receiptFields: purchaseReceiptFieldsSettings,
  salespersonFields: salespersonFieldsSettings,
  share: shareSettings,
  sharing: sharingSettings,
  shortcuts: shortcutsSettings,
  supplierFields: supplierFieldsSettings,
  unsaved: unsavedSettings,
  users: usersSettings,
};
