import type { BreakdownDetail } from "#shared/reports/dashboard-details.ts";
import { counterLabel, paymentMethodLabel, staffLabel } from "#ui/figures/labels.ts";

export type BreakdownKind = BreakdownDetail["card"];
export type BreakdownRow = BreakdownDetail["rows"][number];
type Measure = "revenue" | "bills";

export function breakdownRowLabel(kind: BreakdownKind, { key, name, branchName }: BreakdownRow): string {
  if (kind === "payments") return paymentMethodLabel(key);
  return kind === "counters" ? counterLabel(key, name, branchName) : staffLabel(key, name);
}

/** The highest first. */
export const rankedRows = (rows: readonly BreakdownRow[], measure: Measure) =>
  rows.toSorted((one, other) => Number(other[measure]) - Number(one[measure]));

/** One row through the period, beside the same row in the period before. */
export const rowTrend = (
  { trend, previousTrend }: Pick<BreakdownDetail, "trend" | "previousTrend">,
  key: string,
  measure: Measure,
) =>
  trend.map((bucket, place) => {
    const before = previousTrend?.[place];
    return {
      label: bucket.label,
      value: Number(bucket[measure][key] ?? 0),
      previous: before ? Number(before[measure][key] ?? 0) : null,
    };
  });
