import { guidesOf } from "../registry.ts";

export const overviewGuides = guidesOf({ id: "accounting.hub", screen: "hub" }, [
  ["ap-block", "button", "You owe", "What the shop owes suppliers, by when it is due. Opens the payables."],
  ["ar-block", "button", "You are owed", "What customers owe, by how late it is. Opens the receivables."],
  ["entry-row", "button", "Journal entry", "One of the latest entries in the books. Opens it."],
  ["gst-block", "panel", "GST payable", "Output GST collected less input GST, with the GSTR-3B due date. When input GST is the larger, it reads as a GST credit carried forward."],
  ["health-banner", "panel", "Books status", "The status beside the period: whether the ledger balances, how many entries the period holds, and whether any finalized bill is missing its journal entry. All read from the ledger, not asserted."],
  ["kpi-cash", "panel", "Cash and bank", "What the cash and bank accounts hold now."],
  ["kpi-expenses", "panel", "Expenses", "What the period cost, beside the one before it."],
  ["kpi-profit", "panel", "Net profit", "Revenue less expenses, and its share of the revenue."],
  ["kpi-revenue", "panel", "Revenue", "What the period earned, beside the one before it."],
  ["period-picker", "select", "Period", "Which period the figures cover, in the strip under the title. Opens on this month; you can ask for today, this week, this year or any date range. Cash, bank and GST are balances as of now and do not change with it."],
  ["qa-coa", "button", "Chart of accounts", "Opens the accounts of the books."],
  ["qa-journal", "button", "New journal entry", "Opens a new journal voucher."],
  ["qa-ledgers", "button", "Ledgers", "Opens the ledgers."],
  ["qa-pay", "button", "Pay supplier", "Opens the payables, where suppliers are paid."],
  ["qa-receipt", "button", "Record receipt", "Opens the receivables, where customers' money is recorded."],
  ["qa-reports", "button", "Reports", "Opens the reports."],
  ["view-all-entries", "button", "View all", "Opens the whole list of journal entries."],
  ["gst-settle", "button", "Settle GST", "Opens the settlement of the month's GST."],
]);
