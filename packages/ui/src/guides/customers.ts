import { counterpartyGuides, partyListGuides } from "./parties.ts";
import { type GuideRow, guide } from "./registry.ts";

const form = "customers.customer-form";

const formGuides: GuideRow[] = [
  guide(`${form}.back-btn`, "button", "Back", "Leaves the form without saving."),
  guide(`${form}.status-badge`, "button", "Status", "Shows whether the customer is active."),
  guide(`${form}.tab-details`, "button", "Details", "Contact, prices, credit and address."),
  guide(`${form}.tab-financials`, "button", "Financials", "What the customer owes, once there are bills."),
  guide(`${form}.tab-loyalty`, "button", "Loyalty", "The customer's points."),
  guide(`${form}.name-input`, "input", "Name", "The name on bills and in searches."),
  guide(
    `${form}.phone-input`,
    "input",
    "Phone",
    "A 10-digit Indian mobile number. Used to find the customer at the counter.",
  ),
  guide(`${form}.email-input`, "input", "Email", "Where invoices and statements can be sent."),
  guide(`${form}.company-input`, "input", "Company", "The business that the customer buys for."),
  guide(`${form}.gstin-input`, "input", "GSTIN", "The customer's GST number, which also gives the state."),
  guide(
    `${form}.price-tier-select`,
    "select",
    "Price tier",
    "The prices that this customer's bills start with.",
  ),
  guide(
    `${form}.credit-limit-input`,
    "input",
    "Credit limit",
    "The most this customer may owe at once. Blank means no limit.",
  ),
  guide(
    `${form}.balance-due`,
    "panel",
    "Outstanding",
    "Opening balance plus unpaid finalized bills. Calculated, not editable.",
  ),
  guide(`${form}.opening-balance-input`, "input", "Opening balance", "What was owed before the first bill."),
  guide(
    `${form}.payment-mode-select`,
    "select",
    "Default payment mode",
    "How this customer usually pays. Picking them on a bill switches the payment to this, unless the cashier has already chosen one. Leave it blank to use the shop's default.",
  ),
  guide(`${form}.tags-field`, "input", "Tags", "Words to find and group customers by."),
  guide(`${form}.notes-input`, "input", "Notes", "For the shop alone: it is never printed."),
  guide(`${form}.address1-input`, "input", "Address line 1", "House and street."),
  guide(`${form}.address2-input`, "input", "Address line 2", "Whatever the first line had no room for."),
  guide(`${form}.area-input`, "input", "Area", "The locality."),
  guide(`${form}.city-input`, "input", "City", "The city or town."),
  guide(
    `${form}.state-input`,
    "input",
    "State",
    "The state. It also decides the GST place of supply on their bills.",
  ),
  guide(`${form}.pincode-input`, "input", "Pincode", "Six digits."),
  guide(`${form}.save-btn`, "button", "Save", "Saves the customer."),
  guide(`${form}.discard-btn`, "button", "Cancel", "Leaves the form without saving."),
  guide(`${form}.delete-btn`, "button", "Delete", "Removes the customer, after a question."),
  guide(`${form}.confirm-delete-btn`, "button", "Delete", "Removes the customer for good."),
];

const list = "customers.customer-list";
const listGuides: GuideRow[] = [
  ...partyListGuides({ list, one: "customer", filterButtons: "filter-panel" }),
  guide(`${list}.search-input`, "input", "Search customers", "Find a customer by name or phone."),
  guide(
    `${list}.row-record-payment-btn`,
    "button",
    "Record Payment",
    "Takes money that the customer pays on account.",
  ),
  guide(`${list}.tab-all`, "button", "All", "Every customer of the shop."),
  guide(`${list}.tab-active`, "button", "Active", "Without the archived ones."),
  guide(`${list}.tab-with-dues`, "button", "With dues", "Those who owe something."),
  guide(`${list}.tab-vip`, "button", "VIP", "Still to come."),
  guide(`${list}.tab-inactive`, "button", "Inactive", "The archived ones."),
  guide(`${list}.filter-row-status`, "button", "Status filter", "Still to come."),
  guide(`${list}.filter-row-tier`, "button", "Tier filter", "Still to come."),
  guide(
    `${list}.filter-row-outstanding`,
    "button",
    "Outstanding filter",
    "Only customers who owe something, or only those who owe nothing.",
  ),
  guide(`${list}.filter-row-city`, "button", "City filter", "Pick one or more cities."),
  guide(
    `${list}.filter-row-tag`,
    "button",
    "Category / Tag filter",
    "Pick one or more tags. Choosing two shows customers carrying either.",
  ),
];

const profile = "customers.customer-modal";
const profileGuides: GuideRow[] = [
  guide(`${profile}.edit-btn`, "button", "Edit customer", "Opens the customer's form."),
  guide(
    `${profile}.archive-btn`,
    "button",
    "Archive",
    "Hides the customer from the pickers, or brings them back.",
  ),
  guide(`${profile}.delete-btn`, "button", "Delete", "Takes the customer off the list, after a question."),
  guide(`${profile}.tab-details`, "button", "Details", "Contact, business and what was bought so far."),
  guide(`${profile}.tab-financials`, "button", "Financials", "What is owed, how late, and the credit left."),
  guide(`${profile}.tab-loyalty`, "button", "Loyalty", "The customer as a member of the loyalty programme."),
  guide(
    `${profile}.record-payment`,
    "button",
    "Record Payment",
    "Takes money that the customer pays on account.",
  ),
  guide(
    `${profile}.tab-ledger`,
    "button",
    "Ledger",
    "Every bill, payment and return, with the balance after it.",
  ),
  guide(`${profile}.share-ledger`, "button", "Share", "Gives the customer a link to this ledger."),
  guide(`${profile}.export-ledger`, "button", "Export", "Saves the whole ledger as a file."),
  guide(`${profile}.export-ledger-menu`, "menu", "Export formats", "CSV, XLSX or PDF."),
  guide("customers.view-modal.ledger-type-filter", "select", "Show", "All rows, or only those of one kind."),
  guide(`${profile}.tab-activity`, "button", "Activity", "Who changed the customer, what and when."),
  guide(
    `${profile}.financials`,
    "panel",
    "Financials",
    "The balance, the credit left, the last payment and how late the open invoices are.",
  ),
];

/** The same control names the customer on every billing screen. */
const pickerGuides = ["billing.pos", "billing.quick-pos", "billing.invoice"].flatMap((screen) => [
  guide(
    `${screen}.customer-phone`,
    "input",
    "Phone number",
    "Finds a customer by number or name. A number that nobody has stays on the bill.",
  ),
  guide(`${screen}.customer-results`, "menu", "Matching customers", "The customers found so far."),
  guide(`${screen}.customer-clear`, "button", "Clear", "Takes the customer, name and number off the bill."),
  guide(
    `${screen}.customer-new`,
    "button",
    "New customer",
    "Makes a customer of the name and number; without a connection, on this counter first.",
  ),
  guide(`${screen}.customer-form-modal`, "modal", "New customer", "The customer's form, over the bill."),
  guide(
    `${screen}.customer-name`,
    "input",
    "Customer name",
    "The name on this bill. It never changes the customer's record.",
  ),
  guide(`${screen}.customer-open`, "button", "Open customer", "Shows or edits the customer of this bill."),
]);

export const customersGuides: GuideRow[] = [
  ...formGuides,
  ...pickerGuides,
  ...listGuides,
  ...profileGuides,
  ...counterpartyGuides("customer"),
];
