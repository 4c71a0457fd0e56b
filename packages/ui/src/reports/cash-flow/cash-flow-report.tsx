import type { CashFlowResponse } from "#shared/reports/cash-statements.ts";
import { useCashFlowReport } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { BOOK_PERIOD_PRESETS, DateRangeButton, useReportPeriod } from "../frame/controls.tsx";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { formatSignedRupees, isNegative } from "../statements/amounts.ts";
import { BalanceCheckChip, BranchScopeNote, ImbalanceBanner } from "../statements/notices.tsx";
import { StatementFrame } from "../statements/statement-frame.tsx";
import { useOpenLedger } from "../statements/use-statement.ts";
import { cashFlowExport } from "./cash-flow.ts";
import { CashFlowTable } from "./cash-flow-table.tsx";

/** Where the money in cash and bank came from, and where it went. */
export function CashFlowReport() {
  const { range, button } = useReportPeriod("cash-flow", "fy");
  const read = useCashFlowReport(range);
  const { data, isCurrent } = read;
  const openLedger = useOpenLedger(data?.period);

  const shown = data?.period ?? range;
  const subtitle = formatCompactDateSpan(shown.from, shown.to);
  return (
    <StatementFrame
      title={translate("reports.cf.title")}
      subtitle={subtitle}
      file={data && (() => ({ fileBase: "cash-flow", table: cashFlowExport(data) }))}
      controls={
        <>
          <DateRangeButton {...button} presets={BOOK_PERIOD_PRESETS} guide="reports.cf.date-range" />
          {isCurrent && data && (
            <BalanceCheckChip
              balanced={data.reconciled}
              label={translate(data.reconciled ? "reports.cf.reconciled" : "reports.cf.notReconciled")}
              guide="reports.cf.reconcile-check"
            />
          )}
        </>
      }
      summary={
        <>
          <BranchScopeNote guide="reports.cf.branch-scope" />
          {data && <CashFlowFigures answer={data} caption={subtitle} />}
        </>
      }
      read={read}
      guide="reports.cf"
    >
      {(answer) => <CashFlowTable answer={answer} openLedger={openLedger} />}
    </StatementFrame>
  );
}

const CashFlowFigures = ({ answer, caption }: { answer: CashFlowResponse; caption: string }) => (
  <>
    {!answer.reconciled && (
      <ImbalanceBanner
        title={translate("reports.cf.notReconciled")}
        difference={answer.difference}
        guide="reports.cf.unreconciled-banner"
      />
    )}
    <ReportKpiGrid>
      <KpiCard
        label={translate("reports.cf.kpi.opening")}
        value={formatSignedRupees(answer.openingCash)}
        caption={caption}
        guide="reports.cf.metric-opening"
      />
      <KpiCard
        label={translate("reports.cf.kpi.operating")}
        value={formatSignedRupees(answer.operating.total)}
        isBad={isNegative(answer.operating.total)}
        caption={caption}
        guide="reports.cf.metric-operating"
      />
      <KpiCard
        label={translate("reports.cf.kpi.change")}
        value={formatSignedRupees(answer.netChange)}
        caption={caption}
        guide="reports.cf.metric-change"
      />
      <KpiCard
        main
        label={translate("reports.cf.kpi.closing")}
        value={formatSignedRupees(answer.closingCash)}
        caption={caption}
        guide="reports.cf.metric-closing"
      />
    </ReportKpiGrid>
  </>
);
