/*
 * Describes the controls of the customer and supplier ledgers, the window that shares a statement,
 * and the form that records a payment. Texts that hold for both ledgers are constants, while the
 * rest is written out for each, since columns and sort orders differ. guidesOf is called either
 * with a plain id or with an object that adds a screen name. The statement rows are collected
 * first and then joined with the payment rows in the single export.
 */
import { type GuideRow, guide, guidesOf } from "./registry.ts";

/**
 * Shared by the "show-rates" rows of both ledgers, so an edit changes the two together. A voucher
 * with items at 5% and 18% prints two lines, one per rate.
 */
const RATES = "In the Columns menu: prints each voucher's GST rate under its Particulars, and a mixed-rate voucher's rates one per line. Kept on this device; Reset turns it back on.";
/**
 * Used by both "date-range" rows. With 1,000 billed and 400 paid before the first day of the
 * period, the ledger opens at 600 rather than zero.
 */
const PERIOD = "Limit the ledger to a period. The opening balance carries everything before it.";

/**
 * The object form is used where the id does not contain the screen's name: "ledger.parties"
 * belongs to "customer-ledger" and "ledger.supplier-parties" to "supplier-ledger". The single
 * "ledger.row.open-document" row passes its screen as a last argument for the same reason. The
 * filter texts describe balances that ignore the filter: after an invoice of 1,000, a payment of
 * 400 and an invoice of 500, showing payments alone leaves one row with a balance of 600, and the
 * customer footer adds up to 400.
 */
const statementGuides: GuideRow[] = [
  ...guidesOf({ id: "ledger.parties", screen: "customer-ledger" }, [
    ["search", "input", "Search customers", "Narrow the list by name or phone."],
    ["sort", "select", "Sort customers", "Order the rail by balance (largest debt first), by name, or by most recent activity."],
    ["row", "button", "Customer", "Opens the customer's ledger."],
    ["load-more", "button", "Load more", "Adds the next customers below the last one."],
  ]),
  ...guidesOf("ledger.customer-ledger", [
    ["date-range", "button", "Date range", PERIOD],
    ["type-filter", "select", "Show: All / Invoices / Payments / Returns", "Narrows the ledger to one kind of row. Each row keeps its running balance from the whole account, and the footer totals add up the rows shown."],
    ["record-payment", "button", "Record Payment", "Takes money that the customer pays on account."],
    ["share", "button", "Share", "Gives the customer a link to this statement."],
    ["more", "menu", "More actions", "Saves the ledger as a file, or prints it."],
    ["columns-btn", "button", "Choose columns", "Show, hide or reorder the Reference, Description and Account columns. Date and the amounts always show."],
    ["columns-panel", "menu", "Column editor", "Shows, hides and reorders the columns."],
    ["columns-reset", "button", "Reset columns", "Brings back the usual columns."],
    ["show-rates", "button", "Show rates", RATES],
  ]),
  guide("ledger.row.open-document", "button", "Reference", "Opens the invoice or return of this row.", {
    screen: "customer-ledger",
  }),
  ...guidesOf({ id: "ledger.supplier-parties", screen: "supplier-ledger" }, [
    ["search", "input", "Search suppliers", "Narrow the supplier rail by name, phone or code."],
    ["sort", "select", "Sort suppliers", "Order the rail by name, by most recently added, or by supplier code."],
    ["row", "button", "Supplier", "Opens the supplier's ledger."],
    ["load-more", "button", "Load more", "Adds the next suppliers below the last one."],
  ]),
  ...guidesOf("ledger.supplier-ledger", [
    ["date-range", "button", "Date range", PERIOD],
    ["type-filter", "select", "Show: All / Purchases / Payments / Returns", "Narrows the ledger to one kind of row. Each row keeps its running balance from the whole account."],
    ["record-payment", "button", "Record Payment", "Pays the supplier what is owed."],
    ["share", "button", "Share", "Gives the supplier a link to this statement."],
    ["more", "menu", "More actions", "Saves the ledger as a file, or prints it."],
    ["columns-btn", "button", "Choose columns", "Show, hide or reorder the Reference, Type and Account columns. Date and the amounts always show."],
    ["columns-panel", "menu", "Column editor", "Shows, hides and reorders the columns."],
    ["columns-reset", "button", "Reset columns", "Brings back the usual columns."],
    ["show-rates", "button", "Show rates", RATES],
    ["open-document", "button", "Reference", "Opens the delivery or debit note of this row."],
  ]),
  ...guidesOf("sharing.ledger-share", [
    ["window", "modal", "Share ledger", "Sends a read-only statement to a customer or supplier."],
    ["from", "input", "From", "The first day of the statement."],
    ["to", "input", "To", "The last day of the statement."],
    ["expiry", "select", "Link expires", "How long this link stays live. Starts at the shop default from Settings → Sharing, which can also hide this control."],
    ["generate", "button", "Create or update link", "Makes the public statement link for this range. A new range or expiry replaces the current link, and the old one stops working."],
    ["revoke", "button", "Remove link", 'Deletes the live statement link. Anyone holding it sees a "not available" page.'],
    ["auto-send-toggle", "input", "Send automatically", "Sends the statement from the shop's own messaging account with the approved message. While it is on, the message box is hidden."],
  ]),
];

/**
 * These texts describe how one payment is split in two ways. By method, 300 in cash and 700 by UPI
 * make 1,000 received and two receipts. By invoice, the oldest is filled first: that 1,000 against
 * invoices of 600 and 800 puts 600 on the older and 400 on the newer, until a row is changed.
 * statementGuides is not exported, so its rows leave the module through this array.
 */
export const ledgersGuides: GuideRow[] = [
  ...statementGuides,
  ...guidesOf({ id: "ledger.receipt", screen: "record-payment" }, [
    ["method", "select", "Payment method", "The invoice modal's tender - one chip per method, each with its own amount, their sum being what was received. Two methods record two receipts."],
    ["date", "input", "Payment date", "The day the money was received. The journal entry is posted on this date."],
    ["add-details", "button", "Add a reference or note", "Few payments need them."],
    ["reference", "input", "Reference", "A UPI or cheque number."],
    ["note", "input", "Note", "Stays with the receipt."],
    ["allocate-row", "input", "Allocate to invoice", "How much of this payment settles this invoice. Oldest invoices are filled first; change any row to allocate differently."],
    ["submit", "button", "Record Payment", "Takes the money and settles the invoices."],
    ["cancel", "button", "Cancel", "Leaves without recording anything."],
  ]),
  guide("ledger.receipt.received-into", "select", "Received into", "The account that each payment method's money goes to."),
];
