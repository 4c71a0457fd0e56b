import { withoutTextMark } from "#ui/export/csv.ts";

const BYTE_ORDER_MARK = /^\uFEFF/;

/** By the first line: what more often stands outside of quotes. */
export function detectDelimiter(text: string): "," | ";" {
  const [firstLine = ""] = text.replace(BYTE_ORDER_MARK, "").split("\n", 1);
  const unquoted = firstLine
    .split('"')
    .filter((_, index) => index % 2 === 0)
    .join("");
  return unquoted.split(";").length > unquoted.split(",").length ? ";" : ",";
}

/** Rows of fields. An empty line is no row; a quoted field that nobody closed runs to the end. */
export function parseCsv(text: string, delimiter: "," | ";" = detectDelimiter(text)): string[][] {
  const rows: string[][] = [];
  let row: string[] = [];
  let field = "";
  const endRow = () => {
    row.push(withoutTextMark(field));
    if (row.length > 1 || field !== "") rows.push(row);
    row = [];
    field = "";
  };

  // Runs of plain text at once, and each sign that may mean something by itself.
  const parts = text.replace(BYTE_ORDER_MARK, "").match(/[^",;\r\n]+|[",;\r\n]/g) ?? [];
  let isQuoted = false;
  for (let index = 0; index < parts.length; index++) {
    const part = parts[index];
    if (part === '"') {
      if (isQuoted && parts[index + 1] === '"') {
        field += part;
        index += 1;
      } else isQuoted = !isQuoted;
    } else if (isQuoted) field += part;
    else if (part === delimiter) {
      row.push(withoutTextMark(field));
      field = "";
    } else if (part === "\n") endRow();
    else if (part !== "\r") field += part;
  }
  if (field !== "" || row.length > 0) endRow();
  return rows;
}
