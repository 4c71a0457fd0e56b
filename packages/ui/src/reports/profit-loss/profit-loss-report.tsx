import type { ComponentProps } from "react";
import type { ProfitLossMetrics, ProfitLossResponse } from "#shared/reports/statements.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { ToggleChip } from "#ui/kit/list/toggle-chip.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { DateRangeButton, PERIOD_DATE_PRESETS, useReportPeriod } from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { formatSignedRupees, isNegative } from "../statements/amounts.ts";
import { AmountCell, ChangePctCell } from "../statements/cells.tsx";
import type { OpenLedger } from "../statements/rows.tsx";
import { DetailedChip, StatementFrame } from "../statements/statement-frame.tsx";
import { StatementTable } from "../statements/statement-table.tsx";
import { type StatementTree, useOpenLedger, useStatementTree } from "../statements/use-statement.ts";
import {
  comparisonLabel,
  findSection,
  profitLossColumns,
  profitLossExport,
  profitLossRows,
  profitLossSubtitle,
  riseIsGood,
} from "./profit-loss.ts";

/** What the shop earned and spent in a period, beside the period before. */
export function ProfitLossReport() {
  const { range, button } = useReportPeriod("profit-loss", "month");
  const [isCompared, setCompared] = useLeftState("profit-loss.compared", true);
  const tree = useStatementTree("profit-loss");
  const read = useReadAnswer(api.reports.profitLoss, range);
  const { data } = read;
  const openLedger = useOpenLedger(data?.period);

  const subtitle = data ? profitLossSubtitle(data, isCompared) : formatCompactDateSpan(range.from, range.to);
  const comparedWith = isCompared ? `: ${comparisonLabel(data?.comparisonPeriod)}` : "";
  return (
    <StatementFrame
      title={translate("reports.pl.title")}
      subtitle={subtitle}
      name="profit-loss"
      read={read}
      table={(answer) => profitLossExport(answer, isCompared, tree.isDetailed)}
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
      figures={({ metrics, comparisonPeriod }) => (
        <ReportFigures
          comparison={
            comparisonPeriod ? `${translate("reports.pl.vs")} ${comparisonLabel(comparisonPeriod)}` : ""
          }
          figures={profitLossFigures(metrics)}
          main="metric-net"
          guide="reports.pl"
        />
      )}
      guide="reports.pl"
    >
      {(answer) => (
        <ProfitLossTable answer={answer} isCompared={isCompared} tree={tree} openLedger={openLedger} />
      )}
    </StatementFrame>
  );
}

const profitLossFigures = (metrics: ProfitLossMetrics): ComponentProps<typeof ReportFigures>["figures"] => ({
  "metric-income": [
    translate("reports.pl.totalIncome"),
    formatRupees(metrics.totalIncome),
    { delta: metrics.totalIncomeDeltaPct },
  ],
  "metric-expenses": [
    translate("reports.pl.totalExpenses"),
    formatRupees(metrics.totalExpenses),
    { delta: metrics.totalExpensesDeltaPct, riseIsGood: false },
  ],
  "metric-margin": [
    translate("reports.pl.profitMargin"),
    `${metrics.profitMarginPct}%`,
    { delta: metrics.profitMarginChangePts, deltaUnit: translate("reports.pl.points") },
  ],
  "metric-net": [
    translate("reports.compare.netProfit"),
    formatSignedRupees(metrics.netProfit),
    { delta: metrics.netProfitDeltaPct, isBad: isNegative(metrics.netProfit) },
  ],
});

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
  <PlainButton
    title={title}
    aria-pressed={active}
    aria-disabled={!active || undefined}
    className={classList(
      "filter-chip filter-chip-toolbar",
      active ? "filter-chip-active" : "cursor-not-allowed text-ink-off!",
    )}
    guide={guide}
  >
    {label}
  </PlainButton>
);

interface ProfitLossTableProps {
  answer: ProfitLossResponse;
  isCompared: boolean;
  tree: StatementTree;
  openLedger: OpenLedger;
}

/** From sales down to gross profit, and on to net profit. */
function ProfitLossTable({ answer, isCompared, tree, openLedger }: ProfitLossTableProps) {
  const columns = profitLossColumns(answer, isCompared);
  return (
    <StatementTable
      columns={columns}
      rows={profitLossRows(answer)}
      tree={tree}
      openLedger={openLedger}
      cells={({ current, previous, changePct, section }) => (
        <>
          <AmountCell amount={current} />
          {columns.length > 1 && (
            <>
              <AmountCell quiet amount={previous} />
              <ChangePctCell pct={changePct} riseIsGood={riseIsGood(section)} />
            </>
          )}
        </>
      )}
    >
      {findSection(answer, "net_profit") && <MarginRow answer={answer} span={columns.length + 1} />}
    </StatementTable>
  );
}

const MarginRow = ({ answer, span }: { answer: ProfitLossResponse; span: number }) => {
  const { metrics, comparisonPeriod } = answer;
  return (
    <tr>
      <TableCell colSpan={span} className="text-ink-3">
        {translate("reports.pl.netMargin")}{" "}
        <span className="font-medium text-ink">{metrics.profitMarginPct}%</span>
        {comparisonPeriod &&
          ` · ${comparisonLabel(comparisonPeriod)} ${translate("reports.compare.marginLower")}: ${metrics.profitMarginPctPrevious}%`}
      </TableCell>
    </tr>
  );
};
