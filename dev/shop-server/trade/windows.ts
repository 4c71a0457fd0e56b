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

const COMPARISONS: Record<string, InsightComparison> = { today: "dod", yesterday: "dod", "last-week": "wow" };

/** The days that a dashboard's period covers, and as many days before them to compare with. */
export function windowOf(today: string, query: Record<string, string>, standard: string): Window {
  const period = query.period ?? standard;
  const [from, to] = daysOf(today, period, query.from ?? today, query.to ?? today);
  const length = Math.round((Date.parse(to) - Date.parse(from)) / 86_400_000) + 1;
  return {
    from,
    to,
    previousFrom: addDays(from, -length),
    previousTo: addDays(from, -1),
    comparison: COMPARISONS[period] ?? "same-period",
    partial: to === today,
  };
}

/** A report's days: this month unless it names others. */
export const daysAsked = ({ now, query }: Call): Window =>
  windowOf(businessDate(now), query, query.from ? "" : "this-month");

function daysOf(today: string, period: string, from: string, to: string): [from: string, to: string] {
  const [year = 0, month = 1] = today.split("-").map(Number);
  const day = (months: number, date = 1) => new Date(Date.UTC(year, months, date)).toISOString().slice(0, 10);
  const monday = addDays(today, -((new Date(`${today}T00:00Z`).getUTCDay() + 6) % 7));
  const quarter = Math.floor((month - 1) / 3) * 3;
  const april = month >= 4 ? 3 : -9;
  const periods: Record<string, [string, string]> = {
    today: [today, today],
    yesterday: [addDays(today, -1), addDays(today, -1)],
    "this-week": [monday, today],
    "last-week": [addDays(monday, -7), addDays(monday, -1)],
    "this-month": [day(month - 1), today],
    "last-month": [day(month - 2), day(month - 1, 0)],
    "this-quarter": [day(quarter), today],
    "last-quarter": [day(quarter - 3), day(quarter, 0)],
    "this-year": [day(april), today],
    "last-year": [day(april - 12), day(april, 0)],
  };
  return periods[period] ?? [from, to];
}
