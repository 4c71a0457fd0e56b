/*
 * Checks on plain data, with nothing rendered, how an HSN section becomes an export and which
 * section opens for given counts.
 */
import { expect, test } from "vitest";
import type { Gstr1Section, Gstr1SectionData } from "#shared/reports/gstr1.ts";
import { gstr1Export, gstr1Table, sectionWithRecords } from "./columns.ts";

/**
 * At 5.00 percent, 100.00 bears 2.50 of each half tax and comes to 105.00. The missing code is
 * deliberate.
 */
const hsn: Gstr1SectionData = {
  section: "hsn",
  rows: [
    {
      supplyClass: "b2c",
      hsnCode: null,
      description: "Rice",
      uom: "KGS",
      quantity: "2.500",
      gstRate: "5.00",
      taxableValue: "100.00",
      igst: "0.00",
      cgst: "2.50",
      sgst: "2.50",
      totalValue: "105.00",
    },
  ],
  totals: { taxableValue: "100.00", igst: "0.00", cgst: "2.50", sgst: "2.50", totalTax: "5.00" },
};

test("a section is exported as it is filed: an absent code stays empty, and only taxes are summed", () => {
  const table = gstr1Table(hsn, "UTGST");
  // Quantity and rate arrive as numbers, money as text.
  expect(table && gstr1Export(table)).toMatchObject({
    rows: [["B2C", null, "Rice", "KGS", 2.5, 5, "100.00", "0.00", "2.50", "2.50", "105.00"]],
    totals: [null, null, null, null, null, null, "100.00", "0.00", "2.50", "2.50", null],
    totalLabel: "Section total (1)",
  });
  // Columns 7 to 10, where the state tax carries the name passed in.
  expect(table?.columns.map(({ header }) => header).slice(6, 10)).toEqual([
    "Taxable Value",
    "IGST",
    "CGST",
    "UTGST",
  ]);
});

test.each([
  ["b2b", { cdnr: 2, hsn: 1 }, "cdnr"],
  ["hsn", { b2b: 4, hsn: 1 }, "hsn"],
  ["b2b", {}, "b2b"],
] as const)("from %s with records in %j the return opens at %s", (current, counts, opened) => {
  // Sections without a count are left out altogether, so the last case passes an empty list.
  const sections = Object.entries(counts).map(([section, count]) => ({
    section: section as Gstr1Section,
    count,
    available: true,
  }));
  expect(sectionWithRecords(current, sections)).toBe(opened);
});
