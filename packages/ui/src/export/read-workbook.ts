import { strFromU8, unzipSync } from "fflate";

type SheetValue = string | number | boolean | Date | null;

/** Far above any sheet that a person fills, far below what a small hostile archive can unpack to. */
const MAX_PART_BYTES = 64 * 1024 * 1024;

const DAY_MS = 86_400_000;
/** Day 0 of workbooks: one day early, since they count a 29 February 1900. */
const EPOCH = Date.UTC(1899, 11, 30);
const EPOCH_1904 = Date.UTC(1904, 0, 1);

/** The built-in number formats that show a day. */
const DATE_FORMATS = new Set([14, 15, 16, 17, 22]);
const PERCENT_FORMATS = new Set([9, 10]);

type NumberKind = "plain" | "date" | "percent";

/**
 * The filled rows of an XLSX file's first sheet, as people see them there: a number shown as a date is a date,
 * and 18 % is 18. Throws when the file is no workbook.
 */
export function readFirstSheet(file: Uint8Array): SheetValue[][] {
  const archive = openArchive(file);
  const workbookPath = archive.related("", ({ type }) => type === "officeDocument");
  const workbook = archive.read(workbookPath);
  const [first] = elements(workbook, "sheet");
  const sheetId = [...(first?.attributes ?? [])].find(({ name }) => name.endsWith(":id"))?.value;
  const sheet = archive.read(archive.related(workbookPath, ({ id }) => id === sheetId));
  if (!sheet) throw new Error("the workbook has no sheet");

  const partOf = (kind: string) => archive.read(archive.related(workbookPath, ({ type }) => type === kind));
  const texts = elements(partOf("sharedStrings"), "si").map(plainText);
  const kinds = numberKinds(partOf("styles"));
  const startsIn1904 = /^(1|true)$/.test(elements(workbook, "workbookPr")[0]?.getAttribute("date1904") ?? "");
  const epoch = startsIn1904 ? EPOCH_1904 : EPOCH;

  function cellValue(cell: Element): SheetValue {
    const type = cell.getAttribute("t") ?? "n";
    if (type === "inlineStr") return plainText(cell);
    const stored = elements(cell, "v")[0]?.textContent ?? "";
    if (stored === "" || type === "e") return null;
    if (type === "s") return texts[Number(stored)] ?? null;
    if (type === "b") return stored === "1";
    if (type === "d") return new Date(`${stored.slice(0, 10)}T00:00:00Z`);
    if (type !== "n") return stored;
    const number = Number(stored);
    const kind = kinds[Number(cell.getAttribute("s") ?? 0)];
    if (kind === "date") return new Date(epoch + Math.floor(number) * DAY_MS);
    return kind === "percent" ? Number((number * 100).toPrecision(12)) : number;
  }

  return elements(sheet, "row")
    .map((row) => {
      const values: SheetValue[] = [];
      for (const cell of elements(row, "c")) {
        const index = columnIndex(cell.getAttribute("r")) ?? values.length;
        while (values.length < index) values.push(null);
        values[index] = cellValue(cell);
      }
      return values;
    })
    .filter((values) => values.some((value) => value !== null && value !== ""));
}

interface Relation {
  id: string | null;
  type: string | undefined;
  /** From the root of the archive. */
  path: string;
}

/** The parts of a workbook find each other by lists beside them. */
function openArchive(file: Uint8Array) {
  function read(path: string | undefined): Document | undefined {
    const wanted = ({ name, originalSize }: { name: string; originalSize: number }) => {
      if (name !== path) return false;
      if (originalSize > MAX_PART_BYTES) throw new Error(`${name} is too large`);
      return true;
    };
    const [bytes] = Object.values(unzipSync(file, { filter: wanted }));
    if (!bytes) return undefined;
    const parsed = new DOMParser().parseFromString(strFromU8(bytes), "application/xml");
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
    return PERCENT_FORMATS.has(id) || code.includes("%") ? "percent" : "plain";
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
