/*
 * Fills a shop's chart of accounts from a fixed table and notes which account each posting role
 * goes to. The table's rows come first, and then an account is added for each money account the
 * shop already holds, under the cash or the bank group. Money accounts must therefore be in the
 * shop before this runs, because the `cash` and `bank` rules come from them and from no row of the
 * table.
 */
import type { AccountType } from "#shared/accounting/accounts.ts";
import { type PostingRole, taxHeadOfRole } from "#shared/accounting/posting-rules.ts";
import type { Shop } from "../store.ts";
import type { seededId } from "./ids.ts";

/**
 * `parent` is the code of another row, not an id, so a code has to be unique within the chart.
 */
type Row = [code: string, name: string, type: AccountType, parent: string | null, role?: PostingRole];

/** The standard chart: rows without a parent are the groups at the top. The role is what posts there by itself. */
const CHART: Row[] = [
  ["1000", "Current Assets", "asset", null],
  ["1100", "Cash-in-Hand", "asset", "1000"],
  ["1200", "Bank Accounts", "asset", "1000"],
  ["1250", "Card & UPI Settlement", "asset", "1000"],
  ["1300", "Sundry Debtors", "asset", "1000", "accounts_receivable"],
  ["1400", "Stock-in-Hand", "asset", "1000", "inventory"],
  ["1450", "Goods in Transit", "asset", "1000", "goods_in_transit"],
  ["1460", "Branch Clearing", "asset", "1000", "branch_clearing"],
  ["1500", "Input GST", "asset", "1000"],
  ["1510", "Input CGST", "asset", "1500", "input_cgst"],
  ["1520", "Input SGST", "asset", "1500", "input_sgst"],
  ["1530", "Input UTGST", "asset", "1500", "input_utgst"],
  ["1540", "Input IGST", "asset", "1500", "input_igst"],
  ["1600", "Fixed Assets", "asset", null],
  ["2000", "Current Liabilities", "liability", null],
  ["2100", "Sundry Creditors", "liability", "2000", "accounts_payable"],
  ["2200", "Output GST", "liability", "2000"],
  ["2210", "Output CGST", "liability", "2200", "output_cgst"],
  ["2220", "Output SGST", "liability", "2200", "output_sgst"],
  ["2230", "Output UTGST", "liability", "2200", "output_utgst"],
  ["2240", "Output IGST", "liability", "2200", "output_igst"],
  ["2300", "Commission Payable", "liability", "2000", "commission_payable"],
  ["2400", "Loyalty Points Owed", "liability", "2000", "loyalty_liability"],
  ["3000", "Capital", "equity", null],
  ["3100", "Opening Balances", "equity", "3000", "opening_balance_equity"],
  ["4000", "Sales Accounts", "income", null],
  ["4100", "Sales", "income", "4000", "sales_revenue"],
  ["4500", "Other Income", "income", null],
  ["5000", "Cost of Goods Sold", "cogs", null],
  ["5100", "Cost of Goods Sold", "cogs", "5000", "cogs"],
  ["5200", "Stock Lost in Transit", "cogs", "5000", "stock_loss"],
  ["5500", "Direct Expenses", "direct_expense", null],
  ["7000", "Indirect Expenses", "indirect_expense", null],
  ["6100", "Shop Expenses", "indirect_expense", "7000"],
  ["6200", "Sales Commission", "indirect_expense", "7000", "commission_expense"],
  ["6300", "Loyalty Points", "indirect_expense", "7000", "loyalty_expense"],
  ["6400", "Discount Allowed", "indirect_expense", "7000", "discount_allowed"],
  ["6500", "Rounding Off", "indirect_expense", "7000", "rounding_off"],
  ["7060", "Bank Charges", "indirect_expense", "7000"],
  ["6700", "Interest on GST", "indirect_expense", "7000", "gst_interest"],
  ["6800", "GST Late Fee", "indirect_expense", "7000", "gst_late_fee"],
  ["2500", "Loans", "liability", null],
  ["2150", "Expenses Payable", "liability", "2000"],
];

/**
 * `makeId` gets a row's position in `CHART`, so a row put in the middle changes the number handed
 * over for every row after it.
 */
export function seedAccounts(shop: Shop, createdAt: string, makeId: typeof seededId): void {
  // All ids are made before the first account is stored, so a row can find its parent wherever
  // that stands in the table.
  const ids = new Map(CHART.map(([code], index) => [code, makeId("account", index)]));
  // The codes that some row names as its parent. 1500 is in here because of 1510 to 1540, and so
  // becomes a group although it has a parent itself.
  const parents = new Set(CHART.map(([, , , parent]) => parent));
  const blank = {
    description: null,
    taxHead: null,
    gstRate: null,
    isSystem: true,
    isActive: true,
    createdAt,
  };
  // 1100 and 1200 have no rows below them in the table, so they are named as groups outright; the
  // money accounts are hung there afterwards.
  for (const [code, name, type, parent, role] of CHART) {
    const id = ids.get(code) ?? "";
    const parentId = ids.get(parent ?? "") ?? null;
    // A group at the top holds accounts, though it may have none yet.
    const isGroup = parent === null || parents.has(code) || ["1100", "1200", "1250"].includes(code);
    // Replaces the null from `blank`, as it is spread in later. Rows without a role keep null.
    const taxHead = role ? taxHeadOfRole(role) : null;
    shop.accounts.put({ ...blank, id, code, name, type, parentId, isGroup, taxHead });
    // Each role stands in one row of the table, so no rule set here replaces another one from it.
    if (role) shop.postingRules.set(role, id);
  }
  // A money account is an account of the chart too, under the same id.
  for (const { id, code, name, kind } of shop.moneyAccounts.all()) {
    // Whatever isn't cash goes under 1200, including kinds other than `bank`.
    const parentId = ids.get(kind === "cash" ? "1100" : "1200") ?? null;
    shop.accounts.put({ ...blank, id, code, name, type: "asset", parentId, isGroup: false });
    // The kind serves as the role here. An account of another kind is put in the chart but gets no
    // rule.
    if (kind === "cash" || kind === "bank") shop.postingRules.set(kind, id);
  }
}
