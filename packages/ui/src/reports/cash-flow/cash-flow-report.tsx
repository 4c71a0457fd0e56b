/*
 * Shows the cash flow statement of a chosen period. One list of rows, made by cashFlowRows from
 * the answer, feeds both the screen table and the exported file, and a row's `only` mark ties it
 * to one of the two. The period goes into the read, and the frame gets that read along with
 * callbacks that turn an answer into the file, the reconciliation check, the figures and the
 * table. Amounts are shown as answered, with no adding up here.
 */
import type { CashFlowResponse } from "#shared/reports/cash-statements.ts";
import { api } from "#ui/api/endpoints.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { isZeroAmount } from "#ui/lib/money-format.ts";
import { BOOK_PERIOD_PRESETS, DateRangeButton, useReportPeriod } from "../frame/controls.tsx";
import { ReportFigures } from "../frame/kpi-card.tsx";
import { formatSignedRupees, isNegative } from "../statements/amounts.ts";
import { AmountCell } from "../statements/cells.tsx";
import { type Amount, amountsFile, type StatementRow } from "../statements/lines.ts";
import { StatementFrame } from "../statements/statement-frame.tsx";
import { StatementTable } from "../statements/statement-table.tsx";
import { useOpenLedger } from "../statements/use-statement.ts";

/** Where the money in cash and bank came from, and where it went. */
export function CashFlowReport() {
  const { range, button } = useReportPeriod("cash-flow", "fy");
  const read = useReadAnswer(api.reports.cashFlow, range);
  // The answered period wins over the chosen one, so the subtitle names the dates the figures
  // belong to. Before there is an answer the chosen range stands in.
  const { from, to } = read.data?.period ?? range;
  // Takes the answered period without the fallback, so it gets undefined until there is an answer.
  const openLedger = useOpenLedger(read.data?.period);
  const subtitle = formatCompactDateSpan(from, to);
  return (
    <StatementFrame
      name="cash-flow"
      title={translate("reports.cf.title")}
      subtitle={subtitle}
      read={read}
      table={(answer) => amountsFile(cashFlowRows(answer))}
      controls={<DateRangeButton {...button} presets={BOOK_PERIOD_PRESETS} guide="reports.cf.date-range" />}
      check={({ reconciled, difference }) => ({
        balanced: reconciled,
        label: translate(reconciled ? "reports.cf.reconciled" : "reports.cf.notReconciled"),
        difference,
        guides: ["reconcile-check", "unreconciled-banner"],
      })}
      figures={(answer) => <CashFlowFigures answer={answer} caption={subtitle} />}
      guide="reports.cf"
    >
      {(answer) => (
        <StatementTable
          rows={cashFlowRows(answer)}
          openLedger={openLedger}
          cells={(amount) => <AmountCell {...amount} />}
        />
      )}
    </StatementFrame>
  );
}

/**
 * Operating is the one figure that can be marked bad, when its total is negative. The net change
 * goes without such a mark, whatever its sign.
 */
const CashFlowFigures = ({ answer, caption }: { answer: CashFlowResponse; caption: string }) => (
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
);

/**
 * The order of the sections. The names also serve as keys into the answer and as parts of
 * translation keys, such as `reports.cf.investingTotal`, so they can't be renamed here alone.
 */
export const CASH_FLOW_ACTIVITIES = ["operating", "investing", "financing"] as const;

/**
 * A line at depth 0 that opens nothing. When `only` is left out it stays undefined, which ties the
 * row to neither the screen nor the file.
 */
const plainRow = (label: string, amount: string, only?: "file"): StatementRow<Amount> => ({
  look: "line",
  label,
  figures: { amount },
  line: { depth: 0 },
  only,
});

/**
 * The rows stand in reading order: three sections, then net change, opening cash and closing cash.
 * With no account lines at all, operating gives 4 rows, investing and financing 3 each and the
 * close 3, so 13 in all. Non-cash charges of zero are marked for the file, while the row that says
 * a section has nothing is marked for the screen.
 */
function cashFlowRows(answer: CashFlowResponse): StatementRow<Amount>[] {
  // What operations begin with: profit moves no money by itself.
  const profit = [
    plainRow(translate("reports.cf.netProfit"), answer.netProfit),
    plainRow(
      translate("reports.cf.nonCash"),
      answer.nonCashCharges,
      isZeroAmount(answer.nonCashCharges) ? "file" : undefined,
    ),
  ];
  return [
    ...CASH_FLOW_ACTIVITIES.flatMap((activity): StatementRow<Amount>[] => {
      const { lines, total } = answer[activity];
      // Operating always has its two profit rows, so the row for an empty section can appear under
      // investing or financing but not there.
      const own = activity === "operating" ? profit : [];
      // In the account lines plainRow is spread first, so that the `line` after it replaces the
      // plain one. The other way round the account id would be lost, and with it the way to a
      // ledger.
      return [
        { look: "part", label: translate(`reports.cf.${activity}`) },
        ...own,
        ...lines.map(({ name, amount, accountId }) => ({
          ...plainRow(name, amount),
          line: { depth: 0, kind: "account" as const, accountId },
        })),
        ...(own.length + lines.length === 0
          ? [{ look: "line", label: translate("reports.cf.none"), only: "screen" } as const]
          : []),
        { look: "total", label: translate(`reports.cf.${activity}Total`), figures: { amount: total } },
      ];
    }),
    { look: "net", label: translate("reports.cf.netChange"), figures: { amount: answer.netChange } },
    { look: "line", label: translate("reports.cf.openingCash"), figures: { amount: answer.openingCash } },
    { look: "total", label: translate("reports.cf.closingCash"), figures: { amount: answer.closingCash } },
  ];
}
