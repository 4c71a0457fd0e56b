/*
 * Turns a profit and loss answer into words and rows for the screen, and into a table for a file.
 * profitLossRows walks the parts in their fixed order, looks each section up by key and lays out
 * its lines, closing each part with its result. profitLossExport builds on those same rows, so a
 * change to their order or contents reaches the file as well. Headings and columns depend on
 * isCompared together with a comparison period being there; either one missing leaves the current
 * amounts alone.
 */
import type { FinancialTotal, PlSection, ProfitLossResponse } from "#shared/reports/statements.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatCompactDateSpan, formatPeriodLabel } from "#ui/lib/date-span.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { fileRows, type StatementRow, sectionRows } from "../statements/lines.ts";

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

/**
 * Sections where growth is bad news. For "cogs" riseIsGood gives false; for "sales" and also for a
 * result such as "net_profit" it gives true, so a new cost section has to be added here.
 */
const COST_SECTIONS: readonly PlSection[] = ["cogs", "direct_expense", "indirect_expense"];
export const riseIsGood = (section: PlSection) => !COST_SECTIONS.includes(section);

type Statement = Omit<ProfitLossResponse, "metrics">;

/**
 * Gives undefined for a section the answer lacks, which profitLossRows relies on to leave out a
 * part's result.
 */
export const findSection = ({ sections }: Statement, key: PlSection) =>
  sections.find((section) => section.key === key);

type Period = ProfitLossResponse["comparisonPeriod"];

/** "Aug 2026" for a whole month, else the given words. */
function monthOr(period: Period, words: string): string {
  // The en dash tells a span of days from a single month: a label with one in it gives way to the
  // words. It must stay the same character that formatPeriodLabel writes.
  const label = period ? formatPeriodLabel(period.from, period.to) : words;
  return label.includes("–") ? words : label;
}

export const comparisonLabel = (comparison: Period | undefined) =>
  monthOr(comparison ?? null, translate("analytics.previous"));

/** What the amounts are of; only the current ones without a period to compare with. */
export const profitLossColumns = ({ period, comparisonPeriod }: ProfitLossResponse, isCompared: boolean) => [
  { id: "current" as const, label: monthOr(period, translate("analytics.thisPeriod")) },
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

/** An amount, the one before, and whose they are: more of a cost is bad news. */
export type PlFigures = FinancialTotal & { section: PlSection };

/**
 * A section without lines is dropped along with its total, while a part's heading stays even when
 * nothing follows it. Every set of figures carries its section key, so that whoever shows it can
 * ask riseIsGood.
 */
export const profitLossRows = (answer: Statement) =>
  PROFIT_LOSS_PARTS.flatMap(({ label, sections, result }): StatementRow<PlFigures>[] => {
    const closing = findSection(answer, result);
    return [
      { look: "part", label: translate(label) },
      ...sections.flatMap((key) => {
        const section = findSection(answer, key);
        if (!section?.lines.length) return [];
        const name = translate(`reports.pl.section.${key}`);
        const figuresOf = (figures: FinancialTotal) => ({ ...figures, section: key });
        return sectionRows(name, figuresOf(section.total), section.lines, figuresOf);
      }),
      ...(closing
        ? [
            {
              look: result === "net_profit" ? ("net" as const) : ("total" as const),
              label: resultLabel(result),
              figures: { ...closing.total, section: result },
            },
          ]
        : []),
    ];
  });

export function profitLossExport(answer: Statement, isCompared: boolean, isDetailed: boolean): ExportTable {
  // Decides both headers and cells, so the two keep the same width: four columns or two. A
  // changePct of "-10" becomes the number -10, while null stays null, since Number(null) would
  // claim a change of 0.
  const hasComparison = isCompared && answer.comparisonPeriod !== null;
  return {
    columns: [
      { header: translate("reports.statement.colAccount"), type: "text" },
      { header: translate("analytics.thisPeriod"), type: "money" },
      ...(hasComparison
        ? [
            { header: translate("reports.pl.colPrevious"), type: "money" as const },
            { header: translate("reports.pl.colChange"), type: "percent" as const },
          ]
        : []),
    ],
    rows: fileRows(profitLossRows(answer), isDetailed, (label, { current, previous, changePct }) =>
      hasComparison
        ? [label, current, previous, changePct === null ? null : Number(changePct)]
        : [label, current],
    ),
  };
}

/**
 * Being a const, it can be used by profitLossRows above only because that runs after the module
 * has loaded.
 */
export const resultLabel = (result: "gross_profit" | "net_profit") =>
  translate(result === "gross_profit" ? "reports.compare.grossProfit" : "reports.compare.netProfit");
