/*
 * Feeds readFirstSheet hand-written workbook parts, to cover layouts that the project's own writer
 * need not produce. Each test puts its rows, and sometimes merged cells, into foreignWorkbook,
 * zips the parts and reads the bytes back. Styles are chosen by position in cellXfs: 1 is a
 * percentage, 2 and 4 are dates, 3 is an amount, 5 a four-digit code and 6 an amount with "Cr".
 */
import { strToU8, zipSync } from "fflate";
import { expect, test } from "vitest";
import { readFirstSheet } from "./read-workbook.ts";
import { writeWorkbook } from "./workbook.ts";

const RELATIONS = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";
const MAIN = "http://schemas.openxmlformats.org/spreadsheetml/2006/main";
const relations = (...targets: [id: string, type: string, target: string][]) =>
  `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${targets
    .map(([id, type, target]) => `<Relationship Id="${id}" Type="${RELATIONS}/${type}" Target="${target}"/>`)
    .join("")}</Relationships>`;

/** As another program writes it: texts in a part of their own, the sheets in any order and with prefixed names. */
const foreignWorkbook = (rows: string, rest = "") => ({
  "_rels/.rels": relations(["r1", "officeDocument", "/xl/book.xml"]),
  "xl/book.xml": `<x:workbook xmlns:x="${MAIN}" xmlns:r="${RELATIONS}"><x:sheets><x:sheet name="Stock" sheetId="7" r:id="r9"/><x:sheet name="Notes" sheetId="1" r:id="r1"/></x:sheets></x:workbook>`,
  "xl/_rels/book.xml.rels": relations(
    ["r1", "worksheet", "worksheets/sheet1.xml"],
    ["r9", "worksheet", "worksheets/sheet2.xml"],
    ["r2", "sharedStrings", "sharedStrings.xml"],
    ["r3", "styles", "/xl/styles.xml"],
  ),
  "xl/sharedStrings.xml": `<sst xmlns="${MAIN}"><si><t>Name</t></si><si><r><t xml:space="preserve">Toor </t></r><r><t>dal</t></r><rPh sb="0" eb="1"><t>read so</t></rPh></si></sst>`,
  "xl/styles.xml": `<styleSheet xmlns="${MAIN}"><numFmts count="2"><numFmt numFmtId="164" formatCode="&quot;day&quot; #,##0.00"/><numFmt numFmtId="165" formatCode="dd\\-mmm"/><numFmt numFmtId="166" formatCode="0000"/><numFmt numFmtId="167" formatCode="&quot;&quot;#,##0.00&quot; Cr&quot;"/></numFmts><cellStyleXfs><xf numFmtId="14"/></cellStyleXfs><cellXfs><xf numFmtId="0"/><xf numFmtId="9"/><xf numFmtId="14"/><xf numFmtId="164"/><xf numFmtId="165"/><xf numFmtId="166"/><xf numFmtId="167"/></cellXfs></styleSheet>`,
  "xl/worksheets/sheet1.xml": `<worksheet xmlns="${MAIN}"><sheetData/></worksheet>`,
  "xl/worksheets/sheet2.xml": `<x:worksheet xmlns:x="${MAIN}"><x:sheetData>${rows}</x:sheetData>${rest}</x:worksheet>`,
});

const zipped = (parts: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(parts).map(([path, text]) => [path, strToU8(text)])));

test("the first sheet is read as people see it in a spreadsheet program", () => {
  // Each pair is a cell's attributes and its stored value. 46185 is 12 June 2026, and the .75 of a
  // later one is a time of day that is dropped. The barcode has a date style too, but lies beyond
  // the last possible day and stays a number.
  const cells = [
    ['t="s"', "1"],
    ['s="1"', "0.28"],
    ['s="2"', "46185"],
    ['s="2"', "8901234567890"],
    ['s="3"', "80.5"],
    ['s="4"', "46185.75"],
    ['s="6"', "5000"],
    ['t="b"', "1"],
    ['t="e"', "#N/A"],
    ['t="str"', "AB"],
  ];
  // No cell says where it stands, so its column follows from its position. The formula beside each
  // value must not leak into the result.
  const row = cells.map(([look, value]) => `<x:c ${look}><x:f>A1</x:f><x:v>${value}</x:v></x:c>`).join("");
  // AB is 1 × 26 + 2 = 28, the 28th column, so 26 nulls lie between it and the name in A.
  const heading =
    '<x:row><x:c r="A1" t="s"><x:v>0</x:v></x:c><x:c r="AB1"><x:v>8901234567890</x:v></x:c></x:row>';
  const day = new Date("2026-06-12T00:00:00Z");
  const read = readFirstSheet(
    zipped(foreignWorkbook(`${heading}<x:row><x:c s="3"/></x:row><x:row>${row}</x:row>`)),
  );
  expect(read).toEqual([
    ["Name", ...Array(26).fill(null), 8901234567890],
    ["Toor dal", 28, day, 8901234567890, 80.5, day, "5000 Cr", true, "#N/A", "AB"],
  ]);
});

test("a merged value belongs to every row it covers, codes keep their zeros, and long sheets end early", () => {
  const cell = (place: string, value: string) => `<x:c r="${place}" s="5"><x:v>${value}</x:v></x:c>`;
  // The rows are numbered 2 to 4, and B2 is written before A2, so cells must be placed by their
  // reference and not by their order.
  const rows = ["402", "1006", "713"].map((code, index) => {
    const place = index + 2;
    return `<x:row r="${place}">${index === 0 ? cell("B2", "7") : ""}${cell(`A${place}`, code)}</x:row>`;
  });
  const merged = '<x:mergeCells><x:mergeCell ref="B2:B3"/></x:mergeCells>';
  const file = zipped(foreignWorkbook(rows.join(""), merged));
  // The merge covers rows 2 and 3, so the code 7 is repeated once, and row 4 stays without it.
  expect(readFirstSheet(file)).toEqual([["0402", "0007"], ["1006", "0007"], ["0713"]]);
  // One row more than the limit is returned, which lets a caller tell a sheet that is too long
  // from one that just fits.
  expect(readFirstSheet(file, 1)).toHaveLength(2);
});

test("a workbook of our own is read back without its blank rows", async () => {
  const rows = [[{ value: "Ramesh & Sons" }, { value: 2.5 }], [{ value: "", keepsText: true }]];
  const parts = await writeWorkbook({ rows, columnWidths: [] });
  const file = new Uint8Array(await new Blob(parts).arrayBuffer());
  expect(readFirstSheet(file)).toEqual([["Ramesh & Sons", 2.5]]);
});

test("a small file that would stop the window is refused at once", () => {
  const row = '<x:row r="1"><x:c r="A1"><x:v>1</x:v></x:c></x:row>';
  // A million entries of 32 characters make about 32 MB, below the size limit for a part, so it is
  // the count of merged cells that must stop it. Repeated text packs into a small archive.
  const merged = '<x:mergeCell ref="A1:A1048576"/>'.repeat(1_000_000);
  const file = zipped(foreignWorkbook(row, `<x:mergeCells>${merged}</x:mergeCells>`));
  // The clock starts after the archive is built, so only the reading is timed. The count has to
  // happen on the raw text, before the XML is parsed.
  const startedAt = performance.now();
  expect(() => readFirstSheet(file)).toThrow("too many merged cells");
  expect(performance.now() - startedAt).toBeLessThan(5000);
});

test("an archive that is no workbook is refused", () => {
  // With no relations to follow, no sheet is found, and the reader throws instead of returning an
  // empty list.
  expect(() => readFirstSheet(zipped({ "xl/notes.txt": "x" }))).toThrow("no sheet");
});
