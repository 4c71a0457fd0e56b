import { accountsGuides } from "./accounting/accounts.ts";
import { gstSettlementGuides } from "./accounting/gst-settlement.ts";
import { ledgersGuides } from "./accounting/ledgers.ts";
import { overviewGuides } from "./accounting/overview.ts";
import { paymentsGuides } from "./accounting/payments.ts";
import { vouchersGuides } from "./accounting/vouchers.ts";
import { type GuideRow, guidesOf } from "./registry.ts";

export const accountingGuides: GuideRow[] = [
  ...overviewGuides,
  ...accountsGuides,
  ...ledgersGuides,
  ...vouchersGuides,
  ...gstSettlementGuides,
  ...paymentsGuides,
  ...guidesOf({ id: "accounting.ap", screen: "payables" }, [
    ["pay-modal-method", "select", "Payment method", "One chip per method, each with its own amount - their sum is the payment. Cash pays out of Cash; everything else out of Bank. Paying by two methods records two payments."],
    ["pay-modal-paid-from", "select", "Paid from", "The account that the money leaves."],
    ["pay-modal-allocation-toggle", "panel", "Allocation", "Which deliveries the payment settles."],
    ["pay-modal-allocate-row", "input", "Allocate to a delivery", "How much of this payment settles this delivery. It cannot be more than the delivery still owes."],
    ["pay-modal-date", "input", "Payment date", "The day the money was paid."],
    ["pay-modal-add-memo", "button", "Add a memo", "Few payments need one."],
    ["pay-modal-memo", "input", "Memo", "Stands with the payment in the books."],
    ["pay-modal-submit", "button", "Record Payment", "Pays the supplier."],
    ["pay-modal-cancel", "button", "Cancel", "Leaves without recording anything."],
  ]),
];
