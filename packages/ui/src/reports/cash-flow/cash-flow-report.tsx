import { Fragment } from "react";
import type { CashFlowLine, CashFlowResponse } from "#shared/reports/cash-statements.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TableCell } from "#ui/kit/list/table.tsx";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { isZeroAmount } from "#ui/lib/money-format.ts";
import { BOOK_PERIOD_PRESETS, DateRangeButton, useReportPeriod } from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { formatSignedRupees, isNegative } from "../statements/amounts.ts";
import { AmountCell } from "../statements/cells.tsx";
import { EXPORT_INDENT } from "../statements/lines.ts";
import { ImbalanceBanner } from "../statements/notices.tsx";
import {
  type OpenLedger,
  StatementLinkRow,
  StatementNetRow,
  StatementSectionRow,
  StatementTotalRow,
} from "../statements/rows.tsx";
import { StatementFrame } from "../statements/statement-frame.tsx";
import { StatementTable } from "../statements/statement-table.tsx";
import { useOpenLedger } from "../statements/use-statement.ts";

/** Where the money in cash and bank came from, and where it went. */
export function CashFlowReport() {
  const { range, button } = useReportPeriod("cash-flow", "fy");
  const read = useReadAnswer(api.reports.cashFlow, range);
  const { from, to } = read.data?.period ?? range;
  const openLedger = useOpenLedger(read.data?.period);
  const subtitle = formatCompactDateSpan(from, to);
  return (
    <StatementFrame
      name="cash-flow"
      title={translate("reports.cf.title")}
      subtitle={subtitle}
      read={read}
      table={cashFlowExport}
      controls={<DateRangeButton {...button} presets={BOOK_PERIOD_PRESETS} guide="reports.cf.date-range" />}
      check={({ reconciled }) => ({
        balanced: reconciled,
        label: translate(reconciled ? "reports.cf.reconciled" : "reports.cf.notReconciled"),
        guide: "reports.cf.reconcile-check",
      })}
      figures={(answer) => <CashFlowFigures answer={answer} caption={subtitle} />}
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
    <ReportFigures
      caption={caption}
      figures={{
        "metric-opening": [translate("reports.cf.kpi.opening"), formatSignedRupees(answer.openingCash)],
        "metric-operating": [
          translate("reports.cf.kpi.operating"),
          formatSignedRupees(answer.operating.total),
          { isBad: isNegative(answer.operating.total) },
        ],
        "metric-change": [translate("reports.cf.kpi.change"), formatSignedRupees(answer.netChange)],
        "metric-closing": [translate("reports.cf.kpi.closing"), formatSignedRupees(answer.closingCash)],
      }}
      main="metric-closing"
      guide="reports.cf"
    />
  </>
);

export const CASH_FLOW_ACTIVITIES = ["operating", "investing", "financing"] as const;

/** Every line, also those that the screen leaves out at zero. */
const cashFlowExport = (answer: CashFlowResponse): ExportTable => ({
  columns: [
    { header: translate("reports.statement.colAccount"), type: "text" },
    { header: translate("reports.statement.colAmount"), type: "money" },
  ],
  rows: [
    ...CASH_FLOW_ACTIVITIES.flatMap((activity) => {
      const { lines, total } = answer[activity];
      const profit = [
        { name: translate("reports.cf.netProfit"), amount: answer.netProfit },
        { name: translate("reports.cf.nonCash"), amount: answer.nonCashCharges },
      ];
      return [
        [translate(`reports.cf.${activity}`)],
        ...[...(activity === "operating" ? profit : []), ...lines].map(({ name, amount }) => [
          EXPORT_INDENT + name,
          amount,
        ]),
        [translate(`reports.cf.${activity}Total`), total],
      ];
    }),
    [translate("reports.cf.netChange"), answer.netChange],
    [translate("reports.cf.openingCash"), answer.openingCash],
    [translate("reports.cf.closingCash"), answer.closingCash],
  ],
});

const CashFlowTable = ({ answer, openLedger }: { answer: CashFlowResponse; openLedger: OpenLedger }) => (
  <StatementTable columns={[{ id: "current", label: translate("reports.statement.colAmount") }]}>
    {CASH_FLOW_ACTIVITIES.map((activity) => {
      const { lines, total } = answer[activity];
      return (
        <Fragment key={activity}>
          <StatementSectionRow label={translate(`reports.cf.${activity}`)} span={2} />
          {activity === "operating" && <ProfitRows answer={answer} />}
          {lines.map((line) => (
            <LineRow key={line.key} line={line} openLedger={openLedger} />
          ))}
          {activity !== "operating" && lines.length === 0 && (
            <StatementLinkRow name={translate("reports.cf.none")}>
              <TableCell />
            </StatementLinkRow>
          )}
          <StatementTotalRow label={translate(`reports.cf.${activity}Total`)}>
            <AmountCell amount={total} />
          </StatementTotalRow>
        </Fragment>
      );
    })}
    <StatementNetRow label={translate("reports.cf.netChange")}>
      <AmountCell amount={answer.netChange} />
    </StatementNetRow>
    <StatementLinkRow name={translate("reports.cf.openingCash")}>
      <AmountCell amount={answer.openingCash} />
    </StatementLinkRow>
    <StatementTotalRow label={translate("reports.cf.closingCash")}>
      <AmountCell amount={answer.closingCash} />
    </StatementTotalRow>
  </StatementTable>
);

/** What operations begin with: profit moves no money by itself. */
const ProfitRows = ({ answer }: { answer: CashFlowResponse }) => (
  <>
    <StatementLinkRow name={translate("reports.cf.netProfit")}>
      <AmountCell amount={answer.netProfit} />
    </StatementLinkRow>
    {!isZeroAmount(answer.nonCashCharges) && (
      <StatementLinkRow name={translate("reports.cf.nonCash")}>
        <AmountCell amount={answer.nonCashCharges} />
      </StatementLinkRow>
    )}
  </>
);

function LineRow({ line, openLedger }: { line: CashFlowLine; openLedger: OpenLedger }) {
  const { accountId, name, amount } = line;
  return (
    <StatementLinkRow name={name} onOpen={accountId && openLedger ? () => openLedger(accountId) : undefined}>
      <AmountCell amount={amount} />
    </StatementLinkRow>
  );
}
