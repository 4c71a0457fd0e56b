import type { FinancialTotal, PlSection, ProfitLossResponse } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCompactDateSpan, formatPeriodLabel } from "#ui/lib/date-span.ts";
import type { ExportRow, ExportTable } from "#ui/lib/export-table.ts";
import { exportLineLabel, exportStatementLines } from "../statements/lines.ts";

/** The two halves of the statement with the result that closes each. */
export const PROFIT_LOSS_PARTS = [
  {
    label: "reports.pl.trading",
    sections: ["sales", "direct_income", "cogs", "direct_expense"],
    result: "gross_profit",
  },
  {
    label: "reports.pl.profitAndLoss",
    sections: ["indirect_income", "indirect_expense"],
    result: "net_profit",
  },
] as const;

type AccountSection = (typeof PROFIT_LOSS_PARTS)[number]["sections"][number];

const COST_SECTIONS: readonly PlSection[] = ["cogs", "direct_expense", "indirect_expense"];
export const riseIsGood = (section: PlSection) => !COST_SECTIONS.includes(section);

type Statement = Omit<ProfitLossResponse, "metrics">;

export const findSection = ({ sections }: Statement, key: PlSection) =>
  sections.find((section) => section.key === key);

type Period = ProfitLossResponse["comparisonPeriod"];

/** "Aug 2026" for a whole month, else the given words. */
function monthOr(period: Period, words: string): string {
  const label = period ? formatPeriodLabel(period.from, period.to) : words;
  return label.includes("–") ? words : label;
}

export const comparisonLabel = (comparison: Period | undefined) =>
  monthOr(comparison ?? null, translate("reports.pl.previousPeriod"));

/** What the amounts are of; only the current ones without a period to compare with. */
export const profitLossColumns = ({ period, comparisonPeriod }: ProfitLossResponse, isCompared: boolean) => [
  { id: "current" as const, label: monthOr(period, translate("reports.pl.colCurrent")) },
  ...(isCompared && comparisonPeriod
    ? [
        { id: "previous" as const, label: monthOr(comparisonPeriod, translate("reports.pl.colPrevious")) },
        { id: "change" as const, label: translate("reports.pl.colChange") },
      ]
    : []),
];

export function profitLossSubtitle(
  { period, comparisonPeriod }: ProfitLossResponse,
  isCompared: boolean,
): string {
  const span = formatCompactDateSpan(period.from, period.to);
  if (!isCompared || !comparisonPeriod) return span;
  const { from, to } = comparisonPeriod;
  return `${span} ${translate("reports.pl.vs")} ${formatCompactDateSpan(from, to)}`;
}

export function profitLossExport(answer: Statement, isCompared: boolean, isDetailed: boolean): ExportTable {
  const hasComparison = isCompared && answer.comparisonPeriod !== null;
  const row = (label: string, { current, previous, changePct }: FinancialTotal): ExportRow =>
    hasComparison
      ? [label, current, previous, changePct === null ? null : Number(changePct)]
      : [label, current];

  const sectionRows = (key: AccountSection): ExportRow[] => {
    const section = findSection(answer, key);
    if (!section?.lines.length) return [];
    return [
      row(translate(`reports.pl.section.${key}`), section.total),
      ...exportStatementLines(section.lines, isDetailed).map((line) => row(exportLineLabel(line), line)),
    ];
  };
  return {
    columns: [
      { header: translate("reports.statement.colAccount"), type: "text" },
      { header: translate("reports.pl.colCurrent"), type: "money" },
      ...(hasComparison
        ? [
            { header: translate("reports.pl.colPrevious"), type: "money" as const },
            { header: translate("reports.pl.colChange"), type: "percent" as const },
          ]
        : []),
    ],
    rows: PROFIT_LOSS_PARTS.flatMap(({ label, sections, result }) => {
      const closing = findSection(answer, result);
      return [
        [translate(label)],
        ...sections.flatMap(sectionRows),
        ...(closing ? [row(resultLabel(result), closing.total)] : []),
      ];
    }),
  };
}

export const resultLabel = (result: "gross_profit" | "net_profit") =>
  translate(result === "gross_profit" ? "reports.pl.total.grossProfit" : "reports.pl.netProfit");
