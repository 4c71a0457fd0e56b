import { z } from "zod";
import { Uuid } from "#shared/commerce/fields.ts";
import {
  financialYearStartYear,
  formatDateIN,
  monthShortName,
  twoDigits,
} from "#shared/rules/business-date.ts";

export const GST_PERIOD_KINDS = ["month", "quarter", "fy"] as const;
export const GstPeriodKindSchema = z.enum(GST_PERIOD_KINDS);
export type GstPeriodKind = z.infer<typeof GstPeriodKindSchema>;

export const MONTH_RE = /^(\d{4})-(0[1-9]|1[0-2])$/;
export const QUARTER_RE = /^(\d{4})-Q([1-4])$/;
export const FY_RE = /^FY(\d{4})-(\d{2})$/;

export interface GstPeriodBounds {
  kind: GstPeriodKind;
  from: string;
  to: string;
  /** 1, 3 or 12 month keys in calendar order. */
  months: string[];
}

export const monthKey = (year: number, month: number) => `${year}-${twoDigits(month)}`;

export const lastDay = (year: number, month: number) => new Date(Date.UTC(year, month, 0)).getUTCDate();

/** Month keys in a row; a month past December runs on into the next year. */
export function run(year: number, month: number, count: number): string[] {
  return Array.from({ length: count }, (_, index) => {
    const shifted = month - 1 + index;
    return monthKey(year + Math.floor(shifted / 12), (shifted % 12) + 1);
  });
}

export function boundsOf(kind: GstPeriodKind, months: string[]): GstPeriodBounds {
  const last = months.at(-1) ?? "";
  const [year, month] = yearAndMonth(last);
  return { kind, from: `${months[0]}-01`, to: `${last}-${lastDay(year, month)}`, months };
}

function yearAndMonth(date: string): [number, number] {
  return [Number(date.slice(0, 4)), Number(date.slice(5, 7))];
}

/** A month "2026-09", a quarter "2026-Q2" or a financial year "FY2026-27"; both count from April. */
export function parseGstPeriod(period: string): GstPeriodBounds | null {
  if (MONTH_RE.test(period)) return boundsOf("month", [period]);
  const [, quarterYear, quarter] = QUARTER_RE.exec(period) ?? [];
  if (quarter) return boundsOf("quarter", run(Number(quarterYear), 1 + Number(quarter) * 3, 3));
  const startYear = Number(FY_RE.exec(period)?.[1] ?? 0);
  return startYear && fyPeriodKey(startYear) === period ? boundsOf("fy", run(startYear, 4, 12)) : null;
}

export const GstPeriodSchema = z
  .string()
  .refine((period) => parseGstPeriod(period) !== null, "Not a GST return period");

export const fyPeriodKey = (startYear: number) => `FY${startYear}-${twoDigits((startYear + 1) % 100)}`;

/** The choices of a period picker, newest first, beginning with the period that holds the date. */
export function recentGstPeriods(kind: GstPeriodKind, date: string): string[] {
  const [year, month] = yearAndMonth(date);
  const startYear = financialYearStartYear(date);
  if (kind === "month") return run(year - 1, month, 13).reverse();
  if (kind === "fy") return [0, 1, 2, 3].map((before) => fyPeriodKey(startYear - before));
  const current = startYear * 4 + Math.floor(((month + 8) % 12) / 3);
  return Array.from({ length: 8 }, (_, before) => {
    const quarter = current - before;
    return `${Math.floor(quarter / 4)}-Q${(quarter % 4) + 1}`;
  });
}

/** The return being filed: the last month or quarter that closed, but the year in progress. */
export function defaultGstPeriod(kind: GstPeriodKind, date: string): string {
  const [current = "", previous = ""] = recentGstPeriods(kind, date);
  return kind === "fy" ? current : previous;
}

export function monthPeriodLabel(month: string): string {
  const day = new Date(`${month}-01T00:00:00Z`);
  return formatDateIN(day, { month: "short", year: "numeric", timeZone: "UTC" });
}

/** "Sep 2026", "Apr–Jun 2026" or "FY 2026-27"; a text that is no period stays as it is. */
export function gstPeriodLabel(period: string): string {
  const bounds = parseGstPeriod(period);
  if (!bounds) return period;
  if (bounds.kind === "fy") return `FY ${period.slice(2)}`;
  const [first = "", , last] = bounds.months;
  if (!last) return monthPeriodLabel(first);
  return `${monthShortName(yearAndMonth(first)[1] - 1)}–${monthPeriodLabel(last)}`;
}

export const GstRegistrationRefSchema = z.object({
  id: Uuid,
  gstin: z.string().nullable(),
  state: z.string().nullable(),
  /** "regular", "composition" or "unregistered". */
  scheme: z.string(),
});
export type GstRegistrationRef = z.infer<typeof GstRegistrationRefSchema>;

/** One head of a GST report beside the books. */
export const GstReconciliationRowSchema = z.object({
  side: z.enum(["output", "input"]),
  head: z.enum(["cgst", "sgst", "igst"]),
  report: z.string(),
  books: z.string(),
  difference: z.string(),
});
export type GstReconciliationRow = z.infer<typeof GstReconciliationRowSchema>;

/** What every GST working paper says about its period and registration. */
export const GstReportMetaSchema = z.object({
  period: z.string(),
  kind: GstPeriodKindSchema,
  from: z.string(),
  to: z.string(),
  /** Partial: a branch of this registration is out of view, so the figures are not the whole return's. */
  registration: GstRegistrationRefSchema.extend({ partial: z.boolean() }),
  registrations: z.array(GstRegistrationRefSchema),
  reconciliation: z.array(GstReconciliationRowSchema),
});
export type GstReportMeta = z.infer<typeof GstReportMetaSchema>;
