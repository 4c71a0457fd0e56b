/*
 * Shows the headline totals of a report's answer as cards, labelled like the report's columns.
 */
import type { ReportTable } from "#shared/reports/tables.ts";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { headlineTotals, reportColumnLabel } from "./cells.ts";

/** The totals of a report that are worth a headline. */
export function TotalCards({ answer }: { answer: ReportTable }) {
  const totals = headlineTotals(answer);
  // With no headline totals nothing is drawn, so no empty grid is left above the table.
  if (totals.length === 0) return null;
  return (
    <ReportKpiGrid>
      {totals.map(({ key, value }) => (
        <KpiCard
          key={key}
          label={reportColumnLabel(key, answer.gst?.registration)}
          value={value}
          guide="reports.table.total-card"
        />
      ))}
    </ReportKpiGrid>
  );
}
