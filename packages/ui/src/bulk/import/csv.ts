import { withoutTextMark } from "#ui/export/csv.ts";

type Delimiter = "," | ";" | "\t";
/** Where a line has as many of two, the commas are decimal ones. */
const DELIMITERS: readonly Delimiter[] = ["\t", ";", ","];
const BYTE_ORDER_MARK = /^\uFEFF/;
/** A title may stand above the table. */
const LINES_ASKED = 20;

/** What parts most of the first lines; where they are at odds, the first of them decides. */
export function detectDelimiter(text: string): Delimiter {
  const votes = new Map<Delimiter, number>();
  for (const line of text.replace(BYTE_ORDER_MARK, "").split(/\r\n?|\n/, LINES_ASKED)) {
    const unquoted = line.replace(/"(?:[^"]|"")*"/g, "");
    const partsBy = (delimiter: Delimiter) => unquoted.split(delimiter).length;
    const most = Math.max(...DELIMITERS.map(partsBy));
    const found = most > 1 && DELIMITERS.find((delimiter) => partsBy(delimiter) === most);
    if (found) votes.set(found, (votes.get(found) ?? 0) + 1);
  }
  const [winner] = [...votes].sort(([, one], [, other]) => other - one);
  return winner?.[0] ?? ",";
}

/** Rows of fields. An empty line is no row. A quote opens a text only where a field begins: in `Pipe 1" PVC` it is an inch. */
export function parseCsv(text: string, delimiter: Delimiter = detectDelimiter(text)): string[][] {
  const plain = `[^${delimiter}\\r\\n]*`;
  const field = new RegExp(`"([^"]*(?:""[^"]*)*)"(${plain})|${plain}`, "y");
  const source = text.replace(BYTE_ORDER_MARK, "");
  const rows: string[][] = [];
  let row: string[] = [];
  while (field.lastIndex < source.length || row.length > 0) {
    const [all = "", quoted, rest = ""] = field.exec(source) ?? [];
    row.push(withoutTextMark(quoted === undefined ? all : quoted.replaceAll('""', '"') + rest));
    if (source[field.lastIndex] === delimiter) {
      field.lastIndex += 1;
      continue;
    }
    if (row.length > 1 || row[0] !== "") rows.push(row);
    row = [];
    field.lastIndex += source.startsWith("\r\n", field.lastIndex) ? 2 : 1;
  }
  return rows;
}
