/*
 * Covers the helpers that filter a statement and put its rows into words. The cases lean on the
 * edges: sums after filtering, notes that would repeat a reference, rows without a document, and
 * rates with and without a percentage.
 */
import { expect, test } from "vitest";
import { statementRow } from "#shared/reports/party-statements.fixture.ts";
import { filterStatementByType, ledgerRowNote, ratePartsText, statementRowTarget } from "./statement.ts";

test("a filtered statement sums its own rows and keeps the balances of the whole", () => {
  const statement = {
    openingBalance: "100.00",
    totalDebit: "1200.00",
    totalCredit: "500.00",
    rows: [
      statementRow("invoice", { debit: "1200.00" }),
      statementRow("payment", { credit: "500.00", balance: "800.00" }),
      statementRow("edit"),
      statementRow("refund"),
    ],
  };
  const shown = (filter: "invoices" | "payments" | "returns") =>
    filterStatementByType(statement, filter).rows.map(({ type }) => type);
  // The kept payment still shows 800.00, which is 100.00 + 1200.00 - 500.00 over all rows,
  // although the invoice is gone. Only the two totals are summed anew.
  expect(filterStatementByType(statement, "payments")).toEqual({
    ...statement,
    rows: [statement.rows[1]],
    totalDebit: "0.00",
    totalCredit: "500.00",
  });
  // An edit belongs with the invoices and a refund with the returns.
  expect([shown("invoices"), shown("returns")]).toEqual([["invoice", "edit"], ["refund"]]);
});

test("a row says what its reference does not, and opens its document", () => {
  // A payment reference equal to the row's own is left out, and so is a note of mere spaces. The
  // return ignores its payment reference "I-7", and an invoice gives no note at all.
  expect([
    ledgerRowNote(statementRow("payment", { reference: "R-1", paymentReference: "R-1", note: "  " })),
    ledgerRowNote(statementRow("payment", { reference: "R-1", paymentReference: "UTR 42", note: "late" })),
    ledgerRowNote(statementRow("return", { paymentReference: "I-7", note: "broken" })),
    ledgerRowNote(statementRow("invoice", { note: "hidden" })),
  ]).toEqual(["", "UTR 42 · late", "broken", ""]);
  // A refund opens by its own id, an edit by its `billId`. The payment has a `billId` too, yet
  // opens nothing.
  expect([
    statementRowTarget(statementRow("edit", { billId: "b1" })),
    statementRowTarget(statementRow("invoice")),
    statementRowTarget(statementRow("refund", { id: "r1" })),
    statementRowTarget(statementRow("payment", { billId: "b1" })),
  ]).toEqual([{ kind: "bill", id: "b1" }, null, { kind: "return", id: "r1" }, null]);
  const rate = { rate: "5", kind: "intra" as const, returns: true, untagged: false };
  const nil = { rate: null, kind: "nil" as const, returns: false, untagged: false };
  expect(
    ratePartsText([
      { rate, amount: "1.00" },
      { rate: nil, amount: "1.00" },
    ]),
  ).toBe("Returns 5% CGST/SGST, Nil rated");
});
