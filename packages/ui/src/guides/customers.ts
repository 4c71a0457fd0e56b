/*
 * Gathers the help rows that concern customers: the form, the list, the profile window and the
 * customer field on three billing screens. Four local arrays are built first, from literal tuples
 * and from helpers shared with other parties, and the last statement joins them with the
 * counterparty rows into one export. Since module constants are set from top to bottom, each
 * screen id and each partial array has to stand above the line that uses it. The catalog sees just
 * the joined array.
 */
import { counterpartyGuides, partyListGuides } from "./parties.ts";
import { type GuideRow, guide, guidesOf } from "./registry.ts";

/**
 * Id of the full form. The profile window below also has "delete-btn", "tab-details",
 * "tab-financials" and "tab-loyalty", so the two ids must stay different for those rows to be told
 * apart.
 */
const form = "customers.customer-form";

/**
 * Two pairs of rows look alike but differ in effect. "back-btn" and "discard-btn" both leave
 * without saving, while "delete-btn" asks and "confirm-delete-btn" removes. The text of
 * "balance-due" fixes what the figure holds: an opening balance of 500 and unpaid finalized bills
 * of 1,200 show as 1,700. A blank credit limit means no limit, which is not the same as zero.
 */
const formGuides = guidesOf(form, [
  ["back-btn", "button", "Back", "Leaves the form without saving."],
  ["status-badge", "button", "Status", "Shows whether the customer is active."],
  ["tab-details", "button", "Details", "Contact, prices, credit and address."],
  ["tab-financials", "button", "Financials", "What the customer owes, once there are bills."],
  ["tab-loyalty", "button", "Loyalty", "The customer's points."],
  ["name-input", "input", "Name", "The name on bills and in searches."],
  ["phone-input", "input", "Phone", "A 10-digit Indian mobile number. Used to find the customer at the counter."],
  ["email-input", "input", "Email", "Where invoices and statements can be sent."],
  ["company-input", "input", "Company", "The business that the customer buys for."],
  ["gstin-input", "input", "GSTIN", "The customer's GST number, which also gives the state."],
  ["price-tier-select", "select", "Price tier", "The prices that this customer's bills start with."],
  ["credit-limit-input", "input", "Credit limit", "The most this customer may owe at once. Blank means no limit."],
  ["balance-due", "panel", "Outstanding", "Opening balance plus unpaid finalized bills. Calculated, not editable."],
  ["opening-balance-input", "input", "Opening balance", "What was owed before the first bill."],
  ["payment-mode-select", "select", "Default payment mode", "How this customer usually pays. Picking them on a bill switches the payment to this, unless the cashier has already chosen one. Leave it blank to use the shop's default."],
  ["tags-field", "input", "Tags", "Words to find and group customers by."],
  ["notes-input", "input", "Notes", "For the shop alone: it is never printed."],
  ["address1-input", "input", "Address line 1", "House and street."],
  ["address2-input", "input", "Address line 2", "Whatever the first line had no room for."],
  ["area-input", "input", "Area", "The locality."],
  ["city-input", "input", "City", "The city or town."],
  ["state-input", "input", "State", "The state. It also decides the GST place of supply on their bills."],
  ["pincode-input", "input", "Pincode", "Six digits."],
  ["save-btn", "button", "Save", "Saves the customer."],
  ["discard-btn", "button", "Cancel", "Leaves the form without saving."],
  ["delete-btn", "button", "Delete", "Removes the customer, after a question."],
  ["confirm-delete-btn", "button", "Delete", "Removes the customer for good."],
]);

/**
 * Used twice below, once for the shared list rows and once for the customer list's own rows.
 * Keeping it in one constant makes both sets belong to the same screen.
 */
const list = "customers.customer-list";
/**
 * Rows common to party lists come from partyListGuides, which is told the screen, the singular
 * word "customer" and the name "filter-panel" for the filter buttons. The second spread adds what
 * is particular to customers, under the same id, so a key added here must not repeat one that the
 * helper already makes. The tag filter widens rather than narrows: with tags A and B chosen, a
 * customer who carries just A is still listed.
 */
const listGuides: GuideRow[] = [
  ...partyListGuides({ list, one: "customer", filterButtons: "filter-panel" }),
  ...guidesOf(list, [
    ["search-input", "input", "Search customers", "Find a customer by name or phone."],
    ["row-record-payment-btn", "button", "Record Payment", "Takes money that the customer pays on account."],
    ["tab-all", "button", "All", "Every customer of the shop."],
    ["tab-active", "button", "Active", "Without the archived ones."],
    ["tab-with-dues", "button", "With dues", "Those who owe something."],
    ["tab-vip", "button", "VIP", "Still to come."],
    ["tab-inactive", "button", "Inactive", "The archived ones."],
    ["filter-row-status", "button", "Status filter", "Still to come."],
    ["filter-row-tier", "button", "Tier filter", "Still to come."],
    ["filter-row-outstanding", "button", "Outstanding filter", "Only customers who owe something, or only those who owe nothing."],
    ["filter-row-city", "button", "City filter", "Pick one or more cities."],
    ["filter-row-tag", "button", "Category / Tag filter", "Pick one or more tags. Choosing two shows customers carrying either."],
  ]),
];

/**
 * Id of the window that shows one customer, separate from the form that edits the record.
 */
const profile = "customers.customer-modal";
/**
 * The last entry is made with guide, which takes a complete id and returns a single row, so it
 * stands in the array without a spread; guidesOf returns several rows and needs one. Its id begins
 * with "customers.view-modal", not with the constant above, so changing that constant leaves this
 * row as it is. "archive-btn" works both ways, hiding a customer or bringing them back, while
 * "delete-btn" takes the customer off the list.
 */
const profileGuides: GuideRow[] = [
  ...guidesOf(profile, [
    ["edit-btn", "button", "Edit customer", "Opens the customer's form."],
    ["archive-btn", "button", "Archive", "Hides the customer from the pickers, or brings them back."],
    ["delete-btn", "button", "Delete", "Takes the customer off the list, after a question."],
    ["tab-details", "button", "Details", "Contact, business and what was bought so far."],
    ["tab-financials", "button", "Financials", "What is owed, how late, and the credit left."],
    ["tab-loyalty", "button", "Loyalty", "The customer as a member of the loyalty programme."],
    ["record-payment", "button", "Record Payment", "Takes money that the customer pays on account."],
    ["tab-ledger", "button", "Ledger", "Every bill, payment and return, with the balance after it."],
    ["share-ledger", "button", "Share", "Gives the customer a link to this ledger."],
    ["export-ledger", "button", "Export", "Saves the whole ledger as a file."],
    ["export-ledger-menu", "menu", "Export formats", "CSV, XLSX or PDF."],
    ["tab-activity", "button", "Activity", "Who changed the customer, what and when."],
    ["financials", "panel", "Financials", "The balance, the credit left, the last payment and how late the open invoices are."],
  ]),
  guide("customers.view-modal.ledger-type-filter", "select", "Show", "All rows, or only those of one kind."),
];

/** The same control names the customer on every billing screen. */
const pickerGuides = ["billing.pos", "billing.quick-pos", "billing.invoice"].flatMap((screen) =>
  guidesOf(screen, [
    ["customer-phone", "input", "Phone number", "Finds a customer by number or name. A number that nobody has stays on the bill."],
    ["customer-results", "menu", "Matching customers", "The customers found so far."],
    ["customer-clear", "button", "Clear", "Takes the customer, name and number off the bill."],
    ["customer-new", "button", "New customer", "Makes a customer of the name and number; without a connection, on this counter first."],
    ["customer-form-modal", "modal", "New customer", "The customer's form, over the bill."],
    ["customer-name", "input", "Customer name", "The name on this bill. It never changes the customer's record."],
    ["customer-open", "button", "Open customer", "Shows or edits the customer of this bill."],
  ]),
);

/**
 * The flatMap above makes seven rows for each of three screens, so pickerGuides adds 21 entries
 * here; "customer-phone" alone occurs under "billing.pos", "billing.quick-pos" and
 * "billing.invoice". A fourth screen id would add seven more, and one edited text changes on all
 * of them. Those rows reach the registry through this export, so the same keys must not be added
 * again under those screens elsewhere.
 */
export const customersGuides: GuideRow[] = [...formGuides, ...pickerGuides, ...listGuides, ...profileGuides, ...counterpartyGuides("customer")];
