import type { InsightComparison } from "#shared/reports/insights.ts";
import { addDays, businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";

export interface Window {
  from: string;
  to: string;
  previousFrom: string;
  previousTo: string;
  comparison: InsightComparison;
  partial: boolean;
}

export const daysBetween = (from: string, to: string) =>
  Math.round((Date.parse(to) - Date.parse(from)) / 86_400_000);

/** How far back the same days lie, and what the comparison is called. */
const COMPARISONS: Record<
  string,
  [comparison: InsightComparison, back: { days: number } | { months: number }]
> = {
  today: ["dod", { days: 1 }],
  yesterday: ["dod", { days: 1 }],
  "this-week": ["wow", { days: 7 }],
  "last-week": ["wow", { days: 7 }],
  "this-month": ["mom", { months: 1 }],
  "last-month": ["mom", { months: 1 }],
  "this-quarter": ["qoq", { months: 3 }],
  "last-quarter": ["qoq", { months: 3 }],
  "this-year": ["yoy", { months: 12 }],
  "last-year": ["yoy", { months: 12 }],
};

/** The days that a dashboard's period covers, and those that it is compared with. */
export function windowOf(today: string, query: Record<string, string>, standard: string): Window {
  const period = query.period ?? standard;
  const [from, to] = daysOf(today, period, query.from ?? today, query.to ?? today);
  const [comparison, back] = COMPARISONS[period] ?? ["same-period", spanOf(from, to)];
  const earlier = (day: string) =>
    "days" in back ? addDays(day, -back.days) : monthsBefore(day, back.months);
  return {
    from,
    to,
    previousFrom: query.compareFrom ?? earlier(from),
    previousTo: query.compareTo ?? earlier(to),
    comparison,
    partial: to === today,
  };
}

/** Days from the first of a month on are held against months, all others against as many days. */
function spanOf(from: string, to: string): { days: number } | { months: number } {
  if (!from.endsWith("-01")) return { days: daysBetween(from, to) + 1 };
  const [firstYear = 0, firstMonth = 0] = from.split("-").map(Number);
  const [lastYear = 0, lastMonth = 0] = to.split("-").map(Number);
  return { months: (lastYear - firstYear) * 12 + lastMonth - firstMonth + 1 };
}

/** The same day of an earlier month; the end of a month stays the end of one. */
function monthsBefore(date: string, months: number): string {
  const [year = 0, month = 1, day = 1] = date.split("-").map(Number);
  const lastDay = (of: number) => new Date(Date.UTC(year, of, 0)).getUTCDate();
  const most = lastDay(month - months);
  const same = day === lastDay(month) ? most : Math.min(day, most);
  return new Date(Date.UTC(year, month - 1 - months, same)).toISOString().slice(0, 10);
}

/** A report's days: this month unless it names others. */
export const daysAsked = ({ now, query }: Call): Window =>
  windowOf(businessDate(now), query, query.from ? "" : "this-month");

function daysOf(today: string, period: string, from: string, to: string): [from: string, to: string] {
  const [year = 0, month = 1] = today.split("-").map(Number);
  const day = (months: number, date = 1) => new Date(Date.UTC(year, months, date)).toISOString().slice(0, 10);
  const sunday = addDays(today, -new Date(`${today}T00:00Z`).getUTCDay());
  const quarter = Math.floor((month - 1) / 3) * 3;
  const periods: Record<string, [string, string]> = {
    today: [today, today],
    yesterday: [addDays(today, -1), addDays(today, -1)],
    "this-week": [sunday, today],
    "last-week": [addDays(sunday, -7), addDays(sunday, -1)],
    "this-month": [day(month - 1), today],
    "last-month": [day(month - 2), day(month - 1, 0)],
    "this-quarter": [day(quarter), today],
    "last-quarter": [day(quarter - 3), day(quarter, 0)],
    "this-year": [day(0), today],
    "last-year": [day(-12), day(0, 0)],
  };
  return periods[period] ?? [from, to];
}
