import { Fragment } from "react";
import { type BalanceSheetResponse, BS_SIDES } from "#shared/reports/statements.ts";
import { businessToday, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useBalanceSheetReport } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateRangeButton, PERIOD_DATE_PRESETS, useReportPeriod } from "../frame/controls.tsx";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { AmountCell } from "../statements/cells.tsx";
import { formatSignedRupees } from "../statements/lines.ts";
import { BalanceCheckChip, BranchScopeNote, ImbalanceBanner } from "../statements/notices.tsx";
import {
  type OpenLedger,
  StatementGroupRow,
  StatementSectionRow,
  StatementTotalRow,
  StatementTreeRows,
} from "../statements/rows.tsx";
import { DetailedChip, StatementFrame } from "../statements/statement-frame.tsx";
import { StatementTable } from "../statements/statement-table.tsx";
import { type StatementTree, useOpenLedger, useStatementTree } from "../statements/use-statement.ts";
import { balanceSheetExport, capitalTotal, outsideLiabilities, sideTotal } from "./balance-sheet.ts";

const asAt = (date: string) => `${translate("reports.statement.asAt")} ${formatDayMonthYear(date)}`;

/** What the shop owns and owes on one day. */
export function BalanceSheetReport() {
  const { range, button } = useReportPeriod("balance-sheet", "month");
  const tree = useStatementTree("balance-sheet");
  const asOf = range.to ?? businessToday();
  const read = useBalanceSheetReport({ asOf });
  const { data, isCurrent } = read;
  const openLedger = useOpenLedger(data && { to: data.asOf });

  const subtitle = asAt(data?.asOf ?? asOf);
  return (
    <StatementFrame
      title={translate("reports.bs.title")}
      subtitle={subtitle}
      file={data && (() => ({ fileBase: "balance-sheet", table: balanceSheetExport(data, tree.isDetailed) }))}
      controls={
        <>
          <DateRangeButton
            {...button}
            label={asAt(asOf)}
            presets={PERIOD_DATE_PRESETS}
            guide="reports.bs.as-of"
          />
          <DetailedChip tree={tree} guide="reports.bs.detailed" />
          {isCurrent && data && (
            <BalanceCheckChip
              balanced={data.balanced}
              label={translate(data.balanced ? "reports.bs.balanced" : "reports.bs.notBalanced")}
              guide="reports.bs.balance-check"
            />
          )}
        </>
      }
      summary={
        <>
          <BranchScopeNote guide="reports.bs.branch-scope" />
          {data && <BalanceSheetFigures answer={data} caption={subtitle} />}
        </>
      }
      read={read}
      guide="reports.bs"
    >
      {(answer) => <BalanceSheetTable answer={answer} tree={tree} openLedger={openLedger} />}
    </StatementFrame>
  );
}

function BalanceSheetFigures({ answer, caption }: { answer: BalanceSheetResponse; caption: string }) {
  const { balanced, difference, totalAssets, retainedEarnings, financialYear } = answer;
  return (
    <>
      {!balanced && (
        <ImbalanceBanner
          title={translate("reports.bs.notBalanced")}
          difference={difference}
          guide="reports.bs.imbalance-banner"
        />
      )}
      <ReportKpiGrid>
        <KpiCard
          label={translate("reports.bs.capital")}
          value={formatSignedRupees(capitalTotal(answer))}
          caption={caption}
          guide="reports.bs.metric-capital"
        />
        <KpiCard
          label={translate("reports.bs.outsideLiabilities")}
          value={formatSignedRupees(outsideLiabilities(answer))}
          caption={caption}
          guide="reports.bs.metric-liabilities"
        />
        <KpiCard
          label={translate("reports.bs.profitThisYear")}
          value={formatSignedRupees(retainedEarnings.currentYear)}
          caption={financialYear.label}
          guide="reports.bs.metric-profit"
        />
        <KpiCard
          main
          label={translate("reports.bs.totalAssets")}
          value={formatSignedRupees(totalAssets)}
          caption={caption}
          guide="reports.bs.metric-assets"
        />
      </ReportKpiGrid>
    </>
  );
}

interface BalanceSheetTableProps {
  answer: BalanceSheetResponse;
  tree: StatementTree;
  openLedger: OpenLedger;
}

const BalanceSheetTable = ({ answer, tree, openLedger }: BalanceSheetTableProps) => (
  <StatementTable columns={[{ id: "current", label: translate("reports.statement.colAmount") }]}>
    {BS_SIDES.map((side) => (
      <Fragment key={side}>
        <StatementSectionRow label={translate(`reports.bs.side.${side}`)} span={2} />
        {answer.sections
          .filter((section) => section.side === side)
          .map(({ key, name, total, lines }) => (
            <Fragment key={key}>
              <StatementGroupRow label={name}>
                <AmountCell amount={total} />
              </StatementGroupRow>
              <StatementTreeRows
                lines={lines}
                tree={tree}
                openLedger={openLedger}
                amounts={({ balance }) => <AmountCell amount={balance} />}
              />
            </Fragment>
          ))}
        <StatementTotalRow label={translate(`reports.bs.total.${side}`)}>
          <AmountCell amount={sideTotal(answer)[side]} isBad={side === "assets" && !answer.balanced} />
        </StatementTotalRow>
      </Fragment>
    ))}
  </StatementTable>
);
