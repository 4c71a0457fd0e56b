import type { TrendGrain } from "#shared/reports/dashboards.ts";
import type { InsightComparison } from "#shared/reports/insights.ts";
import { BUSINESS_UTC_OFFSET_MINUTES, monthShortName, shopTime } from "#shared/rules/business-date.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";

/** Bills that were not made at a counter of the shop. */
const WEB_COUNTER_CODE = "W";
const NO_COUNTER_CODE = "none";
/** Bills that no person made. */
const SYSTEM_STAFF_KEY = "unknown";

/** 09:00 */
export const hourLabel = (hour: number) => `${String(hour).padStart(2, "0")}:00`;

const WEEKDAYS = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];
export const weekdayLabel = (index: number) => WEEKDAYS[index] ?? "";

/** Labels a point of a trend: "2025-09-05T14" is 14:00, "2025-09-05" is 05 Sep, "2025-09" is Sep 2025. */
export function bucketLabel(label: string, grain: TrendGrain): string {
  if (grain === "hour") return hourLabel(Number(label.slice(11, 13)));
  if (grain === "day") return formatCellDate(label);
  const [year, month] = label.split("-");
  return `${monthShortName(Number(month) - 1)} ${year}`;
}

/** Whether the hour or day of a trend has not begun. */
export function isToCome(label: string, now = shopTime().getTime()): boolean {
  const time = new Date(now + BUSINESS_UTC_OFFSET_MINUTES * 60_000).toISOString();
  return label > time.slice(0, label.length);
}

export const comparisonLabel = (comparison: InsightComparison) =>
  comparison === "none" ? undefined : translate(`analytics.vs.${comparison}`);

/** In a shop with several branches the code follows the branch in the key. */
export function counterLabel(key: string, name: string | null, branchName?: string): string {
  const code = branchName === undefined ? key : key.slice(key.indexOf(":") + 1);
  const label = name || unnamedCounter(code);
  return branchName === undefined ? label : `${branchName} · ${label}`;
}

function unnamedCounter(code: string): string {
  if (code === WEB_COUNTER_CODE) return translate("analytics.counter.online");
  if (code === NO_COUNTER_CODE) return translate("analytics.counter.none");
  return translate("analytics.counter.code", { code });
}

export const staffLabel = (key: string, name: string | null) =>
  name || translate(key === SYSTEM_STAFF_KEY ? "analytics.staff.system" : "analytics.staff.unnamed");

/** A method that we have no word for is shown as it came. */
export const paymentMethodLabel = (method: string) =>
  findText(`analytics.method.${method.toLowerCase()}`) ?? method;

/** A part of the whole as "33%". */
export const sharePercent = (part: number, total: number) =>
  total > 0 ? `${Math.round((part / total) * 100)}%` : "—";

export const lastSoldText = (days: number | null) =>
  days === null ? translate("analytics.perf.neverSold") : translate("analytics.perf.daysAgo", { days });

export const sumOf = <Row>(rows: readonly Row[], amountOf: (row: Row) => number | string) =>
  rows.reduce((sum, row) => sum + Number(amountOf(row)), 0);
