import { Fragment } from "react";
import { type BalanceSheetResponse, BS_SIDES } from "#shared/reports/statements.ts";
import { businessToday, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateRangeButton, PERIOD_DATE_PRESETS, useReportPeriod } from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { formatSignedRupees } from "../statements/amounts.ts";
import { AmountCell } from "../statements/cells.tsx";
import { ImbalanceBanner } from "../statements/notices.tsx";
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
  const read = useReadAnswer(api.reports.balanceSheet, { asOf });
  const openLedger = useOpenLedger(read.data && { to: read.data.asOf });
  const subtitle = asAt(read.data?.asOf ?? asOf);
  return (
    <StatementFrame
      name="balance-sheet"
      title={translate("reports.bs.title")}
      subtitle={subtitle}
      read={read}
      table={(answer) => balanceSheetExport(answer, tree.isDetailed)}
      controls={
        <>
          <DateRangeButton
            {...button}
            label={asAt(asOf)}
            presets={PERIOD_DATE_PRESETS}
            guide="reports.bs.as-of"
          />
          <DetailedChip tree={tree} guide="reports.bs.detailed" />
        </>
      }
      check={({ balanced }) => ({
        balanced,
        label: translate(balanced ? "reports.bs.balanced" : "reports.bs.notBalanced"),
      })}
      figures={(answer) => <BalanceSheetFigures answer={answer} caption={subtitle} />}
      guide="reports.bs"
    >
      {(answer) => <BalanceSheetTable answer={answer} tree={tree} openLedger={openLedger} />}
    </StatementFrame>
  );
}

const BalanceSheetFigures = ({ answer, caption }: { answer: BalanceSheetResponse; caption: string }) => (
  <>
    {!answer.balanced && (
      <ImbalanceBanner
        title={translate("reports.bs.notBalanced")}
        difference={answer.difference}
        guide="reports.bs.imbalance-banner"
      />
    )}
    <ReportFigures
      caption={caption}
      figures={{
        "metric-capital": [translate("reports.bs.capital"), formatSignedRupees(capitalTotal(answer))],
        "metric-liabilities": [
          translate("reports.bs.outsideLiabilities"),
          formatSignedRupees(outsideLiabilities(answer)),
        ],
        "metric-profit": [
          translate("reports.bs.profitThisYear"),
          formatSignedRupees(answer.retainedEarnings.currentYear),
          { caption: answer.financialYear.label },
        ],
        "metric-assets": [translate("reports.bs.totalAssets"), formatSignedRupees(answer.totalAssets)],
      }}
      main="metric-assets"
      guide="reports.bs"
    />
  </>
);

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
