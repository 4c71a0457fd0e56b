import type { TaxCategory, TaxPolicy } from "#shared/money/gst.ts";
import { type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import { splitGstHeads } from "#shared/rules/tax-policy.ts";
import type { Call } from "../call.ts";
import { isWithin } from "../engine.ts";
import type { BillRow, Shop } from "../store.ts";
import { returnAsked } from "./gst-period.ts";
import { billsBetween, isOfSeriesAsked } from "./sales-figures.ts";

type Return = ReturnType<Shop["returns"]["all"]>[number];

export interface Taxed {
  taxable: Paise;
  igst: Paise;
  cgst: Paise;
  sgst: Paise;
}

/** A line of an invoice or of a credit note; what came back counts below zero. */
export interface Supply extends Taxed {
  bill: BillRow;
  note: Return | undefined;
  name: string;
  hsnCode: string | null;
  uom: string;
  quantity: number;
  gstRate: string;
  /** Goods that bear GST, also where the shop's scheme charges none. */
  isTaxable: boolean;
  /** Why nothing is charged on it: nil-rated, exempt or outside of GST. */
  untaxedAs: "nil" | "exempt" | "non_gst";
  total: Paise;
}

interface Line {
  uom?: string;
  quantity?: string;
  gstRate: string;
  taxableValue: string;
  taxAmount: string;
}

interface Goods {
  hsnCode?: string | null | undefined;
  taxCategory?: TaxCategory | undefined;
}

function supplyOf(
  bill: BillRow,
  line: Line,
  name: string,
  total: string,
  goods: Goods = {},
  note?: Return,
): Supply {
  const sign = note ? -1n : 1n;
  const heads = splitGstHeads(line.taxAmount, bill.supplyKind);
  return {
    bill,
    note,
    name,
    hsnCode: goods.hsnCode ?? null,
    uom: line.uom ?? "OTH",
    quantity: Number(sign) * Number(line.quantity ?? 1),
    gstRate: line.gstRate,
    isTaxable: (goods.taxCategory ?? "taxable") === "taxable",
    untaxedAs: !goods.taxCategory || goods.taxCategory === "taxable" ? "nil" : goods.taxCategory,
    taxable: sign * toPaise(line.taxableValue),
    igst: sign * toPaise(heads.igst),
    cgst: sign * toPaise(heads.cgst),
    sgst: sign * toPaise(heads.sgst),
    total: sign * toPaise(total),
  };
}

export function notesBetween(call: Call, from: string, to: string): Return[] {
  const { branchIds } = returnAsked(call);
  return call.shop.returns
    .all()
    .filter((note) => branchIds.includes(note.branchId) && isWithin(note.returnDate, from, to));
}

export const isCancelled = ({ status }: Pick<Return, "status">) =>
  status === "voided" || status === "deleted";

/**
 * What the return is about: what was sold under a scheme, and what came back of it. A shop that changes its scheme files
 * tax invoices in one return and Bills of Supply in another.
 */
export function outwardSupplies(
  call: Call,
  from: string,
  to: string,
  scheme: TaxPolicy = "regular",
): Supply[] {
  const { branchIds } = returnAsked(call);
  const bills = billsBetween(call, from, to).filter(
    ({ branchId, taxPolicy }) => branchIds.includes(branchId) && taxPolicy === scheme,
  );
  const sold = bills.flatMap((bill) => [
    ...bill.items.map((line) => supplyOf(bill, line, line.itemName, line.lineTotal, line)),
    ...bill.charges.map((charge) => supplyOf(bill, charge, charge.label, charge.total)),
  ]);
  const returned = notesBetween(call, from, to).flatMap((note) => {
    const bill = call.shop.bills.get(note.billId);
    if (bill?.taxPolicy !== scheme || isCancelled(note) || !isOfSeriesAsked(call, bill)) return [];
    return note.lines.map((line) => {
      const sold = bill.items.find(({ id }) => id === line.billItemId);
      return supplyOf(bill, line, line.itemName, line.lineTotal, sold, note);
    });
  });
  return [...sold, ...returned];
}

export const isTaxed = ({ gstRate }: Supply) => Number(gstRate) > 0;

const sumOf = <Own>(supplies: Own[], amountOf: (supply: Own) => Paise) =>
  toRupees(supplies.reduce((sum, supply) => sum + amountOf(supply), 0n));

/** Taxable value and tax, under the names of the returns' columns. */
export const taxOf = (supplies: Taxed[]) => ({
  taxableValue: sumOf(supplies, ({ taxable }) => taxable),
  igst: sumOf(supplies, ({ igst }) => igst),
  cgst: sumOf(supplies, ({ cgst }) => cgst),
  sgst: sumOf(supplies, ({ sgst }) => sgst),
  totalTax: sumOf(supplies, ({ igst, cgst, sgst }) => igst + cgst + sgst),
});

export const totalOf = (supplies: Supply[]) => sumOf(supplies, ({ total }) => total);

/** In groups of one key each, in the order in which they first occur. */
export function groupedBy<Row>(rows: Row[], keyOf: (row: Row) => string): [Row, ...Row[]][] {
  const groups = new Map<string, [Row, ...Row[]]>();
  for (const row of rows) {
    const group = groups.get(keyOf(row));
    if (group) group.push(row);
    else groups.set(keyOf(row), [row]);
  }
  return [...groups.values()];
}
