import { useTrialBalanceReport } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { BOOK_PERIOD_PRESETS, DateRangeButton, useReportPeriod } from "../frame/controls.tsx";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { DetailedChip } from "../statements/detailed-chip.tsx";
import { BalanceCheckChip, BranchScopeNote } from "../statements/notices.tsx";
import { StatementFrame } from "../statements/statement-frame.tsx";
import { useOpenLedger, useStatementTree } from "../statements/use-statement.ts";
import { accountCount, trialBalanceExport } from "./trial-balance.ts";
import { TrialBalanceTable } from "./trial-balance-table.tsx";

/** Every account that moved or holds something, and whether debits equal credits. */
export function TrialBalanceReport() {
  const { range, button } = useReportPeriod("trial-balance", "fy");
  const tree = useStatementTree("trial-balance");
  const read = useTrialBalanceReport(range);
  const { data, isCurrent } = read;
  const openLedger = useOpenLedger(data?.period);

  const shown = data?.period ?? range;
  const subtitle = formatCompactDateSpan(shown.from, shown.to);
  return (
    <StatementFrame
      title={translate("reports.tb.title")}
      subtitle={subtitle}
      file={data && (() => ({ fileBase: "trial-balance", table: trialBalanceExport(data, tree.isDetailed) }))}
      controls={
        <>
          <DateRangeButton {...button} presets={BOOK_PERIOD_PRESETS} guide="reports.tb.date-range" />
          <DetailedChip tree={tree} guide="reports.tb.detailed" />
          {isCurrent && data && (
            <BalanceCheckChip
              balanced={data.isBalanced}
              label={translate(data.isBalanced ? "reports.tb.balanced" : "reports.tb.notBalanced")}
              guide="reports.tb.balance-check"
            />
          )}
        </>
      }
      summary={
        <>
          <BranchScopeNote guide="reports.tb.branch-scope" />
          {data && (
            <ReportKpiGrid>
              <KpiCard
                label={translate("reports.tb.totalDebit")}
                value={formatRupees(data.totals.debit)}
                caption={subtitle}
                guide="reports.tb.metric-debit"
              />
              <KpiCard
                label={translate("reports.tb.totalCredit")}
                value={formatRupees(data.totals.credit)}
                caption={subtitle}
                guide="reports.tb.metric-credit"
              />
              <KpiCard
                label={translate("reports.tb.accounts")}
                value={String(accountCount(data))}
                caption={translate("reports.tb.accountsCaption")}
                guide="reports.tb.metric-accounts"
              />
            </ReportKpiGrid>
          )}
        </>
      }
      read={read}
      guide="reports.tb"
    >
      {(answer) => <TrialBalanceTable answer={answer} tree={tree} openLedger={openLedger} />}
    </StatementFrame>
  );
}
