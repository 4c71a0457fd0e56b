/*
 * Shows what a period earned and spent as tiles, two bar charts and a statement table. Two reads
 * run in a chain: the dashboard summary settles the window of days, and that window makes the
 * query of the profit and loss report. The report's answer is then handed down unchanged to every
 * part, and none of them reads or keeps anything of its own. The sums and choices of lines come
 * from the helpers in profit.ts, while the parts here turn figures into numbers where they compare
 * or draw them.
 */
import type { FinancialTotal, ProfitLossResponse, ProfitLossSection } from "#shared/reports/statements.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { CardSection, SectionNote } from "#ui/figures/card-section.tsx";
import { isUnfinishedDay, profitLossQueryOf } from "#ui/figures/cards/profit-loss-card.tsx";
import { HBarChart } from "#ui/figures/charts/h-bar-chart.tsx";
import { KpiTiles } from "#ui/figures/kpi-tile.tsx";
import { sharePercent } from "#ui/figures/labels.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeadCell,
  TableRow,
  TableScroll,
} from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { rem } from "#ui/kit/theme/rem.ts";
import { formatRupees, formatRupeesCompact, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { REPORT_PATHS } from "#ui/paths/reports.ts";
import { resultLabel, riseIsGood } from "#ui/reports/profit-loss/profit-loss.ts";
import { statementLineLabel } from "#ui/reports/statements/lines.ts";
import { useWayTo } from "#ui/session/places.ts";
import { type DetailProps, InsightQueryState, SectionPair } from "../detail-page.tsx";
import { ChangeBadge } from "../detail-table.tsx";
import { costsOf, largestCosts, signedPoints, spokenLines } from "./profit.ts";

/**
 * Passed whole to the tiles and extended with a suffix such as ".flow" or ".costs" for the
 * sections, so a change here moves every guide key of the page.
 */
const GUIDE = "insights.detail-profit";

/** The period's result from the books, in plain figures. */
export function ProfitDetail({ query, toolbar }: DetailProps) {
  const summary = useRead(api.dashboard.summary, query);
  const window = summary.data?.window;
  // A hook has to run on every render, so the call can't be skipped while the window is unknown;
  // null stands in for the query until the summary has answered.
  const report = useRead(api.reports.profitLoss, window ? profitLossQueryOf(window) : null);
  // The toolbar gets a copy of the window whose partial flag is cleared for an unfinished day,
  // which leaves the summary's own data untouched. Until there is a window, the summary's query
  // state is shown in place of the report's. Its child draws nothing, because as soon as the
  // summary brings a window the other branch takes over.
  return (
    <>
      {toolbar(window && { ...window, partial: window.partial && !isUnfinishedDay(window) })}
      {window ? (
        <InsightQueryState query={report}>
          {(answer) => <ProfitDetailBody answer={answer} />}
        </InsightQueryState>
      ) : (
        <InsightQueryState query={summary}>{() => null}</InsightQueryState>
      )}
    </>
  );
}

interface AnswerProps {
  answer: ProfitLossResponse;
}

/**
 * Each part works from the same answer, so tiles, charts and table can't show different periods.
 */
const ProfitDetailBody = ({ answer }: AnswerProps) => (
  <>
    <ProfitTiles answer={answer} />
    <SectionPair>
      <WhereItWent answer={answer} />
      <LargestCosts answer={answer} />
    </SectionPair>
    <Statement answer={answer} />
  </>
);

/**
 * Null has to stay null: Number(null) is 0, and a missing comparison would then read as "no
 * change".
 */
const numberOrNull = (text: string | null) => (text === null ? null : Number(text));
/**
 * The words carry the sign, so callers show the amount without it: -1200 becomes the net loss
 * label beside 1200. A result of exactly 0 counts as a profit.
 */
const netLabel = (net: number) => translate(net < 0 ? "analytics.pnl.netLoss" : "analytics.pnl.netProfit");

/**
 * The key "net" in the figures is the one that main points to, so the two must be renamed
 * together. Expenses are inverted because a rise there is bad news. The margin is itself a
 * percentage, so its change is given in points below the figure and not as a deltaPct: a margin of
 * 12.34 with a change of 1.24 reads "12.3%" and "+1.2" followed by the word for points.
 */
function ProfitTiles({ answer: { metrics } }: AnswerProps) {
  const net = Number(metrics.netProfit);
  // Null means that there is no earlier margin to compare with; the tile then has no line below
  // the figure, where "0.0" would claim an unchanged margin.
  const points = metrics.profitMarginChangePts;
  return (
    <KpiTiles
      figures={{
        net: [
          netLabel(net),
          formatRupeesRounded(Math.abs(net)),
          { deltaPct: numberOrNull(metrics.netProfitDeltaPct) },
        ],
        income: [
          translate("analytics.pnl.income"),
          formatRupeesRounded(metrics.totalIncome),
          { deltaPct: numberOrNull(metrics.totalIncomeDeltaPct) },
        ],
        expenses: [
          translate("analytics.pnl.expenses"),
          formatRupeesRounded(metrics.totalExpenses),
          { deltaPct: numberOrNull(metrics.totalExpensesDeltaPct), inverted: true },
        ],
        margin: [
          translate("analytics.pnl.marginTile"),
          `${Number(metrics.profitMarginPct).toFixed(1)}%`,
          { subLabel: points === null ? undefined : signedPoints(points) + translate("reports.pl.points") },
        ],
      }}
      main="net"
      guide={GUIDE}
    />
  );
}

const NothingPosted = () => <SectionNote>{translate("analytics.pnl.nothingPosted")}</SectionNote>;

/**
 * Sets the cost of goods, the other expenses and the net result side by side. With goods at 600,
 * other costs at 300 and a net of 100 the bars are 600, 300 and 100. With a net of -200 the last
 * bar is 200 long, and only its label tells that it is a loss.
 */
function WhereItWent({ answer }: AnswerProps) {
  const income = Number(answer.metrics.totalIncome);
  const net = Number(answer.metrics.netProfit);
  const { goods, other } = costsOf(answer);
  // No income is not enough to call the period empty: costs of 500 without a single sale still
  // draw the chart.
  return (
    <CardSection
      title={translate("analytics.pnl.whereItWent")}
      meta={`${translate("analytics.pnl.income")} ${formatRupees(income)}`}
      guide={`${GUIDE}.flow`}
    >
      {income === 0 && goods + other === 0 ? (
        <NothingPosted />
      ) : (
        <HBarChart
          points={[
            { label: translate("reports.pl.section.cogs"), value: goods },
            { label: translate("words.expenses"), value: other },
            { label: netLabel(net), value: Math.abs(net) },
          ]}
          format={formatRupeesCompact}
          description={translate("analytics.pnl.whereItWent")}
        />
      )}
    </CardSection>
  );
}

/**
 * The lines arrive sorted, largest first, and cut to the limit, so they are drawn as they come.
 * Accounts that round to 0 rupees are already gone: if 0.4 is the largest cost, the note appears
 * and not a chart.
 */
function LargestCosts({ answer }: AnswerProps) {
  const costs = largestCosts(answer);
  return (
    <CardSection title={translate("analytics.pnl.largestCosts")} guide={`${GUIDE}.costs`}>
      {costs.length === 0 ? (
        <NothingPosted />
      ) : (
        <HBarChart
          points={costs.map((line) => ({ label: statementLineLabel(line), value: Number(line.current) }))}
          format={formatRupeesCompact}
          description={translate("analytics.pnl.largestCosts")}
        />
      )}
    </CardSection>
  );
}

function Statement({ answer }: AnswerProps) {
  // The way to the report may be missing, and the button is then left out.
  const openReport = useWayTo()(REPORT_PATHS.profitLoss);
  // Decides on the two columns for the earlier period. The head here and the cells in
  // StatementSection both follow this one flag; if they differed, cells would stand under the
  // wrong heads.
  const isCompared = answer.comparisonPeriod !== null;
  return (
    <CardSection
      title={translate("analytics.pnl.statement")}
      control={
        openReport && (
          <Button variant="ghost" size="sm" onClick={openReport} guide={`${GUIDE}.open-report`}>
            {translate("analytics.pnl.openReport")}
          </Button>
        )
      }
      guide={`${GUIDE}.table`}
      flush
    >
      <TableScroll className="border-t border-line">
        <Table rows="compact">
          <TableHead>
            <tr>
              <TableHeadCell>{translate("analytics.pnl.account")}</TableHeadCell>
              <TableHeadCell align="right">{translate("analytics.thisPeriod")}</TableHeadCell>
              <TableHeadCell align="right">{translate("analytics.pnl.shareOfIncome")}</TableHeadCell>
              {isCompared && (
                <>
                  <TableHeadCell align="right">{translate("analytics.col.previous")}</TableHeadCell>
                  <TableHeadCell align="right">{translate("analytics.col.change")}</TableHeadCell>
                </>
              )}
            </tr>
          </TableHead>
          <TableBody>
            {answer.sections.map((section) => (
              <StatementSection
                key={section.key}
                section={section}
                income={Number(answer.metrics.totalIncome)}
                isCompared={isCompared}
              />
            ))}
          </TableBody>
        </Table>
      </TableScroll>
    </CardSection>
  );
}

interface StatementSectionProps {
  section: ProfitLossSection;
  /**
   * The base of the share column, the income of the whole period for every section, so shares can
   * be compared across sections.
   */
  income: number;
  isCompared: boolean;
}

/**
 * The two results are worded by resultLabel. Any other key becomes part of a translation key, so a
 * new kind of section needs its own text under reports.pl.section.
 */
const sectionLabel = ({ key }: ProfitLossSection) =>
  key === "gross_profit" || key === "net_profit" ? resultLabel(key) : translate(`reports.pl.section.${key}`);

/** The lines of a section and, below them, what they come to. */
function StatementSection({ section, income, isCompared }: StatementSectionProps) {
  // Used for the lines and for the total below them, which keeps both in the same columns. The
  // direction of a good change comes from the section and not from the line: where a rise isn't
  // good, the badge is inverted for every row.
  const amounts = ({ current, previous }: FinancialTotal) => (
    <>
      <TableCell align="right">{formatRupees(current)}</TableCell>
      <TableCell align="right">{sharePercent(Number(current), income)}</TableCell>
      {isCompared && (
        <>
          <TableCell align="right">{formatRupees(previous)}</TableCell>
          <TableCell align="right">
            <ChangeBadge current={current} previous={previous} inverted={!riseIsGood(section.key)} />
          </TableCell>
        </>
      )}
    </>
  );
  // Only a negative net result is marked; a negative gross profit keeps the usual colour.
  const isLoss = section.key === "net_profit" && Number(section.total.current) < 0;
  // Each level of depth indents a line by 16 on top of 32, so depth 2 gives 64. The total is drawn
  // even when spokenLines leaves nothing, so a section without lines still shows its sum.
  return (
    <>
      {spokenLines(section.lines).map((line) => (
        <TableRow key={line.key}>
          <TableCell style={{ paddingLeft: rem(32 + line.depth * 16) }}>{statementLineLabel(line)}</TableCell>
          {amounts(line)}
        </TableRow>
      ))}
      <TableRow group className={classList("font-semibold", isLoss && "text-danger-ink!")}>
        <TableCell>{sectionLabel(section)}</TableCell>
        {amounts(section.total)}
      </TableRow>
    </>
  );
}
