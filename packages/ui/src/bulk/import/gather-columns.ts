import { findGstSlab } from "#shared/money/gst.ts";
import { isSideOfBooks } from "../cell-values.ts";
import type { BulkGridColumn } from "../columns.ts";
import { isSameUnit } from "../items/unit-names.ts";
import { autoMapColumns, measureIn, type Table, wordsOf } from "./mapping.ts";

/** One column in the place of several; the first of them says where. */
function joinColumns(
  { headers, rows }: Table,
  [first = 0, ...others]: readonly number[],
  heading: string,
  join: (...cells: string[]) => string,
): Table {
  const change = (row: readonly string[], cell: string) =>
    headers
      .map((_, index) => (index === first ? cell : (row[index] ?? "")))
      .filter((_, index) => !others.includes(index));
  return {
    headers: change(headers, heading),
    rows: rows.map((row) =>
      change(row, join(...[first, ...others].map((place) => row[place]?.trim() ?? ""))),
    ),
  };
}

const rateOf = (text: string) => Number(text.replace(/[%\s]/g, ""));

/** 2.5 and 2.5 are 5. What doesn't fit together stays as it is, to be looked at. */
function addHalves(central: string, state: string, whole = ""): string {
  const sum = rateOf(central) + rateOf(state);
  if (sum === 0) return whole || central;
  const isWhole = rateOf(central) === rateOf(state) && (rateOf(whole) === 0 || rateOf(whole) === sum);
  return isWhole ? String(sum) : [`${central} + ${state}`, whole].filter(Boolean).join(" / ");
}

/** Lists made for invoices give a tax by its halves. Under a bare "CGST" may also stand amounts. */
function joinTaxHalves(table: Table): Table {
  const placeOf = (names: readonly string[]) =>
    table.headers.findIndex((heading) => {
      const words = wordsOf(heading);
      return (
        names.some((name) => words.includes(name)) &&
        !words.some((word) => /^(?:amt|amount|value|rs)$/.test(word))
      );
    });
  const [central, state, whole] = [placeOf(["cgst"]), placeOf(["sgst", "utgst"]), placeOf(["igst"])];
  if (central < 0 || state < 0 || central === state) return table;
  const isNamedRate = [central, state].every((place) => /%|rate|per/i.test(table.headers[place] ?? ""));
  const areRates = table.rows.every(
    (row) => findGstSlab(rateOf(row[central] ?? "") + rateOf(row[state] ?? "")) !== null,
  );
  if (!isNamedRate && !areRates) return table;
  return whole < 0
    ? joinColumns(table, [central, state], "CGST + SGST", addHalves)
    : joinColumns(table, [central, state, whole], "CGST + SGST / IGST", addHalves);
}

/** Who owes whom may stand in a column of its own. */
function joinSides(table: Table, columns: readonly BulkGridColumn[]): Table {
  const balance = autoMapColumns(table.headers, columns).indexOf("openingBalance");
  const [side] = table.headers
    .map((_, index) => index)
    .filter((index) => {
      const cells = table.rows.map((row) => row[index]?.trim()).filter(Boolean);
      return cells.length > 0 && cells.every((cell) => isSideOfBooks(cell ?? ""));
    })
    .sort((one, other) => Math.abs(one - balance) - Math.abs(other - balance));
  if (balance < 0 || side === undefined) return table;
  return joinColumns(
    table,
    [balance, side],
    table.headers[balance] ?? "",
    (amount, owner) => amount && `${amount} ${owner}`.trim(),
  );
}

/** "125.5 kg", "₹ 46.00/kg" */
const MEASURED = /^(.*\d)\s*(?:\/|per\b)?\s*([a-z]+)\.?$/i;
const isWeighed = (unit: string) => ["kg", "g", "l", "ml", "m"].some((known) => isSameUnit(unit, known));
const CURRENCIES = /^(?:rs|inr|rupees?)$/i;

/**
 * Behind a figure, or in its heading, may stand its unit: that of the item, or else the figure means something else and
 * stays as it is.
 */
function partUnits({ headers, rows: found }: Table, columns: readonly BulkGridColumn[]): Table {
  const mapping = autoMapColumns(headers, columns);
  const figures = mapping.flatMap((key, index) =>
    ["money", "qty"].includes(columns.find((column) => column.key === key)?.kind ?? "") ? [index] : [],
  );
  const measures = headers.map((heading, index) => (figures.includes(index) ? measureIn(heading).unit : ""));
  const rows = found.map((row) =>
    row.map((cell, index) => (measures[index] && /\d\s*$/.test(cell) ? `${cell} ${measures[index]}` : cell)),
  );
  const unitOf = (text = "") => {
    const [, figure = "", unit = ""] = MEASURED.exec(text.trim()) ?? [];
    return CURRENCIES.test(unit) ? { figure: "", unit: "" } : { figure, unit };
  };
  const place = mapping.indexOf("uom");
  // Beside "Stock (Box)" the rate may be that of a piece.
  const telling = figures.filter(
    (index) => mapping[index] === "sellingPrice" || !measures[index] || isWeighed(measures[index] ?? ""),
  );
  const units = rows.map(
    (row) => (place < 0 ? telling.map((index) => unitOf(row[index]).unit).find(Boolean) : row[place]) ?? "",
  );
  const parted = rows.map((row, number) =>
    row.map((cell, index) => {
      const { figure, unit } = figures.includes(index) ? unitOf(cell) : { figure: "", unit: "" };
      return unit && isSameUnit(unit, units[number] ?? "") ? figure : cell;
    }),
  );
  if (place >= 0 || units.every((unit) => unit === "")) return { headers, rows: parted };
  const widen = (row: readonly string[], cell: string) => [
    ...headers.map((_, index) => row[index] ?? ""),
    cell,
  ];
  return {
    headers: widen(headers, "Unit"),
    rows: parted.map((row, number) => widen(row, units[number] ?? "")),
  };
}

/** What a list spreads over several columns, or puts two of into one, as the grid has it. */
export function gatherColumns(table: Table, columns: readonly BulkGridColumn[]): Table {
  const has = (key: string) => columns.some((column) => column.key === key);
  const taxed = has("gstRate") ? joinTaxHalves(table) : table;
  const sided = has("openingBalance") ? joinSides(taxed, columns) : taxed;
  return has("uom") ? partUnits(sided, columns) : sided;
}
