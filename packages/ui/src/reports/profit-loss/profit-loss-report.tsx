import type { ProfitLossMetrics } from "#shared/reports/statements.ts";
import { useProfitLossReport } from "#ui/data/reports.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { ToggleChip } from "#ui/kit/list/toggle-chip.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { DateRangeButton, PERIOD_DATE_PRESETS, useReportPeriod } from "../frame/controls.tsx";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { formatSignedRupees, isNegative } from "../statements/amounts.ts";
import { DetailedChip } from "../statements/detailed-chip.tsx";
import { StatementFrame } from "../statements/statement-frame.tsx";
import { useOpenLedger, useStatementTree } from "../statements/use-statement.ts";
import { comparisonLabel, profitLossExport, profitLossSubtitle } from "./profit-loss.ts";
import { ProfitLossTable } from "./profit-loss-table.tsx";

/** What the shop earned and spent in a period, beside the period before. */
export function ProfitLossReport() {
  const { range, button } = useReportPeriod("profit-loss", "month");
  const [isCompared, setCompared] = useLeftState("profit-loss.compared", true);
  const tree = useStatementTree("profit-loss");
  const read = useProfitLossReport(range);
  const { data } = read;
  const openLedger = useOpenLedger(data?.period);

  const subtitle = data ? profitLossSubtitle(data, isCompared) : formatCompactDateSpan(range.from, range.to);
  const comparedWith = isCompared ? `: ${comparisonLabel(data?.comparisonPeriod)}` : "";
  return (
    <StatementFrame
      title={translate("reports.pl.title")}
      subtitle={subtitle}
      file={
        data &&
        (() => ({ fileBase: "profit-loss", table: profitLossExport(data, isCompared, tree.isDetailed) }))
      }
      controls={
        <>
          <DateRangeButton {...button} presets={PERIOD_DATE_PRESETS} guide="reports.pl.date-range" />
          <ToggleChip
            icon="compareAxes"
            label={translate("reports.pl.compare") + comparedWith}
            active={isCompared}
            onClick={() => setCompared(!isCompared)}
            guide="reports.pl.compare"
          />
          <DetailedChip tree={tree} guide="reports.pl.detailed" />
          <ToolbarDivider />
          <AccountingBasis />
        </>
      }
      summary={
        data && (
          <ProfitLossFigures
            metrics={data.metrics}
            comparison={
              data.comparisonPeriod
                ? `${translate("reports.pl.vs")} ${comparisonLabel(data.comparisonPeriod)}`
                : ""
            }
          />
        )
      }
      read={read}
      guide="reports.pl"
    >
      {(answer) => (
        <ProfitLossTable answer={answer} isCompared={isCompared} tree={tree} openLedger={openLedger} />
      )}
    </StatementFrame>
  );
}

function ProfitLossFigures({ metrics, comparison }: { metrics: ProfitLossMetrics; comparison: string }) {
  return (
    <ReportKpiGrid>
      <KpiCard
        label={translate("reports.pl.totalIncome")}
        value={formatRupees(metrics.totalIncome)}
        delta={metrics.totalIncomeDeltaPct}
        comparison={comparison}
        guide="reports.pl.metric-income"
      />
      <KpiCard
        label={translate("reports.pl.totalExpenses")}
        value={formatRupees(metrics.totalExpenses)}
        delta={metrics.totalExpensesDeltaPct}
        riseIsGood={false}
        comparison={comparison}
        guide="reports.pl.metric-expenses"
      />
      <KpiCard
        label={translate("reports.pl.profitMargin")}
        value={`${metrics.profitMarginPct}%`}
        delta={metrics.profitMarginChangePts}
        deltaUnit={translate("reports.pl.points")}
        comparison={comparison}
        guide="reports.pl.metric-margin"
      />
      <KpiCard
        main
        label={translate("reports.pl.netProfit")}
        value={formatSignedRupees(metrics.netProfit)}
        isBad={isNegative(metrics.netProfit)}
        delta={metrics.netProfitDeltaPct}
        comparison={comparison}
        guide="reports.pl.metric-net"
      />
    </ReportKpiGrid>
  );
}

/** The books record a sale when its bill is finalized; another basis cannot be had yet. */
const AccountingBasis = () => (
  <span className="inline-flex gap-1">
    <SegmentButton label={translate("reports.pl.accrual")} active guide="reports.pl.basis-accrual" />
    <SegmentButton
      label={translate("reports.pl.cashBasis")}
      title={translate("reports.pl.cashBasisDeferred")}
      guide="reports.pl.basis-cash"
    />
  </span>
);

interface SegmentButtonProps {
  label: string;
  title?: string;
  active?: boolean;
  guide: string;
}

const SegmentButton = ({ label, title, active = false, guide }: SegmentButtonProps) => (
  <button
    type="button"
    title={title}
    aria-pressed={active}
    aria-disabled={!active || undefined}
    className={classList(
      "filter-chip filter-chip-toolbar",
      active ? "filter-chip-active" : "cursor-not-allowed text-ink-off!",
    )}
    {...guideId(guide)}
  >
    {label}
  </button>
);
