import { type GuideRow, type GuideType, guide } from "./registry.ts";

const rowsOf =
  (prefix: string, screen?: string) =>
  (name: string, type: GuideType, label: string, description: string): GuideRow =>
    guide(`${prefix}.${name}`, type, label, description, screen ? { screen } : {});

const customers = rowsOf("ledger.parties", "customer-ledger");
const customer = rowsOf("ledger.customer-ledger");
const suppliers = rowsOf("ledger.supplier-parties", "supplier-ledger");
const supplier = rowsOf("ledger.supplier-ledger");
const share = rowsOf("sharing.ledger-share");
const receipt = { screen: "record-payment" };

const RATES =
  "In the Columns menu: prints each voucher's GST rate under its Particulars, and a mixed-rate voucher's rates one per line. Kept on this device; Reset turns it back on.";
const PERIOD = "Limit the ledger to a period. The opening balance carries everything before it.";

const statementGuides: GuideRow[] = [
  customers("search", "input", "Search customers", "Narrow the list by name or phone."),
  customers(
    "sort",
    "select",
    "Sort customers",
    "Order the rail by balance (largest debt first), by name, or by most recent activity.",
  ),
  customers("row", "button", "Customer", "Opens the customer's ledger."),
  customers("load-more", "button", "Load more", "Adds the next customers below the last one."),
  customer("date-range", "button", "Date range", PERIOD),
  customer(
    "type-filter",
    "select",
    "Show: All / Invoices / Payments / Returns",
    "Narrows the ledger to one kind of row. Each row keeps its running balance from the whole account, and the footer totals add up the rows shown.",
  ),
  customer("record-payment", "button", "Record Payment", "Takes money that the customer pays on account."),
  customer("share", "button", "Share", "Gives the customer a link to this statement."),
  customer("more", "menu", "More actions", "Saves the ledger as a file, or prints it."),
  customer(
    "columns-btn",
    "button",
    "Choose columns",
    "Show, hide or reorder the Reference, Description and Account columns. Date and the amounts always show.",
  ),
  customer("columns-panel", "menu", "Column editor", "Shows, hides and reorders the columns."),
  customer("columns-reset", "button", "Reset columns", "Brings back the usual columns."),
  customer("show-rates", "button", "Show rates", RATES),
  guide("ledger.row.open-document", "button", "Reference", "Opens the invoice or return of this row.", {
    screen: "customer-ledger",
  }),

  suppliers("search", "input", "Search suppliers", "Narrow the supplier rail by name, phone or code."),
  suppliers(
    "sort",
    "select",
    "Sort suppliers",
    "Order the rail by name, by most recently added, or by supplier code.",
  ),
  suppliers("row", "button", "Supplier", "Opens the supplier's ledger."),
  suppliers("load-more", "button", "Load more", "Adds the next suppliers below the last one."),
  supplier("date-range", "button", "Date range", PERIOD),
  supplier(
    "type-filter",
    "select",
    "Show: All / Purchases / Payments / Returns",
    "Narrows the ledger to one kind of row. Each row keeps its running balance from the whole account.",
  ),
  supplier("record-payment", "button", "Record Payment", "Pays the supplier what is owed."),
  supplier("share", "button", "Share", "Gives the supplier a link to this statement."),
  supplier("more", "menu", "More actions", "Saves the ledger as a file, or prints it."),
  supplier(
    "columns-btn",
    "button",
    "Choose columns",
    "Show, hide or reorder the Reference, Type and Account columns. Date and the amounts always show.",
  ),
  supplier("columns-panel", "menu", "Column editor", "Shows, hides and reorders the columns."),
  supplier("columns-reset", "button", "Reset columns", "Brings back the usual columns."),
  supplier("show-rates", "button", "Show rates", RATES),
  supplier("open-document", "button", "Reference", "Opens the delivery or debit note of this row."),

  share("window", "modal", "Share ledger", "Sends a read-only statement to a customer or supplier."),
  share("from", "input", "From", "The first day of the statement."),
  share("to", "input", "To", "The last day of the statement."),
  share(
    "expiry",
    "select",
    "Link expires",
    "How long this link stays live. Starts at the shop default from Settings → Sharing, which can also hide this control.",
  ),
  share(
    "generate",
    "button",
    "Create or update link",
    "Makes the public statement link for this range. A new range or expiry replaces the current link, and the old one stops working.",
  ),
  share(
    "revoke",
    "button",
    "Remove link",
    'Deletes the live statement link. Anyone holding it sees a "not available" page.',
  ),
  share(
    "auto-send-toggle",
    "input",
    "Send automatically",
    "Sends the statement from the shop's own messaging account with the approved message. While it is on, the message box is hidden.",
  ),
];

export const ledgersGuides: GuideRow[] = [
  ...statementGuides,
  guide(
    "ledger.receipt.method",
    "select",
    "Payment method",
    "The invoice modal's tender - one chip per method, each with its own amount, their sum being what was received. Two methods record two receipts.",
    receipt,
  ),
  guide(
    "ledger.receipt.date",
    "input",
    "Payment date",
    "The day the money was received. The journal entry is posted on this date.",
    receipt,
  ),
  guide(
    "ledger.receipt.add-details",
    "button",
    "Add a reference or note",
    "Few payments need them.",
    receipt,
  ),
  guide("ledger.receipt.reference", "input", "Reference", "A UPI or cheque number.", receipt),
  guide("ledger.receipt.note", "input", "Note", "Stays with the receipt.", receipt),
  guide(
    "ledger.receipt.allocate-row",
    "input",
    "Allocate to invoice",
    "How much of this payment settles this invoice. Oldest invoices are filled first; change any row to allocate differently.",
    receipt,
  ),
  guide(
    "ledger.receipt.submit",
    "button",
    "Record Payment",
    "Takes the money and settles the invoices.",
    receipt,
  ),
  guide("ledger.receipt.cancel", "button", "Cancel", "Leaves without recording anything.", receipt),
  guide(
    "ledger.receipt.received-into",
    "select",
    "Received into",
    "The account that each payment method's money goes to.",
  ),
];
