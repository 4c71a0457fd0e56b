import { zipEntries } from "#ui/lib/unzip.ts";

type SheetValue = string | number | boolean | Date | null;

/** Far above any sheet that a person fills, far below what a small hostile archive can unpack to. */
const MAX_PART_BYTES = 64 * 1024 * 1024;

/** Several for each row that an import takes. */
const MAX_MERGED_CELLS = 20_000;
const MERGED_CELL = /<(?:\w+:)?mergeCell[\s/>]/g;

const DAY_MS = 86_400_000;
/** Day 0 of workbooks: one day early, since they count a 29 February 1900. */
const EPOCH = Date.UTC(1899, 11, 30);
const EPOCH_1904 = Date.UTC(1904, 0, 1);
/** In the year 9999. A barcode in a column of dates is beyond it. */
const LAST_DAY = 2_958_465;

/** The built-in number formats that show a day. */
const DATE_FORMATS = new Set([14, 15, 16, 17, 22]);
const PERCENT_FORMATS = new Set([9, 10]);

/** A number of zeros: the digits that a code is shown with. */
type NumberKind = "plain" | "date" | "percent" | number | { unit: string };

/**
 * The filled rows of an XLSX file's first sheet, as people see them there: a number shown as a date is a date,
 * 18 % is 18, 0402 keeps its zero, 25 Kgs their unit, and what merged cells show belongs to each row they cover. Ends after so many
 * rows. Throws when the file is no workbook.
 */
export function readFirstSheet(file: Uint8Array, maxRows = Number.POSITIVE_INFINITY): SheetValue[][] {
  const archive = openArchive(file);
  const workbookPath = archive.related("", ({ type }) => type === "officeDocument");
  const workbook = archive.read(workbookPath);
  const [first] = elements(workbook, "sheet");
  const sheetId = [...(first?.attributes ?? [])].find(({ name }) => name.endsWith(":id"))?.value;
  const sheetPath = archive.related(workbookPath, ({ id }) => id === sheetId);
  const sheet = archive.read(sheetPath, (text) => {
    if ((text.match(MERGED_CELL)?.length ?? 0) > MAX_MERGED_CELLS) throw new Error("too many merged cells");
    return firstRows(text, maxRows);
  });
  if (!sheet) throw new Error("the workbook has no sheet");

  const partOf = (kind: string) => archive.read(archive.related(workbookPath, ({ type }) => type === kind));
  const texts = elements(partOf("sharedStrings"), "si");
  const kinds = numberKinds(partOf("styles"));
  const startsIn1904 = /^(1|true)$/.test(elements(workbook, "workbookPr")[0]?.getAttribute("date1904") ?? "");
  const epoch = startsIn1904 ? EPOCH_1904 : EPOCH;

  function cellValue(cell: Element): SheetValue {
    const type = cell.getAttribute("t") ?? "n";
    if (type === "inlineStr") return plainText(cell);
    const stored = elements(cell, "v")[0]?.textContent ?? "";
    if (stored === "") return null;
    if (type === "s") {
      const text = texts[Number(stored)];
      return text ? plainText(text) : null;
    }
    if (type === "b") return stored === "1";
    if (type === "d") return new Date(`${stored.slice(0, 10)}T00:00:00Z`);
    if (type !== "n") return stored;
    const number = Number(stored);
    const kind = kinds[Number(cell.getAttribute("s") ?? 0)];
    if (typeof kind === "number") return String(number).padStart(kind, "0");
    if (typeof kind === "object") return `${Number(number.toPrecision(15))} ${kind.unit}`;
    if (kind === "date" && number <= LAST_DAY) return new Date(epoch + Math.floor(number) * DAY_MS);
    return kind === "percent" ? Number((number * 100).toPrecision(12)) : number;
  }

  const rows = new Map<number, SheetValue[]>();
  let place = 0;
  for (const row of elements(sheet, "row")) {
    const values: SheetValue[] = [];
    for (const cell of elements(row, "c")) {
      const index = columnIndex(cell.getAttribute("r")) ?? values.length;
      while (values.length < index) values.push(null);
      values[index] = cellValue(cell);
    }
    place = Number(row.getAttribute("r") ?? place + 1);
    if (values.some((value) => value !== null && value !== "")) rows.set(place, values);
  }
  for (const merged of elements(sheet, "mergeCell")) {
    const [, column = "", from, to] =
      /^([A-Z]{1,3})(\d+):[A-Z]{1,3}(\d+)$/.exec(merged.getAttribute("ref") ?? "") ?? [];
    const index = columnIndex(column);
    const value = index === null ? null : rows.get(Number(from))?.[index];
    if (index === null || value === null || value === undefined) continue;
    for (const [covered, values] of rows) {
      if (covered <= Number(from) || covered > Number(to)) continue;
      while (values.length < index) values.push(null);
      values[index] = value;
    }
  }
  return [...rows.values()];
}

/** A sheet that will be refused for its length must not hold the window up. */
function firstRows(sheet: string, maxRows: number): string {
  let start = 0;
  let filled = 0;
  for (const { 0: end, 1: prefix = "", index } of sheet.matchAll(/<\/(\w+:)?row>/g)) {
    if (/<(?:\w+:)?[vt][ >]/.test(sheet.slice(start, index))) filled += 1;
    start = index + end.length;
    if (filled > maxRows) return `${sheet.slice(0, start)}</${prefix}sheetData></${prefix}worksheet>`;
  }
  return sheet;
}

interface Relation {
  id: string | null;
  type: string | undefined;
  /** From the root of the archive. */
  path: string;
}

/** The parts of a workbook find each other by lists beside them. */
function openArchive(file: Uint8Array) {
  const entries = zipEntries(file);
  function read(path: string | undefined, shorten = (text: string) => text): Document | undefined {
    const part = entries.find(({ name }) => name === path);
    if (!part) return undefined;
    if (part.size > MAX_PART_BYTES) throw new Error(`${path} is too large`);
    const text = new TextDecoder().decode(part.unpack(MAX_PART_BYTES));
    const parsed = new DOMParser().parseFromString(shorten(text), "application/xml");
    if (parsed.querySelector("parsererror")) throw new Error(`${path} is damaged`);
    return parsed;
  }
  function related(path: string | undefined, isMeant: (relation: Relation) => boolean): string | undefined {
    const [, folder = "", name = ""] = /^(.*\/)?(.*)$/.exec(path ?? "") ?? [];
    const relations = elements(read(`${folder}_rels/${name}.rels`), "Relationship").map((relation) => {
      const target = relation.getAttribute("Target") ?? "";
      return {
        id: relation.getAttribute("Id"),
        type: relation.getAttribute("Type")?.split("/").at(-1),
        path: target.startsWith("/") ? target.slice(1) : folder + target,
      };
    });
    return relations.find(isMeant)?.path;
  }
  return { read, related };
}

/** Whatever prefix the program that wrote the file gives them. */
const elements = (within: Document | Element | undefined, name: string): Element[] =>
  within ? [...within.getElementsByTagNameNS("*", name)] : [];

/** Formatted text comes in pieces; a reading aid for Asian scripts is none of them. */
const plainText = (element: Element) =>
  elements(element, "t")
    .filter((piece) => piece.parentElement?.localName !== "rPh")
    .map((piece) => piece.textContent)
    .join("");

/** What the numbers of a cell are, by the cell's style. */
function numberKinds(styles: Document | undefined): NumberKind[] {
  const codes = new Map(
    elements(styles, "numFmt").map((format) => [
      Number(format.getAttribute("numFmtId")),
      format.getAttribute("formatCode") ?? "",
    ]),
  );
  const kindOf = (id: number): NumberKind => {
    // Without quoted texts, single signs, colours and countries.
    const code = (codes.get(id) ?? "").replace(/"[^"]*"|\\.|\[[^\]]*\]/g, "");
    if (DATE_FORMATS.has(id) || /[dy]/i.test(code)) return "date";
    const [section = ""] = code.split(";");
    if (/^0{2,}$/.test(section)) return section.length;
    if (PERCENT_FORMATS.has(id) || code.includes("%")) return "percent";
    // `0.00" Cr"`: accounting programs keep the side of the books and the unit in the format alone.
    const [, unit = ""] = /[0#?][^;"]*"([^";]*)"[^"0#?;]*(?:;|$)/.exec(codes.get(id) ?? "") ?? [];
    return /[a-z]/i.test(unit) ? { unit: unit.trim() } : "plain";
  };
  const [formats] = elements(styles, "cellXfs");
  return elements(formats, "xf").map((format) => kindOf(Number(format.getAttribute("numFmtId") ?? 0)));
}

/** "C5" is the third column. */
function columnIndex(place: string | null): number | null {
  const [letters] = /^[A-Z]{1,3}/.exec(place ?? "") ?? [];
  if (!letters) return null;
  return [...letters].reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1;
}
