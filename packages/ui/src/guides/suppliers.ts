/*
 * Builds the help texts for the supplier screens as one flat array of rows, put together once when
 * the module loads. Each row written here is a tuple of element id, kind of element, title and
 * explanation, and guidesOf takes such rows together with the name of the screen they belong to.
 * Rows that suppliers share with other parties come from the helpers in parties.ts, so a change
 * there reaches this array too. The texts describe behaviour that lives in the screens, so the two
 * have to be changed together.
 */
import { counterpartyGuides, partyListGuides } from "./parties.ts";
import { type GuideRow, guidesOf } from "./registry.ts";

/**
 * Goes to both partyListGuides and guidesOf below, so that the shared rows and the supplier's own
 * rows are filed under the same screen.
 */
const list = "suppliers.supplier-list";
/**
 * The shared list rows come first, worded through "supplier", and the rows that only this list
 * needs follow. An id added here should not repeat one that partyListGuides already supplies for
 * the same screen.
 */
const listGuides: GuideRow[] = [
  ...partyListGuides({ list, one: "supplier", filterButtons: "filter" }),
  ...guidesOf(list, [
    ["search-input", "input", "Search suppliers", "Find a supplier by name, code, phone or GSTIN."],
    ["row-record-payment-btn", "button", "Record Payment", "Pays what the supplier is owed."],
    ["tab-all", "button", "All", "Every supplier of the shop."],
    ["tab-active", "button", "Active", "Suppliers that can be ordered from."],
    ["tab-payables", "button", "With payables", "Suppliers that the shop owes money."],
    ["tab-inactive", "button", "Inactive", "Archived suppliers."],
    ["filter-row-status", "button", "Status filter", "Active or inactive; it wins over the tabs."],
    ["filter-row-category", "button", "Category filter", "Only suppliers of one kind of goods."],
    ["filter-row-terms", "button", "Payment terms filter", "Still to come."],
  ]),
];

/**
 * Ids such as "archive-btn" and "delete-btn" occur both here and in the form, with different
 * texts. The id alone therefore does not identify a row; it takes the screen name as well.
 */
const profile = "suppliers.supplier-modal";
const profileGuides = guidesOf(profile, [
  ["edit-btn", "button", "Edit supplier", "Opens the supplier's form."],
  ["archive-btn", "button", "Archive", "Hides the supplier from new orders, or brings it back."],
  ["delete-btn", "button", "Delete", "Takes the supplier off the list, after a question."],
  ["record-payment-btn", "button", "Record Payment", "Pays this supplier - against what they are owed, or ahead of a delivery as an advance. On every tab, the Ledger included."],
  ["ledger-type-filter", "select", "Show", "All movements, or only purchases or payments."],
  ["ledger-share", "button", "Share ledger", "Makes a public link to this supplier's statement for a date range. Links can expire and can be revoked."],
  ["ledger-export", "button", "Export", "Saves the ledger as it is shown."],
  ["ledger-export-menu", "menu", "Export formats", "CSV, XLSX or PDF."],
  ["po-row", "button", "Purchase order", "Opens the order."],
]);

/**
 * Kept apart from the profile's name because the form explains its own buttons: "delete-btn" here
 * has "confirm-delete-btn" beside it for the second step, while the profile covers the question in
 * one row.
 */
const form = "suppliers.supplier-form";
/**
 * Several texts state rules that a user relies on: a contact row without a first name is dropped,
 * and a status change counts only once the supplier is saved. The GSTIN can give the state because
 * its first two digits are the state code, 27 for Maharashtra for example. The state in turn
 * matters for tax: a purchase within one state carries CGST and SGST, one across states IGST.
 */
const formGuides = guidesOf(form, [
  ["back-btn", "button", "Back", "Leaves the form without saving."],
  ["status-badge", "button", "Status", "Makes the supplier active or inactive once it is saved."],
  ["delete-btn", "button", "Delete", "Removes the supplier, after a question."],
  ["confirm-delete-btn", "button", "Delete", "Removes the supplier for good."],
  ["discard-btn", "button", "Cancel", "Leaves the form without saving."],
  ["save-btn", "button", "Save", "Saves the supplier, or leads to the first field to correct."],
  ["tab-details", "button", "Details", "Name, contact persons and address."],
  ["tab-banking", "button", "Banking", "Where payments to this supplier go."],
  ["tab-terms", "button", "Terms", "Credit, prices, tax deduction and further fields."],
  ["archive-btn", "button", "Archive supplier", "Still to come. The status does the same."],
  ["name-input", "input", "Supplier name", "The name on purchase orders and in searches."],
  ["code-input", "input", "Supplier code", "Short code shown on POs and in search. Auto-generated, editable."],
  ["phone-input", "input", "Phone", "A 10-digit Indian mobile number."],
  ["email-input", "input", "Email", "Where purchase orders can be sent."],
  ["website-input", "input", "Website", "The supplier's page."],
  ["company-input", "input", "Company name", "The name under which the business is registered."],
  ["gstin-input", "input", "GSTIN", "The supplier's GST number, which also gives the state."],
  ["tags-input", "input", "Tags", "Words to find and group suppliers by."],
  ["notes-input", "input", "Notes", "For the shop alone: they are never printed."],
  ["contact-first-name-input", "input", "First name", "Whom to call. Rows without it are dropped."],
  ["add-contact-btn", "button", "Add contact person", "Adds a row for another person."],
  ["address1-input", "input", "Address line 1", "House and street."],
  ["area-input", "input", "Area", "The locality."],
  ["city-input", "input", "City", "The city or town."],
  ["state-select", "select", "State", "The supplier's state - this decides CGST/SGST versus IGST on purchases."],
  ["bank-name-input", "input", "Bank name", "The bank that holds the supplier's account."],
  ["account-number-input", "input", "Account number", "The account that payments go to."],
  ["ifsc-input", "input", "IFSC code", "The code of the bank's branch."],
  ["upi-input", "input", "UPI ID", "For payments by UPI."],
  ["credit-days-input", "input", "Credit days", "How long after a delivery its payment is due."],
  ["payment-mode-select", "select", "Default payment mode", "How this supplier is usually paid."],
  ["currency-select", "select", "Currency", "Still to come: suppliers are paid in rupees."],
  ["min-order-input", "input", "Minimum order value", "The smallest order that they deliver."],
  ["tax-collapse", "button", "Tax deduction & RCM", "Opens TDS, TCS and reverse charge."],
  ["add-custom-field-btn", "button", "Add custom field", "Adds a label/value pair that appears on POs to this supplier."],
]);

/**
 * Spreading copies the rows into a new array, in the order list, profile, form, counterparty. The
 * argument "supplier" chooses the supplier's side of the counterparty rows.
 */
export const suppliersGuides: GuideRow[] = [...listGuides, ...profileGuides, ...formGuides, ...counterpartyGuides("supplier")];
