import { findGstSlab } from "#shared/money/gst.ts";
import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { isSideOfBooks } from "../cell-values.ts";
import type { BulkGridColumn } from "../columns.ts";
import { isSameUnit } from "../items/unit-names.ts";
import { autoMapColumns, measureIn, plainName, type Table, wordsOf } from "./mapping.ts";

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

const VARIANT = /^(?:model(?:no|number)?|size|colou?r|shade|variant)$/;

/** Clothes of one name differ by size and colour: "XL · Blue" is their model. */
function joinVariants(table: Table): Table {
  const places = table.headers.flatMap((heading, index) => (VARIANT.test(plainName(heading)) ? [index] : []));
  if (places.length < 2) return table;
  const join = (...parts: string[]) => parts.filter(Boolean).join(" · ");
  return joinColumns(table, places, join(...places.map((place) => table.headers[place] ?? "")), join);
}

const OWED = /^(?:debit|dr|receivable|get|receive|collect|udha+r|lena)$/;
const HELD = /^(?:credit|cr|payable|give|pay|jama|dena)$/;

/** Who bought for 5,000 and paid 3,000 owes 2,000. */
function joinDebitAndCredit(table: Table, columns: readonly BulkGridColumn[]): Table {
  const debit = autoMapColumns(table.headers, columns).indexOf("openingBalance");
  const nameOf = (heading: string, side: RegExp) =>
    wordsOf(heading)
      .map((word) => (side.test(word) ? "side" : word))
      .join();
  const name = nameOf(table.headers[debit] ?? "", OWED);
  const credit = table.headers.findIndex((heading) => nameOf(heading, HELD) === name);
  if (!name.includes("side") || credit < 0 || credit === debit) return table;
  return joinColumns(table, [debit, credit], table.headers[debit] ?? "", (owed = "", held = "") => {
    const [toGet, toGive] = [readAmount(owed), readAmount(held)];
    if (toGive.is === "empty" || (toGive.is === "value" && Number(toGive.value) === 0)) return owed;
    if (toGet.is === "unfinished" || toGive.is === "unfinished") return `${owed} / ${held}`;
    const balance = (toGet.is === "value" ? Number(toGet.value) : 0) - Number(toGive.value);
    return `${Math.abs(balance).toFixed(2)} ${balance < 0 ? "Cr" : "Dr"}`;
  });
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
  const isOpen = (index: number, unit = "") =>
    place < 0 && mapping[index] === "openingStock" && isSameUnit(unit, "dozen");
  const parted = rows.map((row, number) =>
    row.map((cell, index) => {
      // Beside a "Rate per dozen" a stock of 10 may be ten pieces.
      if (isOpen(index, units[number]) && /\d$/.test(cell.trim())) return `${cell} ?`;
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

/** On paper a long list stands in two halves side by side: "Item, Rate, Item, Rate". */
function joinHalves({ headers, rows }: Table): Table {
  const names = headers.map(plainName);
  const width = names.findIndex(
    (_, start) =>
      start > 1 &&
      names[start] &&
      Array.from(
        { length: Math.ceil(names.length / start) * start - start },
        (__, index) => (names[index] ?? "") === (names[index + start] ?? ""),
      ).every(Boolean),
  );
  if (width < 0) return { headers, rows };
  const starts = headers.flatMap((_, index) => (index % width === 0 ? [index] : []));
  return {
    headers: headers.slice(0, width),
    rows: starts.flatMap((start) => rows.map((row) => row.slice(start, start + width))),
  };
}

/** What a list spreads over several columns, or puts two of into one, as the grid has it. */
export function gatherColumns(found: Table, columns: readonly BulkGridColumn[]): Table {
  const table = joinHalves(found);
  const has = (key: string) => columns.some((column) => column.key === key);
  const told = has("model") ? joinVariants(table) : table;
  const taxed = has("gstRate") ? joinTaxHalves(told) : told;
  const sided = has("openingBalance") ? joinSides(joinDebitAndCredit(taxed, columns), columns) : taxed;
  return has("uom") ? partUnits(sided, columns) : sided;
}
