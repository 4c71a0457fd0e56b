import type { DashboardSlot } from "#shared/reports/dashboard-details.ts";
import type { DashboardTrendPoint } from "#shared/reports/dashboards.ts";

export const SALES_MEASURES = ["revenue", "bills", "avg"] as const;
export type SalesMeasure = (typeof SALES_MEASURES)[number];

export const averageBill = (revenue: number | string, bills: number) =>
  bills > 0 ? Number(revenue) / bills : 0;

const measured = (measure: SalesMeasure, revenue: string, bills: number) =>
  measure === "revenue" ? Number(revenue) : measure === "bills" ? bills : averageBill(revenue, bills);

/** A point's value, and that of the period before where all of it is known. */
export function trendValues(
  { revenue, bills, previousRevenue, previousBills }: DashboardTrendPoint,
  measure: SalesMeasure,
): { value: number; previous: number | null } {
  const hasPrevious = previousRevenue !== null && previousBills !== null;
  return {
    value: measured(measure, revenue, bills),
    previous: hasPrevious ? measured(measure, previousRevenue, previousBills) : null,
  };
}

/** From the first hour with a bill to the last, the empty ones between them included. */
export function openHours(byHour: readonly DashboardSlot[]): { hour: number; revenue: string }[] {
  const hours = byHour.map(({ revenue, bills }, hour) => ({ hour, revenue, bills }));
  const first = hours.findIndex(({ bills }) => bills > 0);
  const last = hours.findLastIndex(({ bills }) => bills > 0);
  return first < 0 ? [] : hours.slice(first, last + 1);
}
