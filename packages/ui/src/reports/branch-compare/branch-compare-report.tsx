/*
 * Compares the branches over a period, as summary figures, as a table with one row for each branch
 * and a total, and as a file to export. A single answer feeds all of them. COLUMNS sets the order
 * of the headings on screen and in the file, but the values are listed by hand in FigureCells and
 * figureValues. Adding, moving or removing a column therefore means changing all three together,
 * or figures end up under the wrong heading.
 */
import type { BranchCompareFigures, BranchCompareResponse } from "#shared/reports/sales-summary.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { useBranchOptions } from "#ui/frame/top-bar/branch-options.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Table, TableBody, TableCell, TableHead, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { DateRangeButton, PERIOD_DATE_PRESETS, useReportPeriod } from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { ReportBody, TableCard, TableTotals } from "../frame/table-card.tsx";
import { formatSignedRupees, isNegative } from "../statements/amounts.ts";
import { AmountCell, PlainAmountCell } from "../statements/cells.tsx";

/**
 * Each name is the end of a translation key, not a field of the answer: "sales" is filled from
 * income and "margin" from grossMarginPct. The literal types let the code below single out
 * "margin".
 */
const COLUMNS = [
  "sales",
  "grossProfit",
  "margin",
  "expenses",
  "netProfit",
  "stockValue",
  "inTransit",
] as const;

/** Each branch's own books for a period, side by side. */
export function BranchCompareReport() {
  const { range, button } = useReportPeriod("branch-compare", "month");
  const read = useReadAnswer(api.reports.branchCompare, range);
  const { data, answered, isCurrent } = read;
  const { canSwitch, shown, options, choose } = useBranchOptions();
  // Undefined when the user's options do not include all branches; the button below is then left
  // out.
  const all = options.find(({ value }) => value === ALL_BRANCHES);

  // Uses the period the read reports as answered, not the range picked, since the heading has to
  // match the figures on screen.
  const subtitle = formatCompactDateSpan(answered.from, answered.to);
  // A file is offered only once there is an answer with at least one branch, and its table is
  // built when the function is called. The button to all branches needs three things: the user may
  // switch, the option exists, and it is not the one already shown.
  return (
    <ReportFrame
      title={translate("reports.compare.title")}
      subtitle={subtitle}
      file={
        data &&
        data.branches.length > 0 &&
        (() => ({ fileBase: "branch-compare", table: branchCompareExport(data) }))
      }
      controls={
        <>
          <DateRangeButton {...button} presets={PERIOD_DATE_PRESETS} guide="reports.compare.date-range" />
          {canSwitch && all && shown !== ALL_BRANCHES && (
            <Button variant="ghost" onClick={() => choose(ALL_BRANCHES)}>
              {all.label}
            </Button>
          )}
        </>
      }
      summary={data && <CompareFigures total={data.total} />}
      isCurrent={isCurrent}
      guide="reports.compare"
    >
      <ReportBody read={read} keepsLast>
        {(answer) => (
          <>
            <TableCard fitsRows guide="reports.compare.table">
              <BranchTable answer={answer} />
            </TableCard>
            <p className="max-w-184 px-4 py-3 text-label text-ink-3">{translate("reports.compare.note")}</p>
          </>
        )}
      </ReportBody>
    </ReportFrame>
  );
}

/**
 * These are the figures of the total, not of one branch. A margin of null leaves the card without
 * a caption instead of printing "null%". Net profit is the one shown with its sign and marked bad
 * when it is below zero, as a loss is an ordinary outcome here.
 */
const CompareFigures = ({ total }: { total: BranchCompareFigures }) => (
  <ReportFigures
    figures={{
      "kpi-sales": [translate("reports.compare.sales"), formatRupees(total.income)],
      "kpi-gross": [
        translate("reports.compare.grossProfit"),
        formatRupees(total.grossProfit),
        total.grossMarginPct === null
          ? {}
          : { caption: `${total.grossMarginPct}% ${translate("reports.compare.marginLower")}` },
      ],
      "kpi-stock": [translate("reports.compare.stockValue"), formatRupees(total.stockValue)],
      "kpi-net": [
        translate("reports.compare.netProfit"),
        formatSignedRupees(total.netProfit),
        { isBad: isNegative(total.netProfit) },
      ],
    }}
    main="kpi-net"
    guide="reports.compare"
  />
);

/**
 * The same cells draw the branches and the total, which keeps the total in line with the columns
 * above it. The total comes with the answer and is not added up from the rows, so a margin is
 * never summed.
 */
const BranchTable = ({ answer }: { answer: BranchCompareResponse }) => (
  <Table rows="compact" className="min-w-190">
    <TableHead>
      <tr>
        <TableHeadCell>{translate("reports.compare.branch")}</TableHeadCell>
        {COLUMNS.map((column) => (
          <TableHeadCell key={column} align="right">
            {translate(`reports.compare.${column}`)}
          </TableHeadCell>
        ))}
      </tr>
    </TableHead>
    <TableBody>
      {answer.branches.map((branch) => (
        <TableRow key={branch.branchId} guide="reports.compare.row">
          <TableCell className="font-medium">{branch.branchName}</TableCell>
          <FigureCells figures={branch} />
        </TableRow>
      ))}
    </TableBody>
    <TableTotals>
      <tr>
        <TableCell>{translate("reports.compare.total")}</TableCell>
        <FigureCells figures={answer.total} />
      </tr>
    </TableTotals>
  </Table>
);

/**
 * Seven cells in the order of COLUMNS; the caller draws the first cell, the name, itself. Only a
 * null margin becomes a dash, so a margin of zero still reads as a percentage.
 */
const FigureCells = ({ figures }: { figures: BranchCompareFigures }) => (
  <>
    <TableCell align="right">{formatRupees(figures.income)}</TableCell>
    <TableCell align="right">{formatRupees(figures.grossProfit)}</TableCell>
    <TableCell align="right">
      {figures.grossMarginPct === null ? "-" : `${figures.grossMarginPct}%`}
    </TableCell>
    <TableCell align="right">{formatRupees(figures.expenses)}</TableCell>
    <AmountCell amount={figures.netProfit} />
    <TableCell align="right">{formatRupees(figures.stockValue)}</TableCell>
    <PlainAmountCell amount={figures.inTransit} />
  </>
);

/** In the order of the columns. */
const figureValues = (figures: BranchCompareFigures) => [
  figures.income,
  figures.grossProfit,
  figures.grossMarginPct === null ? null : Number(figures.grossMarginPct),
  figures.expenses,
  figures.netProfit,
  figures.stockValue,
  figures.inTransit,
];

/**
 * Every row holds eight values for eight columns: the name, then the seven of figureValues. The
 * totals start with null to fill the place of the name, and their label travels separately. A null
 * margin stays null in the file; passed through Number it would become 0 and claim a margin that
 * nobody worked out.
 */
const branchCompareExport = ({ branches, total }: BranchCompareResponse): ExportTable => ({
  columns: [
    { header: translate("reports.compare.branch"), type: "text" },
    ...COLUMNS.map((column) => ({
      header: translate(`reports.compare.${column}`),
      type: column === "margin" ? ("percent" as const) : ("money" as const),
    })),
  ],
  rows: branches.map((branch) => [branch.branchName, ...figureValues(branch)]),
  totals: [null, ...figureValues(total)],
  totalLabel: translate("reports.compare.total"),
});
