/*
 * Checks the supplier export from a hand-built statement through to the finished table. One test
 * covers the label of a negative closing balance; the other passes its own rows and checks the
 * heading, the columns and the order of opening row, movements and totals.
 */
import { expect, test } from "vitest";
import type { SupplierStatementResponse, SupplierStatementRow } from "#shared/reports/party-statements.ts";
import { supplierLedgerStatementExport } from "./statement-export.ts";

/**
 * `more` is spread last, so a test names only the fields that matter to it and the rest stay at
 * null or zero.
 */
const row = (
  type: SupplierStatementRow["type"],
  more: Partial<SupplierStatementRow>,
): SupplierStatementRow => ({
  id: type,
  date: "2026-06-12",
  type,
  reference: null,
  purchaseReceiptId: null,
  paymentMethod: null,
  note: null,
  account: "Purchases",
  debit: "0.00",
  credit: "0.00",
  balance: "0.00",
  ...more,
});

const rate = { rate: "5", kind: "intra" as const, returns: false, untagged: false };
const receipt = row("receipt", {
  reference: "GRN-1",
  credit: "105.00",
  balance: "105.00",
  rates: [{ rate, amount: "100.00" }],
});
/**
 * Has the same type as the receipt but stands on the debit side, which is what earns it the label
 * "Goods received, corrected". It is not among the statement's own rows.
 */
const correction = row("receipt", { reference: "GRN-1", debit: "10.50", balance: "94.50" });
/**
 * The sums agree with the rows: 105.00 received less 5.00 returned leaves 100.00 owed.
 */
const statement: SupplierStatementResponse = {
  supplier: { id: "s1", name: "Annavelu Mills", phone: null, email: null },
  period: { from: null, to: "2026-06-30" },
  openingBalance: "0.00",
  rows: [receipt, row("return", { debit: "5.00", balance: "100.00" })],
  totalDebit: "5.00",
  totalCredit: "105.00",
  netMovement: "100.00",
  closingBalance: "100.00",
  closingSense: "cr",
  totalPaid: "0.00",
  totalReturned: "5.00",
  totalReceived: "105.00",
  outstanding: "100.00",
  transactionCount: 2,
};

test("a statement in the supplier's debt says so beside the sum", async () => {
  const { table } = await supplierLedgerStatementExport({ ...statement, closingBalance: "-20.00" });
  expect(table.totalLabel).toBe("Closing balance, paid in advance");
});

test("an export holds the rows in sight between the balances of the whole period", async () => {
  // The rows passed here debit 10.50, yet the totals expected below show 5.00. That proves that
  // the totals come from the statement and not from the rows in sight.
  const { table, ...heading } = await supplierLedgerStatementExport(statement, [receipt, correction], true);
  // The supplier has no phone, so the details hold the period line alone.
  expect(heading).toEqual({
    fileBase: "supplier-ledger-Annavelu Mills",
    title: "Supplier statement — Annavelu Mills",
    details: ["Balance as of 30 Jun 2026"],
    omitGenerated: true,
    isOfWholeShop: true,
  });
  expect([table.columns.map(({ header }) => header), ...table.rows, table.totals]).toEqual([
    ["Date", "Type", "Reference", "Particulars", "Rate", "Debit", "Credit", "Balance"],
    ["", "Opening balance", null, null, null, null, null, "0.00"],
    ["2026-06-12", "Goods received", "GRN-1", "Purchases", "5% CGST/SGST", "0.00", "105.00", "105.00"],
    ["2026-06-12", "Goods received, corrected", "GRN-1", "Purchases", null, "10.50", "0.00", "94.50"],
    [null, null, null, null, null, "5.00", "105.00", "100.00"],
  ]);
});
