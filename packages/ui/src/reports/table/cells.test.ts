/*
 * Checks how report cells, codes and column keys become text, and which totals are picked as
 * headlines.
 */
import { expect, test } from "vitest";
import type { ReportColumn } from "#shared/reports/tables.ts";
import { formatReportCell } from "../frame/cell-text.ts";
import { headlineTotals, reportCodeLabel, reportColumnLabel } from "./cells.ts";

// Empty text and a missing amount give null, while a zero count still shows as "0".
test.each([
  ["money", "1234.5", "₹1,234.50"],
  ["date", "2026-09-05", "05 Sep 2026"],
  ["percent", 18.5, "18.5%"],
  ["qty", "2.500", "2.5"],
  ["int", 0, "0"],
  ["text", "", null],
  ["money", null, null],
] as const)("a cell of %s with %j shows %j", (type, value, shown) => {
  expect(formatReportCell(type, value)).toBe(shown);
});

test("codes and columns are named; what has no name shows itself", () => {
  // The state is null, so the union territory has to be read from the GSTIN. Plain objects inherit
  // a `constructor`, so a careless lookup would find that instead of no name.
  expect([
    reportCodeLabel("accounting.rateLedger", "18|inter|r"),
    reportCodeLabel("accounting.rateLedger", "|nil"),
    reportCodeLabel("reports.status", "paid"),
    reportCodeLabel("reports.status", "lost"),
    reportColumnLabel("sgst", { gstin: "04ABCDE1234F1Z5", state: null }),
    reportColumnLabel("constructor"),
  ]).toEqual(["Returns 18% IGST", "Nil rated", "Paid", "lost", "UTGST", "constructor"]);
});

test("up to four totals are headlines, amounts first", () => {
  const column = (key: string, type: ReportColumn["type"]) => ({ key, type, sortable: true });
  // Column b has no total and is left out; the others are ordered by type, not by their place in
  // the table.
  const columns = [column("qty", "qty"), column("bills", "int"), column("a", "money"), column("b", "money")];
  const totals = { qty: "3.5", bills: 2, a: "10.00" };
  expect(headlineTotals({ columns, totals })).toEqual([
    { key: "a", value: "₹10.00" },
    { key: "bills", value: "2" },
    { key: "qty", value: "3.5" },
  ]);
});
