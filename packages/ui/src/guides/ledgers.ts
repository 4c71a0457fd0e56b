import { type GuideRow, guide } from "./registry.ts";

const receipt = { screen: "record-payment" };

export const ledgersGuides: GuideRow[] = [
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
