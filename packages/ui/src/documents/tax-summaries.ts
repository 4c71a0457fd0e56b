/*
 * Adds up document lines into two tables, one by GST rate and one by HSN code, rate and unit
 * together. Lines are first put into groups, then the printed amounts of a group are read back as
 * paise, added and formatted again.
 */
import type { DocumentLine, HsnSummaryRow, TaxSummaryRow } from "#shared/documents/data.ts";
import { toRupees } from "#shared/money/paise.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { lenientSignedPaise, moneyText } from "./display-texts.ts";

type TaxedRow = Pick<DocumentLine, "gstRate" | "taxableValue" | "cgst" | "sgst" | "igst" | "cess">;

function sumsOf(gstRate: string, rows: readonly TaxedRow[]): TaxSummaryRow {
  // The sum runs in bigint paise, so no fraction is lost to floating point.
  const sum = (field: Exclude<keyof TaxedRow, "gstRate">) =>
    moneyText(toRupees(rows.reduce((total, row) => total + lenientSignedPaise(row[field] ?? ""), 0n)));
  return {
    gstRate,
    taxableValue: sum("taxableValue"),
    cgst: sum("cgst"),
    sgst: sum("sgst"),
    igst: sum("igst"),
    cess: sum("cess"),
  };
}

const rateOf = (row: TaxedRow) => row.gstRate ?? "0%";

/**
 * Groups come out in the order in which their keys first appear, since a Map keeps insertion
 * order.
 */
function groupBy<Row>(rows: readonly Row[], keyOf: (row: Row) => string): Row[][] {
  const groups = new Map<string, Row[]>();
  for (const row of rows) {
    const group = groups.get(keyOf(row));
    if (group) group.push(row);
    else groups.set(keyOf(row), [row]);
  }
  return [...groups.values()];
}

/** Summed from the amounts as they are printed, so that the columns of a document add up. */
export function documentTaxSummaries(lines: readonly DocumentLine[]): {
  taxSummary: TaxSummaryRow[];
  hsnSummary: HsnSummaryRow[];
} {
  const taxSummary = groupBy(lines, rateOf).map((rows) => sumsOf(rows[0] ? rateOf(rows[0]) : "", rows));
  // Lines without a code still count in the rate table.
  const coded = lines.filter((line) => line.hsn);
  // Grams are not added to kilograms.
  const hsnSummary = groupBy(coded, (line) => `${line.hsn} ${rateOf(line)} ${line.uom}`).flatMap((rows) => {
    const [first] = rows;
    if (!first?.hsn) return [];
    // A quantity that is not a plain number adds 0; otherwise one such line would turn the sum
    // into NaN.
    const quantity = rows.reduce((total, line) => total + (Number(line.qty) || 0), 0);
    return [{ ...sumsOf(rateOf(first), rows), hsn: first.hsn, qty: formatQty(quantity), uom: first.uom }];
  });
  return { taxSummary, hsnSummary };
}
