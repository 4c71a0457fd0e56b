import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { isWithin } from "../engine.ts";
import type { ItemRow } from "../store.ts";
import { isOfSeriesAsked } from "../trade/sales-figures.ts";

type Cell = string | number | null;
export type Cells = Record<string, Cell>;

export interface Report {
  /** Each row has the `id` of a journal entry, which it opens. */
  drill?: "journalEntry";
  /** Its rows make no sum: tax owed and input credit, or goods that count under each of their tags. */
  hasNoTotals?: true;
  /** Their keys, in the order shown. What else a row has, such as `customerId`, is there to filter by. */
  columns: string;
  rows: (call: Call, from: string, to: string) => Cells[];
}

export const COLUMN_TYPES: Record<string, string> = {
  ...ofType("int", "billCount itemCount openInvoices openBills deliveries daysOverdue"),
  ...ofType("qty", "qty stockQty alertQty qtyDelta"),
  ...ofType("percent", "margin rate"),
  ...ofType("date", "date lastSale validUntil lastDelivery oldestInvoice nextDue"),
  ...ofType("money", "totalSales avgBill revenue cogs profit amount basis commission payable cost current"),
  ...ofType("money", "overdue outstanding stockValue taxableValue igst cgst sgst totalTax sales returns"),
  ...ofType("money", "turnover debit credit itc"),
};

/** Where the page finds the words for a column's codes. */
export const CODE_TEXTS: Record<string, string> = {
  movementType: "reports.movementType",
  status: "reports.status",
  sourceType: "accounting.source",
  docKind: "accounting.source",
  taxType: "purchasing.taxType",
  method: "common.activity.method",
  refundMethod: "common.activity.method",
  reason: "returns.compose.reasons",
};

/** What an empty cell of the column means. */
export const EMPTY_CELLS: Record<string, string> = {
  customer: "walkIn",
  salesperson: "unassigned",
  category: "uncategorised",
  tag: "untagged",
  supplier: "noSupplier",
  counter: "noCounter",
  note: "noNote",
  reference: "noReference",
  narration: "noNarration",
  refundMethod: "none",
};

function ofType(type: string, columns: string): Record<string, string> {
  return Object.fromEntries(columns.split(" ").map((column) => [column, type]));
}

const NO_LONGER = ["void", "voided", "deleted"];

/** The documents of the branches in view, as far as they still count. */
export const standing = <Row extends { branchId: string; status?: string }>(call: Call, rows: Row[]) =>
  call.inView(rows).filter(({ status = "" }) => !NO_LONGER.includes(status));

/** What customers brought back, of the invoices of the series asked for. */
export const returnsBetween = (call: Call, from: string, to: string) =>
  standing(call, call.shop.returns.all()).filter(
    ({ returnDate, billId }) =>
      isWithin(returnDate, from, to) && isOfSeriesAsked(call, call.shop.bills.find(billId)),
  );

export const categoryOf = (call: Call, item: ItemRow | undefined) =>
  call.shop.categories.get(item?.categoryId)?.name ?? null;

export function totalOf(column: string, rows: Cells[]): Cell | undefined {
  const type = COLUMN_TYPES[column];
  // A delivery of three items came once.
  if (column === "deliveries" && rows.some(({ receiptIds }) => receiptIds))
    return new Set(rows.flatMap(({ receiptIds }) => String(receiptIds).split(","))).size;
  const values = rows.map((row) => row[column] ?? 0);
  if (type === "money" && column !== "avgBill")
    return toRupees(values.reduce<bigint>((sum, value) => sum + toPaiseSigned(String(value)), 0n));
  if (type === "int") return values.reduce<number>((sum, value) => sum + Number(value), 0);
  return undefined;
}
