/*
 * Supplies the help text for the controls of the branches settings: adding or editing a branch,
 * choosing what branches share, and changing a GST registration. Rows hold a control name, a type,
 * a label and a sentence, and guidesOf takes them together under settings.branches. The shared
 * lists come from a small helper, since they differ only in name and label.
 */
import { type Control, guidesOf } from "../registry.ts";

/**
 * Puts the set behind "sharing-", so sharing("items", "Shared items") yields the control
 * sharing-items. Selling prices are written out by hand because this sentence says "Settled once",
 * while prices can change later. Passing price, card or synced-confirm would repeat a control name
 * used below.
 */
const sharing = (set: string, label: string): Control => [`sharing-${set}`, "select", label, "One list for every branch, or each branch its own. Settled once."];

/**
 * Scheme and GSTIN each appear twice as labels; only the prefixes new- and registration- tell
 * those rows apart.
 */
export const branchesSettingsGuides = guidesOf("settings.branches", [
  ["add", "button", "Add branch", "Adds a shop or an office to the business."],
  ["edit-modal", "modal", "Branch", "Adds a branch or changes one."],
  ["name", "input", "Branch name", "As staff and customers know it."],
  ["registration", "select", "GST registration", "The GSTIN that the branch bills under. It stays for good."],
  ["new-scheme", "select", "Scheme", "How the new registration pays GST."],
  ["new-gstin", "input", "GSTIN", "The 15 characters of the new registration."],
  ["invoice-code", "input", "Invoice code", "Tells this branch’s invoice numbers from the others’."],
  sharing("items", "Shared items"),
  sharing("customers", "Shared customers"),
  sharing("suppliers", "Shared suppliers"),
  ["sharing-price", "select", "Selling prices", "One price everywhere, or a branch may set its own."],
  ["sharing-card", "panel", "What branches share", "Settled with the second branch; only prices can change."],
  ["sharing-synced-confirm", "modal", "One price everywhere", "Removes the prices that branches have set."],
  ["head-office", "input", "Head office", "Sells nothing and has no counters; books central expenses."],
  ["save", "button", "Save branch", "Saves the branch."],
  ["edit", "button", "Edit branch", "Changes a branch’s name, invoice code or kind."],
  ["close", "button", "Close or reopen branch", "A closed branch keeps its records and can be reopened."],
  ["edit-registration", "button", "Edit GST registration", "Changes what every branch under it bills with."],
  ["registration-modal", "modal", "GST registration", "The GSTIN, its scheme and when GST began."],
  ["registration-scheme", "select", "Scheme", "Regular, composition, unregistered or SEZ."],
  ["registration-gstin", "input", "GSTIN", "The 15 characters of the registration."],
  ["registration-gst-from", "input", "GST applies from", "Bills before this day carry no GST."],
  ["registration-composition-rate", "input", "Composition rate", "The percent of turnover that is paid."],
]);
