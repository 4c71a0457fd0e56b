import { type GuideRow, type GuideType, guide } from "../registry.ts";

const row = (control: string, type: GuideType, label: string, description: string) =>
  guide(`settings.branches.${control}`, type, label, description);

const sharing = (set: string, label: string) =>
  row(`sharing-${set}`, "select", label, "One list for every branch, or each branch its own. Settled once.");

export const branchesSettingsGuides: GuideRow[] = [
  row("add", "button", "Add branch", "Adds a shop or an office to the business."),
  row("edit-modal", "modal", "Branch", "Adds a branch or changes one."),
  row("name", "input", "Branch name", "As staff and customers know it."),
  row(
    "registration",
    "select",
    "GST registration",
    "The GSTIN that the branch bills under. It stays for good.",
  ),
  row("new-scheme", "select", "Scheme", "How the new registration pays GST."),
  row("new-gstin", "input", "GSTIN", "The 15 characters of the new registration."),
  row("invoice-code", "input", "Invoice code", "Tells this branch’s invoice numbers from the others’."),
  sharing("items", "Shared items"),
  sharing("customers", "Shared customers"),
  sharing("suppliers", "Shared suppliers"),
  row("sharing-price", "select", "Selling prices", "One price everywhere, or a branch may set its own."),
  row(
    "sharing-card",
    "panel",
    "What branches share",
    "Settled with the second branch; only prices can change.",
  ),
  row(
    "sharing-synced-confirm",
    "modal",
    "One price everywhere",
    "Removes the prices that branches have set.",
  ),
  row("head-office", "input", "Head office", "Sells nothing and has no counters; books central expenses."),
  row("save", "button", "Save branch", "Saves the branch."),
  row("edit", "button", "Edit branch", "Changes a branch’s name, invoice code or kind."),
  row("close", "button", "Close or reopen branch", "A closed branch keeps its records and can be reopened."),
  row(
    "edit-registration",
    "button",
    "Edit GST registration",
    "Changes what every branch under it bills with.",
  ),
  row("registration-modal", "modal", "GST registration", "The GSTIN, its scheme and when GST began."),
  row("registration-scheme", "select", "Scheme", "Regular, composition, unregistered or SEZ."),
  row("registration-gstin", "input", "GSTIN", "The 15 characters of the registration."),
  row("registration-gst-from", "input", "GST applies from", "Bills before this day carry no GST."),
  row("registration-composition-rate", "input", "Composition rate", "The percent of turnover that is paid."),
];
