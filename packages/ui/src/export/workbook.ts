/*
 * Writes an XLSX package, a zip of XML parts, and returns its bytes in pieces. The fixed parts
 * come first, then the sheets one after another, then the styles. That order matters: cells
 * register their looks while the sheets are written, so the list of styles is complete only after
 * the last sheet. Rows are compressed in chunks as they are read, which spares building the whole
 * XML text in memory.
 */
import { strToU8, Zip, ZipDeflate } from "fflate";
import type { SheetCell, SheetRow } from "./sheet.ts";
import { eachInSlices } from "./slices.ts";

export const SHEET_HEADER_FILL = "#F1F5F9";
export const SHEET_MONEY_FORMAT = "#,##0.00";

/**
 * In characters of XML text, not bytes: 65,536.
 */
const CHUNK_LENGTH = 1 << 16;

export interface WorkbookSheet {
  /** Shown on the sheet's tab. */
  name?: string;
  /**
   * Gone through once, from top to bottom, so a generator will do.
   */
  rows: Iterable<SheetRow>;
  columnWidths: readonly number[];
  /** Rows at the top that stay in view. */
  frozenRows?: number;
}

/** Writes an XLSX file. Not in a worker: the page's content policy allows none made from a blob. */
export async function writeWorkbook(...sheets: readonly WorkbookSheet[]): Promise<Uint8Array<ArrayBuffer>[]> {
  const written: Uint8Array<ArrayBuffer>[] = [];
  const zip = new Zip((error, chunk) => {
    if (error) throw error;
    // Copied into an array with a buffer of its own, which the return type asks for.
    written.push(new Uint8Array(chunk));
  });
  const open = (path: string) => {
    const file = new ZipDeflate(path, { level: 6 });
    zip.add(file);
    return file;
  };
  // The true marks the last piece and finishes the part, so the next one can follow in the zip.
  const writePart = (path: string, xml: string) => open(path).push(strToU8(DECLARATION + xml), true);
  for (const [path, xml] of Object.entries(packageParts(sheets))) writePart(path, xml);
  const styles = new CellStyles();
  // Awaited in turn: the sheets share one CellStyles, and a part is finished before the next is
  // opened. The path must match the numbering in packageParts.
  for (const [index, sheet] of sheets.entries())
    await writeSheet(open(`xl/worksheets/sheet${index + 1}.xml`), sheet, styles);
  writePart("xl/styles.xml", styles.toXml());
  // Writes the zip's closing directory. ZipDeflate compresses synchronously, so all pieces are in
  // the array by the return.
  zip.end();
  return written;
}

async function writeSheet(file: ZipDeflate, sheet: WorkbookSheet, styles: CellStyles): Promise<void> {
  let text = sheetStart(sheet);
  let number = 0;
  await eachInSlices(sheet.rows, (row) => {
    number += 1;
    text += `<row r="${number}">`;
    row.forEach((cell, index) => {
      text += cellXml(cell, styles.indexOf(cell), columnName(index) + number);
    });
    text += "</row>";
    // Checked after a whole row, so a push never cuts through a tag or a character of two code
    // units.
    if (text.length < CHUNK_LENGTH) return;
    file.push(strToU8(text));
    text = "";
  });
  // Closes what sheetStart left open and finishes the part, also when there were no rows or the
  // last chunk has just been pushed.
  file.push(strToU8(`${text}</sheetData></worksheet>`), true);
}

const XML_ENTITIES: Readonly<Record<string, string>> = { "&": "&amp;", "<": "&lt;", ">": "&gt;" };

/** XML has no way to write the other control characters. */
const xmlText = (text: string) =>
  text
    .replace(/(?![\t\n\r])\p{Cc}|[\uFFFE\uFFFF]/gu, "")
    .replace(/[&<>]/g, (sign) => XML_ENTITIES[sign] ?? sign);

function cellXml(cell: SheetCell, style: number, place: string): string {
  // An empty cell in the default look can be left out, because the others carry their own address.
  // An empty one with another look is still written, or its shading would be missing.
  if (cell.value === "" && style === 0) return "";
  const start = `<c r="${place}" s="${style}"`;
  if (cell.value === "") return `${start}/>`;
  if (typeof cell.value === "number") return `${start}><v>${cell.value}</v></c>`;
  // The text stands in the cell itself, so the package needs no table of shared strings. The space
  // attribute keeps blanks at either end.
  return `${start} t="inlineStr"><is><t xml:space="preserve">${xmlText(cell.value)}</t></is></c>`;
}

/** A, B … Z, AA, AB … */
function columnName(index: number): string {
  const letter = String.fromCharCode(65 + (index % 26));
  // There is no zero digit, hence the - 1: 25 is Z, 26 gives columnName(0) + "A" = AA, 701 is ZZ
  // and 702 is AAA.
  return index < 26 ? letter : columnName(Math.floor(index / 26) - 1) + letter;
}

const DECLARATION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const SCHEMAS = "http://schemas.openxmlformats.org";
const MAIN = `${SCHEMAS}/spreadsheetml/2006/main`;
const RELATIONS = `${SCHEMAS}/officeDocument/2006/relationships`;
const CONTENT = "application/vnd.openxmlformats-officedocument.spreadsheetml";

function sheetStart({ columnWidths, frozenRows = 0 }: WorkbookSheet): string {
  // With 5 frozen rows the split is 5 and the scrolling part begins at A6.
  const below = `topLeftCell="A${frozenRows + 1}" activePane="bottomLeft" state="frozen"`;
  const pane = frozenRows > 0 ? `<pane ySplit="${frozenRows}" ${below}/>` : "";
  const columns = columnWidths.map(
    (width, index) => `<col min="${index + 1}" max="${index + 1}" width="${width}" customWidth="1"/>`,
  );
  // The format wants views, columns and data in this order, and no cols element without a col in
  // it. sheetData stays open for the rows.
  return `${DECLARATION}<worksheet xmlns="${MAIN}"><sheetViews><sheetView workbookViewId="0">${pane}</sheetView></sheetViews>${columns.length ? `<cols>${columns.join("")}</cols>` : ""}<sheetData>`;
}

/**
 * "#B91C1C" becomes FFB91C1C: the sign is dropped and an opaque alpha put in front.
 */
const rgb = (colour: string) => `rgb="FF${colour.slice(1)}"`;

/** The looks that the cells of a workbook have; a cell names one by its place. */
class CellStyles {
  readonly #places = new Map<string, number>();
  /**
   * Only ever appended to, since cells already written refer to a look by its index here.
   */
  readonly #looks: SheetCell[] = [];

  constructor() {
    // The first look is that of every cell that names none.
    this.indexOf({ value: "" });
  }

  indexOf(cell: SheetCell): number {
    const { bold, shaded, money, keepsText, wrap, colour } = cell;
    // The value plays no part, so cells of the same look share a place. A flag that is missing and
    // one that is false give different keys and thus two places.
    const key = `${bold}${shaded}${money}${keepsText}${wrap}${colour}`;
    const known = this.#places.get(key);
    if (known !== undefined) return known;
    const place = this.#looks.push(cell) - 1;
    this.#places.set(key, place);
    return place;
  }

  toXml(): string {
    // One font per look, in the same order, so that a look's index serves as its fontId below.
    const fonts = this.#looks.map(
      ({ bold, colour }) =>
        `<font>${bold ? "<b/>" : ""}<sz val="11"/>${colour ? `<color ${rgb(colour)}/>` : ""}<name val="Calibri"/></font>`,
    );
    const formats = this.#looks.map(({ shaded, money, keepsText, wrap }, font) => {
      // Money wins over text when a cell asks for both; 0 is the general format.
      const number = money ? MONEY_FORMAT_ID : keepsText ? TEXT_FORMAT_ID : 0;
      const alignment = wrap ? '<alignment wrapText="1" vertical="top"/>' : "";
      return `<xf numFmtId="${number}" fontId="${font}" fillId="${shaded ? 2 : 0}" borderId="0" xfId="0" applyNumberFormat="1" applyFont="1" applyFill="1" applyAlignment="1">${alignment}</xf>`;
    });
    // Fills 0 and 1 are reserved by spreadsheet programs for none and gray125, so the header's
    // shade has to be the third, with index 2.
    return `<styleSheet xmlns="${MAIN}"><numFmts count="1"><numFmt numFmtId="${MONEY_FORMAT_ID}" formatCode="${SHEET_MONEY_FORMAT}"/></numFmts><fonts count="${fonts.length}">${fonts.join("")}</fonts><fills count="3"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill><fill><patternFill patternType="solid"><fgColor ${rgb(SHEET_HEADER_FILL)}/></patternFill></fill></fills><borders count="1"><border/></borders><cellStyleXfs count="1"><xf/></cellStyleXfs><cellXfs count="${formats.length}">${formats.join("")}</cellXfs></styleSheet>`;
  }
}

/**
 * Ids below 164 belong to built-in formats; custom ones start here.
 */
const MONEY_FORMAT_ID = 164;
/** Built in: what is typed stays as typed, leading zeros included. */
const TEXT_FORMAT_ID = 49;

/**
 * The parts refer to one another by name: rId1 in the workbook leads through the relations to
 * sheet1.xml. The styles relation has an id without a number, so it can't clash with a sheet's
 * however many there are.
 */
function packageParts(sheets: readonly WorkbookSheet[]): Record<string, string> {
  const each = (write: (number: number, sheet: WorkbookSheet) => string) =>
    sheets.map((sheet, index) => write(index + 1, sheet)).join("");
  const relation = (id: string, type: string, target: string) =>
    `<Relationship Id="${id}" Type="${RELATIONS}/${type}" Target="${target}"/>`;
  return {
    "[Content_Types].xml": `<Types xmlns="${SCHEMAS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/><Override PartName="/xl/workbook.xml" ContentType="${CONTENT}.sheet.main+xml"/><Override PartName="/xl/styles.xml" ContentType="${CONTENT}.styles+xml"/>${each((number) => `<Override PartName="/xl/worksheets/sheet${number}.xml" ContentType="${CONTENT}.worksheet+xml"/>`)}</Types>`,
    "_rels/.rels": `<Relationships xmlns="${SCHEMAS}/package/2006/relationships">${relation("rId1", "officeDocument", "xl/workbook.xml")}</Relationships>`,
    "xl/workbook.xml": `<workbook xmlns="${MAIN}" xmlns:r="${RELATIONS}"><sheets>${each((number, { name = `Sheet${number}` }) => `<sheet name="${xmlText(name)}" sheetId="${number}" r:id="rId${number}"/>`)}</sheets></workbook>`,
    "xl/_rels/workbook.xml.rels": `<Relationships xmlns="${SCHEMAS}/package/2006/relationships">${each((number) => relation(`rId${number}`, "worksheet", `worksheets/sheet${number}.xml`))}${relation("styles", "styles", "styles.xml")}</Relationships>`,
  };
}
