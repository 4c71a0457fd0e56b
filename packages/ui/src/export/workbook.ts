import { strToU8, Zip, ZipDeflate } from "fflate";
import type { SheetCell, SheetRow } from "./sheet.ts";
import { eachInSlices } from "./slices.ts";

export const SHEET_HEADER_FILL = "#F1F5F9";
export const SHEET_MONEY_FORMAT = "#,##0.00";

const CHUNK_LENGTH = 1 << 16;

interface WorkbookLayout {
  columnWidths: readonly number[];
  /** Rows at the top that stay in view. */
  frozenRows: number;
}

/** Writes an XLSX file with one sheet. Not in a worker: the page's content policy allows none made from a blob. */
export async function writeWorkbook(
  rows: Iterable<SheetRow>,
  layout: WorkbookLayout,
): Promise<Uint8Array<ArrayBuffer>[]> {
  const written: Uint8Array<ArrayBuffer>[] = [];
  const zip = new Zip((error, chunk) => {
    if (error) throw error;
    written.push(new Uint8Array(chunk));
  });
  const open = (path: string) => {
    const file = new ZipDeflate(path, { level: 6 });
    zip.add(file);
    return file;
  };
  for (const [path, xml] of Object.entries(PACKAGE_PARTS)) open(path).push(strToU8(xml), true);

  const sheet = open("xl/worksheets/sheet1.xml");
  let text = sheetStart(layout);
  let number = 0;
  await eachInSlices(rows, (row) => {
    number += 1;
    text += `<row r="${number}">`;
    row.forEach((cell, index) => {
      text += cellXml(cell, columnName(index) + number);
    });
    text += "</row>";
    if (text.length < CHUNK_LENGTH) return;
    sheet.push(strToU8(text));
    text = "";
  });
  sheet.push(strToU8(`${text}</sheetData></worksheet>`), true);
  zip.end();
  return written;
}

const XML_ENTITIES: Readonly<Record<string, string>> = { "&": "&amp;", "<": "&lt;", ">": "&gt;" };

/** XML has no way to write the other control characters. */
const xmlText = (text: string) =>
  text
    .replace(/(?![\t\n\r])\p{Cc}|[\uFFFE\uFFFF]/gu, "")
    .replace(/[&<>]/g, (sign) => XML_ENTITIES[sign] ?? sign);

/** Names one of `CELL_FORMATS`. */
const styleOf = ({ bold, shaded, money }: SheetCell) => (bold ? 1 : 0) + (shaded ? 2 : 0) + (money ? 4 : 0);

function cellXml(cell: SheetCell, place: string): string {
  const style = styleOf(cell);
  if (cell.value === "" && style === 0) return "";
  const start = `<c r="${place}" s="${style}"`;
  if (cell.value === "") return `${start}/>`;
  if (typeof cell.value === "number") return `${start}><v>${cell.value}</v></c>`;
  return `${start} t="inlineStr"><is><t xml:space="preserve">${xmlText(cell.value)}</t></is></c>`;
}

/** A, B … Z, AA, AB … */
function columnName(index: number): string {
  const letter = String.fromCharCode(65 + (index % 26));
  return index < 26 ? letter : columnName(Math.floor(index / 26) - 1) + letter;
}

const DECLARATION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const SCHEMAS = "http://schemas.openxmlformats.org";
const MAIN = `${SCHEMAS}/spreadsheetml/2006/main`;
const RELATIONS = `${SCHEMAS}/officeDocument/2006/relationships`;
const CONTENT = "application/vnd.openxmlformats-officedocument.spreadsheetml";

function sheetStart({ columnWidths, frozenRows }: WorkbookLayout): string {
  const below = `topLeftCell="A${frozenRows + 1}" activePane="bottomLeft" state="frozen"`;
  const pane = frozenRows > 0 ? `<pane ySplit="${frozenRows}" ${below}/>` : "";
  const columns = columnWidths.map(
    (width, index) => `<col min="${index + 1}" max="${index + 1}" width="${width}" customWidth="1"/>`,
  );
  return `${DECLARATION}<worksheet xmlns="${MAIN}"><sheetViews><sheetView workbookViewId="0">${pane}</sheetView></sheetViews>${columns.length ? `<cols>${columns.join("")}</cols>` : ""}<sheetData>`;
}

const CELL_FORMATS = Array.from({ length: 8 }, (_, style) => {
  const [bold, shaded, money] = [style & 1, style & 2 ? 2 : 0, style & 4 ? 164 : 0];
  return `<xf numFmtId="${money}" fontId="${bold}" fillId="${shaded}" borderId="0" xfId="0" applyNumberFormat="1" applyFont="1" applyFill="1"/>`;
}).join("");

const FONT = '<sz val="11"/><name val="Calibri"/>';

const PACKAGE_PARTS: Readonly<Record<string, string>> = {
  "[Content_Types].xml": `${DECLARATION}<Types xmlns="${SCHEMAS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/><Override PartName="/xl/workbook.xml" ContentType="${CONTENT}.sheet.main+xml"/><Override PartName="/xl/styles.xml" ContentType="${CONTENT}.styles+xml"/><Override PartName="/xl/worksheets/sheet1.xml" ContentType="${CONTENT}.worksheet+xml"/></Types>`,
  "_rels/.rels": `${DECLARATION}<Relationships xmlns="${SCHEMAS}/package/2006/relationships"><Relationship Id="rId1" Type="${RELATIONS}/officeDocument" Target="xl/workbook.xml"/></Relationships>`,
  "xl/workbook.xml": `${DECLARATION}<workbook xmlns="${MAIN}" xmlns:r="${RELATIONS}"><sheets><sheet name="Sheet1" sheetId="1" r:id="rId1"/></sheets></workbook>`,
  "xl/_rels/workbook.xml.rels": `${DECLARATION}<Relationships xmlns="${SCHEMAS}/package/2006/relationships"><Relationship Id="rId1" Type="${RELATIONS}/worksheet" Target="worksheets/sheet1.xml"/><Relationship Id="rId2" Type="${RELATIONS}/styles" Target="styles.xml"/></Relationships>`,
  "xl/styles.xml": `${DECLARATION}<styleSheet xmlns="${MAIN}"><numFmts count="1"><numFmt numFmtId="164" formatCode="${SHEET_MONEY_FORMAT}"/></numFmts><fonts count="2"><font>${FONT}</font><font><b/>${FONT}</font></fonts><fills count="3"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill><fill><patternFill patternType="solid"><fgColor rgb="FF${SHEET_HEADER_FILL.slice(1)}"/></patternFill></fill></fills><borders count="1"><border/></borders><cellStyleXfs count="1"><xf/></cellStyleXfs><cellXfs count="8">${CELL_FORMATS}</cellXfs></styleSheet>`,
};
