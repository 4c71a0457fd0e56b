/*
 * Serves the report tables, their export and the sales summary. A table request finds its report
 * by id, settles the dates, drops columns the person may not see, then filters, searches, sorts
 * and pages the rows, in that order. GST reports take their dates from a tax period and carry a
 * comparison of the return with the books. The sales summary works from bills directly and sets
 * its figures against an earlier span.
 */
import type { GstPeriodKind } from "#shared/accounting/gst-periods.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { gstReportPeriodKind } from "#shared/reports/report-ids.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, pageOf, sortedBy } from "../engine.ts";
import { notFound } from "../refusal.ts";
import { reportById } from "../reports/index.ts";
import {
  type Cells,
  CODE_TEXTS,
  COLUMN_TYPES,
  EMPTY_CELLS,
  returnsBetween,
  totalOf,
} from "../reports/report.ts";
import { route } from "../router.ts";
import type { BillRow } from "../store.ts";
import { dueOn, tendersOf } from "../trade/bill-money.ts";
import { reconciled, taxBooked } from "../trade/gst-books.ts";
import { gstPeriodAsked, returnAsked } from "../trade/gst-period.ts";
import { givesCredit, inwardSupplies } from "../trade/inward-supplies.ts";
import { outwardSupplies, taxOf } from "../trade/outward-supplies.ts";
import { averageOf, billsBetween, change, revenueOf } from "../trade/sales-figures.ts";
import { daysAsked } from "../trade/windows.ts";

/** The returns that carry a side of the tax, beside what the books say of it. */
const SIDES: Record<string, ("output" | "input")[]> = {
  gstr2: ["input"],
  gstr3b: ["output", "input"],
  gstr9: ["output"],
};

/**
 * The books and the return are read for the same period, so that a difference between them comes
 * from the entries and not from the dates. A report with no sides listed gets an empty
 * reconciliation.
 */
function gstFrame(call: Call, kind: GstPeriodKind, reportId: string) {
  const { registration, registrations, branchIds } = returnAsked(call);
  const asked = gstPeriodAsked(call, kind);
  const booked = taxBooked(call, branchIds, asked.from, asked.to);
  // Input tax counts just the supplies that give credit; the others would make the return look
  // larger than what can be claimed.
  const filed = {
    output: taxOf(outwardSupplies(call, asked.from, asked.to)),
    input: taxOf(inwardSupplies(call, asked.from, asked.to).filter(givesCredit)),
  };
  const reconciliation = (SIDES[reportId] ?? []).flatMap((side) =>
    reconciled(side, filed[side], booked[side]),
  );
  return { ...asked, registration, registrations, reconciliation };
}

/** Whether the filters asked for leave a row in. */
function isWanted({ query }: Call, cells: Cells): boolean {
  // The keys are names of cells and the values are comma-separated lists from the query.
  const wanted = {
    customerId: query.customerIds,
    supplierId: query.supplierIds,
    salespersonId: query.salespersonIds,
    movementType: query.movementType,
    // The rest of a commission that was paid in part is still to pay.
    status: query.status === "unpaid" ? "unpaid,partly_paid" : query.status,
  };
  // A filter that wasn't sent lets every row through. One that was sent for a cell the report
  // doesn't have leaves no rows, because the missing value matches nothing in the list.
  return Object.entries(wanted).every(
    ([cell, values]) => !values || values.split(",").includes(String(cells[cell])),
  );
}

/** What a report begins with the newest or the biggest of. */
const LEADING = ["date", "totalSales", "revenue", "outstanding", "payable", "cost"];

/**
 * A requested column counts only if it is among the visible ones; otherwise the default applies.
 * The default is the first name in LEADING that the report has, whatever the order of its columns:
 * with both revenue and cost it is revenue, descending. Without any of them it is the first
 * column, ascending.
 */
function sorted(query: Call["query"], columns: string[], rows: Cells[]) {
  const { sort = "", dir = "asc" } = query;
  const leading = LEADING.find((column) => columns.includes(column));
  const isAsked = columns.includes(sort);
  const key = isAsked ? sort : (leading ?? columns[0] ?? "");
  const order = isAsked ? dir : leading ? "desc" : "asc";
  const isText = ["text", "date", undefined].includes(COLUMN_TYPES[key]);
  // A missing number counts as lower than every other, so it comes last in a descending order and
  // first in an ascending one. A column without a known type is compared as text, ignoring case.
  const keyOf = (cells: Cells) =>
    isText ? String(cells[key] ?? "").toLowerCase() : Number(cells[key] ?? Number.NEGATIVE_INFINITY);
  // Documents are kept in the order in which they were made.
  const made = order === "desc" ? rows.toReversed() : rows;
  // Tells the client the column and direction really used, which may differ from those it asked
  // for.
  return { sort: { key, dir: order }, rows: sortedBy(made, keyOf, order) };
}

/** For those who may see what the shop earns. */
const COSTS = ["cogs", "profit", "margin", "cost", "stockValue"];

/**
 * The page and the export share all steps and differ in the end: the export gets every row and no
 * cursor.
 */
function table(call: Call, whole: boolean) {
  const id = call.param("reportId");
  const report = reportById.get(id);
  if (!report) throw notFound("That report");
  const kind = gstReportPeriodKind(id);
  const gst = kind ? gstFrame(call, kind, id) : undefined;
  // The period of a GST return replaces the days asked for, so the rows and the reconciliation
  // cover the same span.
  const { from, to } = gst ?? daysAsked(call);
  const hidden = call.may("billing.margin.view") ? [] : COSTS;
  // Cells, search, sorting and totals all work from this list. Taking a column out here keeps its
  // values from showing through any of them, for instance through a search for a certain profit.
  const columns = report.columns.split(" ").filter((column) => !hidden.includes(column));
  const { search, withTotal } = call.query;
  // A cell that the report left out becomes null, so each row has an entry for every column.
  const shown = (cells: Cells) => columns.map((column) => [column, cells[column] ?? null] as const);
  const found = report
    .rows(call, from, to)
    .filter((cells) => isWanted(call, cells))
    .filter(
      (cells) =>
        !search ||
        holds(
          shown(cells).map(([, value]) => String(value ?? "")),
          search,
        ),
    );
  const { sort, rows } = sorted(call.query, columns, found);
  // A row without an id of its own gets its place in the sorted list, counted from 0, so the same
  // row can have another id under another order.
  const reply = (cells: Cells) => ({
    id: String(cells.id ?? rows.indexOf(cells)),
    cells: Object.fromEntries(shown(cells)),
  });
  const page = whole ? { items: rows.map(reply), nextCursor: null } : pageOf(call, rows, reply);
  // Totals cover all rows that were found, not just the page sent. Columns for which there is no
  // total are dropped from the answer below.
  const totals = (report.hasNoTotals ? [] : columns).map((key) => [key, totalOf(key, found)]);
  return {
    columns: columns.map((key) => ({
      key,
      type: COLUMN_TYPES[key] ?? "text",
      sortable: true,
      nullKey: EMPTY_CELLS[key],
      labelKey: CODE_TEXTS[key],
    })),
    rows: page.items,
    totals: Object.fromEntries(totals.filter(([, total]) => total !== undefined)),
    sort,
    nextCursor: page.nextCursor,
    total: withTotal === "true" ? rows.length : undefined,
    gst,
    drill: report.drill,
  };
}

/**
 * Methods are counted once each: two cash tenders are still cash, cash with a card is split, and a
 * bill with no tender is credit.
 */
function paymentMode(bill: BillRow): string {
  const methods = new Set(tendersOf(bill).map((tender) => tender.method));
  if (methods.size > 1) return "split";
  return [...methods][0] ?? "credit";
}

function paymentStatus({ shop }: Call, bill: BillRow): string {
  // On a bill of 1000, a due of 400 is partial and a due of 1000 is unpaid.
  const due = dueOn(shop, bill);
  if (due === 0n) return "paid";
  return due < toPaise(bill.total) ? "partial" : "unpaid";
}

function salesSummary(call: Call) {
  const { from, to, previousFrom, previousTo } = daysAsked(call);
  const { salespersonId, paymentMode: mode, search } = call.query;
  const all = billsBetween(call, from, to);
  const before = billsBetween(call, previousFrom, previousTo);
  // The salesperson, mode and search narrow the rows and their total only. The metrics below are
  // taken from all bills of the span and don't move with these filters.
  const shown = all.filter(
    (bill) =>
      (!salespersonId || bill.salespersonId === salespersonId) &&
      (!mode || paymentMode(bill) === mode) &&
      (!search || holds([bill.billNumber, bill.customerName], search)),
  );
  const returned = (first: string, last: string) =>
    toRupees(returnsBetween(call, first, last).reduce((sum, made) => sum + toPaise(made.total), 0n));
  // Stays null where no change can be given, so the client can tell that from a change of 0.0.
  const delta = (now: string, then: string) => change(now, then)?.toFixed(1) ?? null;
  // Bills are turned round on a copy, as the same list is summed again below. One without an
  // invoice date shows the business day on which it was made.
  const { items: rows, nextCursor } = pageOf(call, shown.toReversed(), (bill) => ({
    billId: bill.id,
    date: bill.invoiceDate ?? businessDate(bill.createdAt),
    billNumber: bill.billNumber,
    customerName: bill.customerName,
    itemCount: bill.items.length,
    amount: bill.total,
    paymentMode: paymentMode(bill),
    paymentStatus: paymentStatus(call, bill),
  }));
  return {
    metrics: {
      totalSales: revenueOf(all),
      totalSalesDeltaPct: delta(revenueOf(all), revenueOf(before)),
      billCount: all.length,
      billCountDeltaPct: delta(String(all.length), String(before.length)),
      avgBillValue: averageOf(all),
      avgBillValueDeltaPct: delta(averageOf(all), averageOf(before)),
      returns: returned(from, to),
      returnsDeltaPct: delta(returned(from, to), returned(previousFrom, previousTo)),
    },
    rows,
    totalBillCount: shown.length,
    totalAmount: revenueOf(shown),
    nextCursor,
  };
}

export const reportRoutes = [
  route("GET /reports/table/{reportId}", "reports.view", (call) => table(call, false)),
  route("GET /reports/table/{reportId}/export", "reports.export", (call) => table(call, true)),
  route("GET /reports/sales-summary", "reports.view", salesSummary),
];
