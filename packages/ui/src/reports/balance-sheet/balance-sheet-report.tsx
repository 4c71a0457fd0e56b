/*
 * Draws the balance sheet of one day, with its main figures, a check that both sides agree, a
 * table and a file to export. The period control yields the day, the day goes into the read, and
 * the answer feeds all the parts. Table and file both take their rows from balanceSheetRows and
 * follow the same tree state, so a change to the rows reaches both.
 */
import type { BalanceSheetResponse } from "#shared/reports/statements.ts";
import { businessToday, formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateRangeButton, PERIOD_DATE_PRESETS, useReportPeriod } from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { formatSignedRupees } from "../statements/amounts.ts";
import { AmountCell } from "../statements/cells.tsx";
import { amountsFile } from "../statements/lines.ts";
import { DetailedChip, StatementFrame } from "../statements/statement-frame.tsx";
import { StatementTable } from "../statements/statement-table.tsx";
import { useOpenLedger, useStatementTree } from "../statements/use-statement.ts";
import { balanceSheetRows, capitalTotal, outsideLiabilities } from "./balance-sheet.ts";

/**
 * Words the day for both the subtitle and the date button, which can name different days.
 */
const asAt = (date: string) => `${translate("reports.statement.asAt")} ${formatDayMonthYear(date)}`;

/** What the shop owns and owes on one day. */
export function BalanceSheetReport() {
  const { range, button } = useReportPeriod("balance-sheet", "month");
  const tree = useStatementTree("balance-sheet");
  // A balance sheet is a standing on one day, so only the end of the range counts: 1 to 30 April
  // is read as at 30 April. A range without an end means today.
  const asOf = range.to ?? businessToday();
  const read = useReadAnswer(api.reports.balanceSheet, { asOf });
  // Ledgers open up to the day the answer was made for, not the day picked, so that they agree
  // with the figures they are opened from.
  const openLedger = useOpenLedger(read.data && { to: read.data.asOf });
  // The answer's own day comes first here as well; the picked day only fills in until there is an
  // answer. The date button below goes by the picked day.
  const subtitle = asAt(read.data?.asOf ?? asOf);
  return (
    <StatementFrame
      name="balance-sheet"
      title={translate("reports.bs.title")}
      subtitle={subtitle}
      read={read}
      table={(answer) => amountsFile(balanceSheetRows(answer), tree.isDetailed)}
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
      check={({ balanced, difference }) => ({
        balanced,
        label: translate(balanced ? "reports.tb.balanced" : "reports.bs.notBalanced"),
        difference,
      })}
      figures={(answer) => <BalanceSheetFigures answer={answer} caption={subtitle} />}
      guide="reports.bs"
    >
      {(answer) => (
        <StatementTable
          rows={balanceSheetRows(answer)}
          tree={tree}
          openLedger={openLedger}
          cells={(amount) => <AmountCell {...amount} />}
        />
      )}
    </StatementFrame>
  );
}

/**
 * Capital and outside liabilities are derived from the answer, while profit and assets are taken
 * from it as they stand. With total liabilities of 800 and capital of 500, the cards read 500 and
 * 300. Profit has a caption of its own, since it belongs to a financial year and not to the single
 * day named in the shared caption.
 */
const BalanceSheetFigures = ({ answer, caption }: { answer: BalanceSheetResponse; caption: string }) => (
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
      "metric-assets": [translate("reports.bs.total.assets"), formatSignedRupees(answer.totalAssets)],
    }}
    main="metric-assets"
    guide="reports.bs"
  />
);
