/*
 * Reads the profit and loss report for the dashboard's period and shows the net result, income and
 * expenses. `profitLossQueryOf` turns the window into the query, `ProfitLossCard` loads it and
 * withholds the change for an unfinished day, and `Result` draws what is left. `hasIncome` guards
 * both percentages, the margin in the card's head and the change beside the net figure.
 */
import type { InsightWindow } from "#shared/reports/insights.ts";
import type { ProfitLossMetrics } from "#shared/reports/statements.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";
import { CardSection, DetailsLink, SectionNote } from "../card-section.tsx";

/** The report's question for the days of a dashboard. */
export const profitLossQueryOf = ({ from, to, previousFrom, previousTo }: InsightWindow) => ({
  from,
  to,
  ...(previousFrom && previousTo && { compareFrom: previousFrom, compareTo: previousTo }),
});

/** The books know days, not hours: a morning would be held against the whole day before. */
export const isUnfinishedDay = ({ from, to, partial }: InsightWindow) => partial && from === to;

interface ProfitLossCardProps {
  window: InsightWindow;
  prefix: string;
  onOpen: () => void;
}

export function ProfitLossCard({ window, prefix, onOpen }: ProfitLossCardProps) {
  // The comparison dates go along only when the window has both of them; with one missing, the
  // query asks for the period alone.
  const { data, isError } = useRead(api.reports.profitLoss, profitLossQueryOf(window));
  // The spread below hands all metrics to `Result`, and the `netProfitDeltaPct` after it has to
  // stay last to win. A partial window with equal `from` and `to` gets null there; a partial
  // window over several days keeps its change.
  const metrics = data?.metrics;
  return (
    <CardSection
      title={translate("analytics.card.profit-loss")}
      meta={
        metrics &&
        hasIncome(metrics) &&
        `${Number(metrics.profitMarginPct).toFixed(1)}% ${translate("analytics.pnl.margin")}`
      }
      link={<DetailsLink onOpen={onOpen} guide={`${prefix}.card-profit-loss`} />}
    >
      {metrics ? (
        <Result {...metrics} netProfitDeltaPct={isUnfinishedDay(window) ? null : metrics.netProfitDeltaPct} />
      ) : (
        <SectionNote failed={isError}>
          {translate(isError ? "analytics.pnl.failed" : "common.loading")}
        </SectionNote>
      )}
    </CardSection>
  );
}

/** Before the first bill of a day there is no margin, and every comparison is a loss. */
const hasIncome = ({ totalIncome }: ProfitLossMetrics) => Number(totalIncome) !== 0;

function Result(metrics: ProfitLossMetrics) {
  const { netProfit, netProfitDeltaPct, totalIncome, totalExpenses } = metrics;
  // Its sign picks the label and the colour, and the amount is written without it: -250 appears as
  // a net loss of 250. Exactly 0 counts as profit.
  const net = Number(netProfit);
  // Null becomes 0 here, so whether to show the change is decided on `netProfitDeltaPct` itself. 8
  // is written as +8.0%, and -12.34 as -12.3%, its minus coming from the number.
  const delta = Number(netProfitDeltaPct);
  return (
    <>
      <div className="text-label text-ink-2">
        {translate(net < 0 ? "analytics.pnl.netLoss" : "analytics.pnl.netProfit")}
      </div>
      <div className="mb-1 flex items-baseline gap-2">
        <span className={classList("text-figure font-semibold", net < 0 && "text-danger-ink")}>
          {formatRupeesRounded(Math.abs(net))}
        </span>
        {hasIncome(metrics) && netProfitDeltaPct !== null && (
          <span className={classList("text-label font-medium", delta < 0 ? "text-danger-ink" : "text-ink-2")}>
            {delta > 0 && "+"}
            {delta.toFixed(1)}%
          </span>
        )}
      </div>
      <Line label={translate("analytics.pnl.income")} amount={totalIncome} />
      <Line label={translate("analytics.pnl.expenses")} amount={totalExpenses} />
    </>
  );
}

const Line = ({ label, amount }: { label: string; amount: string }) => (
  <div className="flex h-6.5 items-center justify-between gap-2">
    <span className="truncate text-ink-2">{label}</span>
    <span className="font-medium">{formatRupeesRounded(amount)}</span>
  </div>
);
