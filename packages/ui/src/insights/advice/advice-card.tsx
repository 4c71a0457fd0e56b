/*
 * Draws the dashboard card with the first few insights of a period. One read feeds it all:
 * `counts` gives the tally in the heading and the total on the button, while `insights` goes
 * through `advicePreview` to become the rows. The heading's link and the button below the rows
 * both call `onOpen`, so the caller decides what opens. The dot and the action link are exported
 * because the detail page draws its insights with them too.
 */
import { useNavigate } from "react-router";
import type { Insight, InsightSeverity, InsightsResponse } from "#shared/reports/insights.ts";
import type { PeriodQuery } from "#shared/reports/periods.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { CardSection, DetailsLink, SectionNote, TextLink } from "#ui/figures/card-section.tsx";
import { sumOf } from "#ui/figures/labels.ts";
import { FiguresLoading } from "#ui/figures/read-state.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { advicePreview, SEVERITY_ORDER } from "./order.ts";
import { insightActionLabel, insightTitle } from "./wording.ts";

/** The most urgent of what the figures say, in plain words. */
export function InsightsAdviceCard({ query, onOpen }: { query: PeriodQuery; onOpen: () => void }) {
  // The error note needs both a failure and no `data`. If a read fails while an earlier answer is
  // still held, its rows stay in place.
  const { data, isPending, isError } = useRead(api.insights.list, query);
  return (
    <CardSection
      title={translate("analytics.card.advice")}
      meta={data && <SeverityCounts counts={data.counts} />}
      link={<DetailsLink onOpen={onOpen} guide="insights.home.card-advice" />}
      guide="insights.home.advice"
      flush
    >
      {data && <AdviceRows answer={data} onOpen={onOpen} />}
      {isPending && <FiguresLoading />}
      {!data && isError && (
        <SectionNote flush failed>
          {translate("insights.loadError")}
        </SectionNote>
      )}
    </CardSection>
  );
}

/**
 * A severity that counts 0 is left out: 2 `attention`, 0 `watch` and 1 `good` give two entries.
 * The test is written as `> 0` because React would print a bare 0.
 */
const SeverityCounts = ({ counts }: Pick<InsightsResponse, "counts">) => (
  <span className="flex gap-3">
    {SEVERITY_ORDER.map(
      (severity) =>
        counts[severity] > 0 && (
          <span key={severity} className="flex items-center gap-1.5">
            <SeverityDot severity={severity} />
            {translate(`insights.severity.${severity}`)} {counts[severity]}
          </span>
        ),
    )}
  </span>
);

/**
 * With no rows, `insufficientHistory` decides whether the note blames too short a history or says
 * that there is nothing to report.
 */
function AdviceRows({ answer, onOpen }: { answer: InsightsResponse; onOpen: () => void }) {
  const rows = advicePreview(answer.insights);
  // Counts of 3, 4, 0 and 1 make 8. With five rows shown, the button then offers all 8; when the
  // total is no more than the rows, there is no button.
  const count = sumOf(SEVERITY_ORDER, (severity) => answer.counts[severity]);
  return (
    <>
      {rows.length === 0 && (
        <SectionNote flush>
          {translate(answer.insufficientHistory ? "insights.noHistory.body" : "insights.empty.body")}
        </SectionNote>
      )}
      <ul>
        {rows.map((insight) => (
          <li
            key={insight.id}
            className="flex min-h-8 items-center gap-3 border-t border-line-soft px-4 py-1"
          >
            <SeverityDot severity={insight.severity} />
            <span className="min-w-0 flex-1">{insightTitle(insight)}</span>
            <InsightActionLink insight={insight} />
          </li>
        ))}
      </ul>
      {count > rows.length && (
        <div className="border-t border-line-soft p-1">
          <Button
            variant="subtle"
            className="w-full justify-center"
            onClick={onOpen}
            guide="insights.home.advice-view-all"
          >
            {translate("analytics.viewAllCount", { count })}
          </Button>
        </div>
      )}
    </>
  );
}

/**
 * Class names are written out in full because Tailwind finds them by scanning the source; a name
 * joined from pieces would get no style.
 */
const SEVERITY_COLORS: Readonly<Record<InsightSeverity, string>> = {
  attention: "bg-danger-ink",
  watch: "bg-warning-ink",
  opportunity: "bg-accent",
  good: "bg-success-ink",
};

/**
 * `flex-none` keeps the dot from being squeezed when a long title fills the row.
 */
export const SeverityDot = ({ severity }: { severity: InsightSeverity }) => (
  <span className={classList("size-2 flex-none rounded-full", SEVERITY_COLORS[severity])} />
);

/** Leads to where something can be done about it. */
export function InsightActionLink({ insight, guide }: { insight: Insight; guide?: string }) {
  // The hook has to stay above the early return, since React needs the same hooks to run on every
  // render.
  const navigate = useNavigate();
  const label = insightActionLabel(insight);
  const to = insight.action?.to;
  if (!label || !to) return null;
  return <TextLink chevron label={label} onOpen={() => void navigate(to)} guide={guide} />;
}
