import { accountsGuides } from "./accounting/accounts.ts";
import { gstSettlementGuides } from "./accounting/gst-settlement.ts";
import { ledgersGuides } from "./accounting/ledgers.ts";
import { overviewGuides } from "./accounting/overview.ts";
import { paymentsGuides } from "./accounting/payments.ts";
import { vouchersGuides } from "./accounting/vouchers.ts";
import { type GuideRow, guide } from "./registry.ts";

const payables = { screen: "payables" };

export const accountingGuides: GuideRow[] = [
  ...overviewGuides,
  ...accountsGuides,
  ...ledgersGuides,
  ...vouchersGuides,
  ...gstSettlementGuides,
  ...paymentsGuides,
  guide(
    "accounting.ap.pay-modal-method",
    "select",
    "Payment method",
    "One chip per method, each with its own amount - their sum is the payment. Cash pays out of Cash; everything else out of Bank. Paying by two methods records two payments.",
    payables,
  ),
  guide(
    "accounting.ap.pay-modal-paid-from",
    "select",
    "Paid from",
    "The account that the money leaves.",
    payables,
  ),
  guide(
    "accounting.ap.pay-modal-allocation-toggle",
    "panel",
    "Allocation",
    "Which deliveries the payment settles.",
    payables,
  ),
  guide(
    "accounting.ap.pay-modal-allocate-row",
    "input",
    "Allocate to a delivery",
    "How much of this payment settles this delivery. It cannot be more than the delivery still owes.",
    payables,
  ),
  guide("accounting.ap.pay-modal-date", "input", "Payment date", "The day the money was paid.", payables),
  guide("accounting.ap.pay-modal-add-memo", "button", "Add a memo", "Few payments need one.", payables),
  guide("accounting.ap.pay-modal-memo", "input", "Memo", "Stands with the payment in the books.", payables),
  guide("accounting.ap.pay-modal-submit", "button", "Record Payment", "Pays the supplier.", payables),
  guide("accounting.ap.pay-modal-cancel", "button", "Cancel", "Leaves without recording anything.", payables),
];
