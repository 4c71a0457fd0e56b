/*
 * Checks readFirstSheet against workbooks written by ExcelJS and by writeWorkbook, and against an
 * archive that holds no workbook. The sheets are built in memory and read straight back.
 */
import ExcelJS from "exceljs";
import { strToU8, zipSync } from "fflate";
import { expect, test } from "vitest";
import { readFirstSheet } from "./read-workbook.ts";
import { writeWorkbook } from "./workbook.ts";

test("the first sheet is read as people see it in a spreadsheet program", async () => {
  const book = new ExcelJS.Workbook();
  const sheet = book.addWorksheet("Stock");
  book.addWorksheet("Notes").addRow(["not this one"]);
  sheet.addRow(["Name", "GST", "Until", "Price", "Sold", "Code"]);
  sheet.addRow([]);
  sheet.addRow([
    { richText: [{ text: "Toor " }, { font: { bold: true }, text: "dal" }] },
    0.28,
    new Date("2026-06-12T00:00:00Z"),
    { formula: "40*2", result: 80 },
    true,
    8901234567890,
  ]);
  // The quoted "day" contains the letters d and y. It must be ignored when a format is tested for
  // dates, or the price of 80 would come back as a date.
  sheet.getCell("B3").numFmt = "0%";
  sheet.getCell("C3").numFmt = 'dd "day" mmm yyyy';
  sheet.getCell("D3").numFmt = '"day" #,##0.00';
  // H is the eighth column, so seven nulls must come before the value. The empty second row is
  // left out altogether.
  sheet.getCell("H4").value = "far right";

  expect(readFirstSheet(new Uint8Array(await book.xlsx.writeBuffer()))).toEqual([
    ["Name", "GST", "Until", "Price", "Sold", "Code"],
    ["Toor dal", 28, new Date("2026-06-12T00:00:00Z"), 80, true, 8901234567890],
    [null, null, null, null, null, null, null, "far right"],
  ]);
});

test("a workbook of our own is read back without its blank rows", async () => {
  const rows = [[{ value: "Ramesh & Sons" }, { value: 2.5 }], [{ value: "", keepsText: true }]];
  const parts = await writeWorkbook({ rows, columnWidths: [] });
  const file = new Uint8Array(await new Blob(parts).arrayBuffer());
  expect(readFirstSheet(file)).toEqual([["Ramesh & Sons", 2.5]]);
});

test("an archive that is no workbook is refused", () => {
  expect(() => readFirstSheet(zipSync({ "xl/notes.txt": strToU8("x") }))).toThrow("no sheet");
});
