import { counterpartyGuides, partyListGuides } from "./parties.ts";
import { type GuideRow, guide } from "./registry.ts";

const list = "suppliers.supplier-list";
const listGuides: GuideRow[] = [
  ...partyListGuides({ list, one: "supplier", filterButtons: "filter" }),
  guide(
    `${list}.search-input`,
    "input",
    "Search suppliers",
    "Find a supplier by name, code, phone or GSTIN.",
  ),
  guide(`${list}.row-record-payment-btn`, "button", "Record Payment", "Pays what the supplier is owed."),
  guide(`${list}.tab-all`, "button", "All", "Every supplier of the shop."),
  guide(`${list}.tab-active`, "button", "Active", "Suppliers that can be ordered from."),
  guide(`${list}.tab-payables`, "button", "With payables", "Suppliers that the shop owes money."),
  guide(`${list}.tab-inactive`, "button", "Inactive", "Archived suppliers."),
  guide(`${list}.filter-row-status`, "button", "Status filter", "Active or inactive; it wins over the tabs."),
  guide(`${list}.filter-row-category`, "button", "Category filter", "Only suppliers of one kind of goods."),
  guide(`${list}.filter-row-terms`, "button", "Payment terms filter", "Still to come."),
];

const profile = "suppliers.supplier-modal";
const profileGuides: GuideRow[] = [
  guide(`${profile}.edit-btn`, "button", "Edit supplier", "Opens the supplier's form."),
  guide(
    `${profile}.archive-btn`,
    "button",
    "Archive",
    "Hides the supplier from new orders, or brings it back.",
  ),
  guide(`${profile}.delete-btn`, "button", "Delete", "Takes the supplier off the list, after a question."),
  guide(
    `${profile}.record-payment-btn`,
    "button",
    "Record Payment",
    "Pays this supplier - against what they are owed, or ahead of a delivery as an advance. On every tab, the Ledger included.",
  ),
  guide(`${profile}.ledger-type-filter`, "select", "Show", "All movements, or only purchases or payments."),
  guide(
    `${profile}.ledger-share`,
    "button",
    "Share ledger",
    "Makes a public link to this supplier's statement for a date range. Links can expire and can be revoked.",
  ),
  guide(`${profile}.ledger-export`, "button", "Export", "Saves the ledger as it is shown."),
  guide(`${profile}.ledger-export-menu`, "menu", "Export formats", "CSV, XLSX or PDF."),
  guide(`${profile}.po-row`, "button", "Purchase order", "Opens the order."),
];

const form = "suppliers.supplier-form";
const formGuides: GuideRow[] = [
  guide(`${form}.back-btn`, "button", "Back", "Leaves the form without saving."),
  guide(
    `${form}.status-badge`,
    "button",
    "Status",
    "Makes the supplier active or inactive once it is saved.",
  ),
  guide(`${form}.delete-btn`, "button", "Delete", "Removes the supplier, after a question."),
  guide(`${form}.confirm-delete-btn`, "button", "Delete", "Removes the supplier for good."),
  guide(`${form}.discard-btn`, "button", "Cancel", "Leaves the form without saving."),
  guide(`${form}.save-btn`, "button", "Save", "Saves the supplier, or leads to the first field to correct."),
  guide(`${form}.tab-details`, "button", "Details", "Name, contact persons and address."),
  guide(`${form}.tab-banking`, "button", "Banking", "Where payments to this supplier go."),
  guide(`${form}.tab-terms`, "button", "Terms", "Credit, prices, tax deduction and further fields."),
  guide(`${form}.archive-btn`, "button", "Archive supplier", "Still to come. The status does the same."),
  guide(`${form}.name-input`, "input", "Supplier name", "The name on purchase orders and in searches."),
  guide(
    `${form}.code-input`,
    "input",
    "Supplier code",
    "Short code shown on POs and in search. Auto-generated, editable.",
  ),
  guide(`${form}.phone-input`, "input", "Phone", "A 10-digit Indian mobile number."),
  guide(`${form}.email-input`, "input", "Email", "Where purchase orders can be sent."),
  guide(`${form}.website-input`, "input", "Website", "The supplier's page."),
  guide(`${form}.company-input`, "input", "Company name", "The name under which the business is registered."),
  guide(`${form}.gstin-input`, "input", "GSTIN", "The supplier's GST number, which also gives the state."),
  guide(`${form}.tags-input`, "input", "Tags", "Words to find and group suppliers by."),
  guide(`${form}.notes-input`, "input", "Notes", "For the shop alone: they are never printed."),
  guide(
    `${form}.contact-first-name-input`,
    "input",
    "First name",
    "Whom to call. Rows without it are dropped.",
  ),
  guide(`${form}.add-contact-btn`, "button", "Add contact person", "Adds a row for another person."),
  guide(`${form}.address1-input`, "input", "Address line 1", "House and street."),
  guide(`${form}.area-input`, "input", "Area", "The locality."),
  guide(`${form}.city-input`, "input", "City", "The city or town."),
  guide(
    `${form}.state-select`,
    "select",
    "State",
    "The supplier's state - this decides CGST/SGST versus IGST on purchases.",
  ),
  guide(`${form}.bank-name-input`, "input", "Bank name", "The bank that holds the supplier's account."),
  guide(`${form}.account-number-input`, "input", "Account number", "The account that payments go to."),
  guide(`${form}.ifsc-input`, "input", "IFSC code", "The code of the bank's branch."),
  guide(`${form}.upi-input`, "input", "UPI ID", "For payments by UPI."),
  guide(`${form}.credit-days-input`, "input", "Credit days", "How long after a delivery its payment is due."),
  guide(
    `${form}.payment-mode-select`,
    "select",
    "Default payment mode",
    "How this supplier is usually paid.",
  ),
  guide(`${form}.currency-select`, "select", "Currency", "Still to come: suppliers are paid in rupees."),
  guide(`${form}.min-order-input`, "input", "Minimum order value", "The smallest order that they deliver."),
  guide(`${form}.tax-collapse`, "button", "Tax deduction & RCM", "Opens TDS, TCS and reverse charge."),
  guide(
    `${form}.add-custom-field-btn`,
    "button",
    "Add custom field",
    "Adds a label/value pair that appears on POs to this supplier.",
  ),
];

export const suppliersGuides: GuideRow[] = [
  ...listGuides,
  ...profileGuides,
  ...formGuides,
  ...counterpartyGuides("supplier"),
];
