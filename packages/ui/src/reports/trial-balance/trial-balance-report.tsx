/*
 * Shows the trial balance as a statement, with a table on screen, key figures, a balance check and
 * an export. The chosen range is read from the server, and the answer feeds all of these. Its
 * sections are flattened into one list of rows, from which both the table and the file are made.
 * The tree holds whether the statement is detailed, and the file is given the same setting. Sums
 * and the balance check come from the answer and are not worked out here.
 */
import type { TrialBalanceFigures, TrialBalanceResponse } from "#shared/reports/statements.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Table, TableBody, TableCell, TableHead, TableHeadCell } from "#ui/kit/list/table.tsx";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import type { ExportColumn, ExportTable } from "#ui/lib/export-table.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { BOOK_PERIOD_PRESETS, DateRangeButton, useReportPeriod } from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { SpareRow, TableTotals } from "../frame/table-card.tsx";
import { DrCrCell, PlainAmountCell, SidedAmount } from "../statements/cells.tsx";
import { fileRows, sectionRows } from "../statements/lines.ts";
import { type OpenLedger, StatementRows } from "../statements/rows.tsx";
import { DetailedChip, StatementFrame } from "../statements/statement-frame.tsx";
import { type StatementTree, useOpenLedger, useStatementTree } from "../statements/use-statement.ts";

/** Every account that moved or holds something, and whether debits equal credits. */
export function TrialBalanceReport() {
  const { range, button } = useReportPeriod("trial-balance", "fy");
  const tree = useStatementTree("trial-balance");
  const read = useReadAnswer(api.reports.trialBalanceReport, range);
  // The answer's own period wins over the range that was asked for; the range fills in until there
  // is an answer.
  const { from, to } = read.data?.period ?? range;
  // Gets the period of the answer without a fallback, so it is undefined until data has come.
  const openLedger = useOpenLedger(read.data?.period);
  const subtitle = formatCompactDateSpan(from, to);
  return (
    <StatementFrame
      name="trial-balance"
      title={translate("reports.tb.title")}
      subtitle={subtitle}
      read={read}
      table={(answer) => trialBalanceExport(answer, tree.isDetailed)}
      controls={
        <>
          <DateRangeButton {...button} presets={BOOK_PERIOD_PRESETS} guide="reports.tb.date-range" />
          <DetailedChip tree={tree} guide="reports.tb.detailed" />
        </>
      }
      check={({ isBalanced }) => ({
        balanced: isBalanced,
        label: translate(isBalanced ? "reports.tb.balanced" : "reports.tb.notBalanced"),
      })}
      figures={(answer) => (
        <ReportFigures
          caption={subtitle}
          figures={{
            "metric-debit": [translate("reports.tb.totalDebit"), formatRupees(answer.totals.debit)],
            "metric-credit": [translate("reports.tb.totalCredit"), formatRupees(answer.totals.credit)],
            "metric-accounts": [
              translate("reports.tb.accounts"),
              String(accountCount(answer)),
              { caption: translate("reports.tb.accountsCaption") },
            ],
          }}
          guide="reports.tb"
        />
      )}
      guide="reports.tb"
    >
      {(answer) => <TrialBalanceTable answer={answer} tree={tree} openLedger={openLedger} />}
    </StatementFrame>
  );
}

/**
 * Lines of another kind are left out, so rows that are not accounts do not raise the count. Two
 * sections with two account lines and one other line each give 4, not 6.
 */
const accountCount = ({ sections }: TrialBalanceResponse) =>
  sections.flatMap(({ lines }) => lines).filter(({ kind }) => kind === "account").length;

/**
 * Each section gives its name, total and lines to sectionRows, and the results are joined in the
 * order of the answer. A line carries its figures on itself, so the last argument returns it
 * unchanged, seen as TrialBalanceFigures.
 */
const trialBalanceRows = ({ sections }: TrialBalanceResponse) =>
  sections.flatMap(({ name, total, lines }) =>
    sectionRows(name, total, lines, (line): TrialBalanceFigures => line),
  );

/**
 * The values of a row are matched to the columns by position: code, account, opening, debit,
 * credit, closing. A column added or moved must change in the columns, the row callback and the
 * totals together.
 */
function trialBalanceExport(answer: TrialBalanceResponse, isDetailed: boolean): ExportTable {
  const money = (header: string): ExportColumn => ({ header, type: "money" });
  // Only these two sums go into the file. The totals hold null for code, account, opening and
  // closing; on screen the last two show a debit and a credit amount each, where the file has one
  // signed column.
  const { debit, credit } = answer.totals;
  return {
    columns: [
      { header: translate("reports.tb.colCode"), type: "text" },
      { header: translate("reports.statement.colAccount"), type: "text" },
      money(translate("reports.tb.colOpeningSigned")),
      money(translate("reports.tb.colDebit")),
      money(translate("reports.tb.colCredit")),
      money(translate("reports.tb.colClosingSigned")),
    ],
    rows: fileRows(trialBalanceRows(answer), isDetailed, (label, figures, code) => [
      code,
      label,
      figures.opening,
      figures.debit,
      figures.credit,
      figures.closing,
    ]),
    totals: [null, null, null, debit, credit, null],
    totalLabel: translate("reports.tb.total"),
  };
}

interface TrialBalanceTableProps {
  answer: TrialBalanceResponse;
  tree: StatementTree;
  openLedger: OpenLedger;
}

/**
 * These are the ends of translation keys and also set the order of the headers. The cells drawn
 * for each row, and those in Totals, must follow the same order.
 */
const AMOUNTS = ["colOpening", "colDebit", "colCredit", "colClosing"] as const;

/**
 * Six columns in all: code, account and the four amounts. Both spans of 6 rest on that count and
 * must change with it. Opening and closing can fall on either side, so they get a cell that marks
 * the side, while debit and credit are plain amounts.
 */
const TrialBalanceTable = ({ answer, tree, openLedger }: TrialBalanceTableProps) => (
  <Table rows="compact" className="h-full min-w-221 table-fixed">
    <TableHead>
      <tr>
        <TableHeadCell className="w-22.5">{translate("reports.tb.colCode")}</TableHeadCell>
        <TableHeadCell>{translate("reports.statement.colAccount")}</TableHeadCell>
        {AMOUNTS.map((column) => (
          <TableHeadCell key={column} align="right" className="w-39">
            {translate(`reports.tb.${column}`)}
          </TableHeadCell>
        ))}
      </tr>
    </TableHead>
    <TableBody>
      <StatementRows
        hasCode
        rows={trialBalanceRows(answer)}
        tree={tree}
        openLedger={openLedger}
        span={6}
        cells={(figures) => (
          <>
            <DrCrCell amount={figures.opening} />
            <PlainAmountCell amount={figures.debit} />
            <PlainAmountCell amount={figures.credit} />
            <DrCrCell amount={figures.closing} />
          </>
        )}
      />
      <SpareRow span={6} />
    </TableBody>
    <Totals totals={answer.totals} />
  </Table>
);

/**
 * The first cell covers code and account, which with the four amounts makes up the six columns.
 * The row is set taller because its opening and closing cells hold two lines.
 */
const Totals = ({ totals }: { totals: TrialBalanceResponse["totals"] }) => (
  <TableTotals>
    <tr className="[--row-height:2.75rem]">
      <TableCell colSpan={2}>{translate("reports.tb.total")}</TableCell>
      <BothSidesCell debit={totals.openingDebit} credit={totals.openingCredit} />
      <TableCell align="right">{formatRupees(totals.debit)}</TableCell>
      <TableCell align="right">{formatRupees(totals.credit)}</TableCell>
      <BothSidesCell debit={totals.closingDebit} credit={totals.closingCredit} />
    </tr>
  </TableTotals>
);

/**
 * Keeps the two sides apart, debit above credit, instead of showing their difference. Equal sides
 * thus still show both amounts, where a net figure would come to nothing.
 */
const BothSidesCell = ({ debit, credit }: { debit: string; credit: string }) => (
  <TableCell align="right">
    <div>
      <SidedAmount amount={debit} side="dr" />
    </div>
    <div>
      <SidedAmount amount={credit} side="cr" />
    </div>
  </TableCell>
);
