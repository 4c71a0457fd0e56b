/*
 * Runs one small sales table through the CSV, workbook and print outputs, so the expected results
 * show side by side what each keeps, converts or drops. The workbook is opened again with ExcelJS,
 * while CSV and HTML are compared as text. The remaining tests cover the helpers around a table:
 * cell formatting, embedded fonts, file names and heading lines. Expected days depend on the
 * shop's calendar day, not on the UTC date in a timestamp.
 */
import ExcelJS from "exceljs";
import { expect, test } from "vitest";
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { formatExportCell } from "./cells.ts";
import { tableToCsv } from "./csv.ts";
import { documentFontFaceCss, withDocumentFonts } from "./document-fonts.ts";
import { embedDocumentFonts } from "./embed-fonts.ts";
import { exportFileName, exportHeading, narrowedDetails } from "./heading.ts";
import { sheetColumnWidths, sheetHeadingRowCount, tableToSheet } from "./sheet.ts";
import { tableToPdfHtml } from "./table-page.ts";
import { writeWorkbook } from "./workbook.ts";

/**
 * The cells are chosen for trouble: quotes, a comma, a line break and markup in one text, a
 * control character in another, a code with leading zeros, and numbers stored both as strings and
 * as numbers. The 9 in the totals stands under the label's column, so it must give way to "Total"
 * in the outputs.
 */
const sales: ExportTable = {
  columns: [
    { header: "Party", type: "text" },
    { header: "Date", type: "date" },
    { header: "Qty", type: "qty" },
    { header: "Amount", type: "money" },
  ],
  rows: [
    ['Ramesh "Ravi", sons\n& Co. <wholesale>', "2026-12-23", "2.500", "1234567.50"],
    ["रमेश \u0001ट्रेडर्स", "2026-12-23T19:00:00Z", null, "unpaid"],
    ["007", "", 3, -50],
  ],
  totals: [9, null, "5.500", "1234517.50"],
  totalLabel: "Total",
};
/**
 * The padded shop name must come out trimmed, and the blank detail must leave no line behind.
 */
const heading = { shopName: " Suvidha Kirana ", title: "Sales", details: ["December", " "] };

test("a CSV keeps every value as it is stored", async () => {
  // Records end with CRLF, so the bare line break inside the quoted party name does not split its
  // record. Trailing zeros and the control character survive here, unlike in the workbook.
  expect((await tableToCsv(sales, heading)).split("\r\n")).toEqual([
    "Suvidha Kirana",
    "Sales",
    "December",
    "",
    "Party,Date,Qty,Amount",
    '"Ramesh ""Ravi"", sons\n& Co. <wholesale>",2026-12-23,2.500,1234567.50',
    "रमेश \u0001ट्रेडर्स,2026-12-23T19:00:00Z,,unpaid",
    "007,,3,-50",
    "Total,,5.500,1234517.50",
  ]);
});

test("a spreadsheet program reads back numbers, texts, formats and the rows that stay in view", async () => {
  // Three heading lines and a blank one make 4, and the row of column names makes 5, the ySplit
  // expected below.
  const frozenRows = sheetHeadingRowCount(heading) + 1;
  const columnWidths = sheetColumnWidths(sales);
  const file = await writeWorkbook({ rows: tableToSheet(sales, heading), columnWidths, frozenRows });
  const book = new ExcelJS.Workbook();
  await book.xlsx.load(await new Blob(file).arrayBuffer());
  const sheet = book.worksheets[0];
  if (!sheet) throw new Error("no sheet");

  const rows: unknown[] = [];
  // Without includeEmpty the blank row between heading and table would be skipped and the rows
  // after it would move up. Asking for four cells in each row shows the absent ones as null.
  sheet.eachRow({ includeEmpty: true }, (row) =>
    rows.push([1, 2, 3, 4].map((cell) => row.getCell(cell).value)),
  );
  // Numeric strings in number columns become numbers, but "unpaid" stays text and "007" keeps its
  // zeros in a text column. The control character is gone and an empty string is an empty cell.
  expect(rows).toEqual([
    ["Suvidha Kirana", null, null, null],
    ["Sales", null, null, null],
    ["December", null, null, null],
    [null, null, null, null],
    ["Party", "Date", "Qty", "Amount"],
    ['Ramesh "Ravi", sons\n& Co. <wholesale>', "2026-12-23", 2.5, 1234567.5],
    ["रमेश ट्रेडर्स", "2026-12-23T19:00:00Z", null, "unpaid"],
    ["007", null, 3, -50],
    ["Total", null, 5.5, 1234517.5],
  ]);
  expect(sheet.views).toMatchObject([{ state: "frozen", ySplit: 5 }]);
  // The longest party text has 37 characters and gets 39; the timestamp has 20 and gets 22. Qty
  // holds at most five and still gets 8.
  expect(sheet.columns.map(({ width }) => width)).toEqual([39, 22, 8, 12]);
  const shade = { type: "pattern", pattern: "solid", fgColor: { argb: "FFF1F5F9" } };
  const look = (cell: string) => {
    const { font, fill, numFmt } = sheet.getCell(cell);
    return [font?.bold ?? false, fill, numFmt];
  };
  // Row 2 is a heading line, row 5 the column names, row 6 the first record and row 9 the totals.
  // Only the column names and totals are shaded.
  expect(look("A2")).toMatchObject([true, { pattern: "none" }, undefined]);
  expect(look("D6")).toMatchObject([false, { pattern: "none" }, "#,##0.00"]);
  expect(look("D9")).toMatchObject([true, shade, "#,##0.00"]);
  expect(look("A5")).toMatchObject([true, shade, undefined]);
});

test("paper shows amounts, quantities and dates as people read them", () => {
  const shown = (["money", "qty", "int", "percent", "date", "text"] as const).map((type) =>
    ["1234567.5", -50, "12.3456", "2026-12-23T19:00:00Z", "n/a", ""].map((value) =>
      formatExportCell(type, value),
    ),
  );
  const time = "2026-12-23T19:00:00Z";
  // Each line is one type, each place one value. 12.3456 rounds to two decimals as money or
  // percent, three as a quantity and none as an integer. Words pass through unchanged, and 19:00
  // UTC on the 23rd is already the 24th for the shop.
  expect(shown).toEqual([
    ["₹12,34,567.50", "₹-50.00", "₹12.35", time, "n/a", ""],
    ["1234567.5", "-50", "12.346", time, "n/a", ""],
    ["12,34,568", "-50", "12", time, "n/a", ""],
    ["1234567.5%", "-50%", "12.35%", time, "n/a", ""],
    [expect.anything(), expect.anything(), expect.anything(), "24 Dec 2026", "n/a", ""],
    ["1234567.5", "-50", "12.3456", time, "n/a", ""],
  ]);
});

test("a printed table says what it covers, escapes what it was given and lies across from seven columns", async () => {
  const page = {
    title: "Sales",
    rowsLabel: "rows",
    generatedLabel: "Exported on",
    generatedOn: "2026-12-23",
  };
  const html = await tableToPdfHtml({ ...page, table: sales, details: ["December"] });
  expect(html).toContain("December · 3 rows · Exported on 23 Dec 2026");
  expect(html).toContain("&amp; Co. &lt;wholesale&gt;");
  expect(html).toContain("<tfoot><tr><td>Total<td><td>5.5<td>₹12,34,517.50</tfoot>");
  expect(html).toContain("size:A4 portrait");
  const wide = { columns: Array(7).fill({ header: "A", type: "text" }), rows: [] };
  expect(await tableToPdfHtml({ ...page, table: wide })).toContain("size:A4 landscape");

  // Twenty columns of whole words need smaller type; two have room.
  const words = (count: number) => ({
    columns: Array(count).fill({ header: "Code", type: "text" }),
    rows: [Array(count).fill("inclusive")],
  });
  // Matches only the size directly followed by font-variant, so other sizes in the page's styles
  // are not picked up.
  const typeOf = async (count: number) =>
    /font-size:([\d.]+pt);font-variant/.exec(await tableToPdfHtml({ ...page, table: words(count) }))?.[1];
  expect([await typeOf(2), await typeOf(20)]).toEqual(["9pt", "5.5pt"]);
});

test("the fonts go into a document once, before its first closing head", () => {
  // Mixed-case tags show that the closing head is found whatever its case.
  const html = withDocumentFonts("<HTML><Head></HEAD><body>₹</body></HTML>");
  expect(html).toMatch(/^<HTML><Head><style data-tobrenk-fonts>@font-face.*<\/style><\/HEAD>/s);
  // A second pass must return the same string, or the large font data would be embedded twice.
  expect(withDocumentFonts(html)).toBe(html);
  expect(documentFontFaceCss().match(/url\(data:font\/woff2;base64,[\w+/=]{9000,}\)/g)).toHaveLength(4);
});

test("a document brings the fonts of the scripts that it is written in, and no others", async () => {
  const ranges = async (text: string) => [
    ...(await embedDocumentFonts(text)).matchAll(/unicode-range:(U\+0[^},]*)/g),
  ];
  // The first four ranges come with any text here, so they are cut off. Two faces follow per added
  // script, Gujarati before Tamil although the text has them the other way round.
  const added = (await ranges("பாசுமதி, બાસમતી")).map(([, range]) => range).slice(4);
  expect(added).toEqual(["U+0a80-0aff", "U+0a80-0aff", "U+0b80-0bff", "U+0b80-0bff"]);
  expect(await ranges("Basmati, बासमती")).toHaveLength(4);
});

test.each([
  ["Sales Summary", "sales-summary-2026-12-24.csv"],
  [" Party Ledger — A&B ", "party-ledger-a-b-2026-12-24.csv"],
  ["—&—", "export-2026-12-24.csv"],
])("%j is saved as %s", (base, name) => {
  expect(exportFileName(base, "csv", "2026-12-23T19:00:00Z")).toBe(name);
});

test("the day of the export stands last, unless the table leaves it out", () => {
  const spec = { fileBase: "a", title: "A", details: ["B"], table: sales };
  // The date is today's, so only its shape can be checked.
  expect(exportHeading(spec, null).details).toEqual([
    "B",
    expect.stringMatching(/^Exported on \d\d \w{3} \d{4}$/),
  ]);
  expect(exportHeading({ ...spec, omitGenerated: true }, null).details).toEqual(["B"]);
});

test("a file says what its rows were narrowed to, and no more", () => {
  const state = (sought: string, range: DateRangeValue) => ({
    sought,
    range,
    dates: resolveDateRange(range),
  });
  const day = { preset: "custom", from: "2026-12-05", to: "2026-12-05" } as const;
  const filters = [
    ["Status", "Received"],
    ["Supplier", undefined],
    ["City", ""],
  ] as const;
  // Filters with nothing chosen leave no line, and a range that starts and ends on one day shows
  // that day once.
  expect(narrowedDetails(state("rice", day), "Low Stock", filters)).toEqual([
    "Low Stock",
    "“rice”",
    "05 Dec 2026",
    "Status: Received",
  ]);
  expect(narrowedDetails(state("", { preset: "all" }), undefined, [])).toEqual([]);
});
