/*
 * Names the table reports and tells what each can be asked: a series filter, a position as of
 * today, a GST period, or filters by party and status. The helpers at the end take an id as plain
 * text and look it up in these tables. An unknown id gets the same answer as a report without the
 * feature: false, null or no keys.
 */
import { z } from "zod";
import type { GstPeriodKind } from "#shared/accounting/gst-periods.ts";

/**
 * Source of both the schema and the type. An id added here is valid at once, but has no filters or
 * special period until the tables below name it.
 */
export const REPORT_TABLE_IDS = [
  "by-cust",
  "by-item",
  "by-cat",
  "by-tag",
  "by-sp",
  "counter",
  "by-branch",
  "bill-profit",
  "estimates",
  "commission",
  "commission-item",
  "sales-ret",
  "purch-ret",
  "purch-sum",
  "purch-item",
  "purch-cat",
  "vendor-pay",
  "recv-aging",
  "pay-aging",
  "expense-rpt",
  "item-profit",
  "inv-sum",
  "item-stock",
  "inv-adj",
  "stock-mov",
  "item-sales",
  "low-stock",
  "dead-stock",
  "cust-profit",
  "cust-aging",
  "gstr2",
  "gstr3b",
  "gstr9",
  "gst-comp",
  "all-txn",
  "daybook",
] as const;
export const ReportTableIdSchema = z.enum(REPORT_TABLE_IDS);
export type ReportTableId = z.infer<typeof ReportTableIdSchema>;

/**
 * Typed by report id, so a misspelt entry does not compile.
 */
export const SERIES_FILTERABLE_REPORTS: readonly ReportTableId[] = [
  "by-cust",
  "by-item",
  "by-cat",
  "by-tag",
  "by-sp",
  "counter",
  "by-branch",
  "bill-profit",
  "item-profit",
  "cust-profit",
  "item-sales",
  "sales-ret",
  "all-txn",
  "daybook",
];

/** Positions as of today, where others cover a range of days. */
export const AS_OF_REPORTS: readonly ReportTableId[] = [
  "inv-sum",
  "item-stock",
  "low-stock",
  "cust-aging",
  "recv-aging",
  "pay-aging",
];

/**
 * A report that is not listed has no GST period, and gstReportPeriodKind answers null for it.
 */
export const GST_PERIOD_REPORTS: Partial<Record<ReportTableId, GstPeriodKind>> = {
  gstr2: "month",
  gstr3b: "month",
  gstr9: "fy",
  "gst-comp": "quarter",
};

export const COMMISSION_REPORT_STATUSES = ["unpaid", "paid", "reversed"] as const;

/**
 * In the table below `statuses` comes exactly where `keys` holds "status"; the type does not
 * enforce the pair.
 */
export interface ReportFilterSpec {
  keys: readonly ("customerIds" | "supplierIds" | "salespersonIds" | "status")[];
  /** The choices of `status`. */
  statuses?: readonly string[];
}

export const REPORT_FILTERS: Partial<Record<ReportTableId, ReportFilterSpec>> = {
  commission: { keys: ["salespersonIds", "status"], statuses: COMMISSION_REPORT_STATUSES },
  "commission-item": { keys: ["salespersonIds", "status"], statuses: COMMISSION_REPORT_STATUSES },
  "bill-profit": { keys: ["customerIds", "salespersonIds"] },
  estimates: { keys: ["customerIds", "status"], statuses: ["open", "accepted", "expired", "converted"] },
  "sales-ret": { keys: ["customerIds"] },
  "purch-ret": { keys: ["supplierIds"] },
  "purch-sum": { keys: ["supplierIds"] },
  "vendor-pay": { keys: ["supplierIds"] },
};

// The id comes from the page's address, so it may be any text.
const known = (id: string) => REPORT_TABLE_IDS.find((report) => report === id);

/**
 * Uses `some` because `includes` on a list of report ids would not accept a plain string.
 */
export const reportTakesSeriesFilter = (id: string) =>
  SERIES_FILTERABLE_REPORTS.some((report) => report === id);

export const reportIsAsOf = (id: string) => AS_OF_REPORTS.some((report) => report === id);

/**
 * The id goes through `known` first, since indexing the table with text such as "constructor"
 * would return an inherited function. A listed report gets the table's own object, which callers
 * share and should not change.
 */
export function reportFilters(id: string): ReportFilterSpec {
  const report = known(id);
  return (report && REPORT_FILTERS[report]) ?? { keys: [] };
}

export function gstReportPeriodKind(id: string): GstPeriodKind | null {
  const report = known(id);
  // An unknown id and a report without an entry both come out as undefined, which turns into null
  // here.
  return (report && GST_PERIOD_REPORTS[report]) ?? null;
}
