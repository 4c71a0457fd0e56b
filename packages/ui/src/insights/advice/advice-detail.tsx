/*
 * Shows all insights of a period, grouped by severity, with a row of chips that narrows them to
 * one topic. The chosen topic is state of `AdviceDetail` and part of the request, so the answer
 * arrives already narrowed and is just grouped here. `InsightQueryState` calls `AdviceGroups` once
 * there is an answer. The toolbar and the chips stand outside it, so the topic can still be
 * changed while figures load or after they failed.
 */
import { useState } from "react";
import type { Insight, InsightMetric, InsightsResponse, InsightTopic } from "#shared/reports/insights.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { ChangeText } from "#ui/figures/kpi-tile.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { ToggleChip } from "#ui/kit/list/toggle-chip.tsx";
import { type DetailProps, InsightQueryState } from "../detail-page.tsx";
import { InsightActionLink, SeverityDot } from "./advice-card.tsx";
import { ADVICE_ALL_LIMIT, INSIGHT_TOPIC_ORDER, SEVERITY_ORDER } from "./order.ts";
import {
  formatInsightValue,
  insightDetailText,
  insightMetricLabel,
  insightTitle,
  metricChangeText,
} from "./wording.ts";

const GUIDE = "insights.detail-advice";

/** Everything that was found in the period, by how much it matters. */
export function AdviceDetail({ query, toolbar }: DetailProps) {
  const [topic, setTopic] = useState<InsightTopic | null>(null);
  // Spreading `null` adds nothing, so without a choice the request has no `topic` at all; choosing
  // "sales" adds `topic: "sales"` beside the limit of 200.
  const read = useRead(api.insights.list, { ...query, limit: ADVICE_ALL_LIMIT, ...(topic && { topic }) });
  return (
    <>
      {toolbar(read.data?.window)}
      <TopicFilter topic={topic} onChange={setTopic} />
      <InsightQueryState query={read}>
        {(answer) => <AdviceGroups answer={answer} topic={topic} />}
      </InsightQueryState>
    </>
  );
}

interface TopicFilterProps {
  /**
   * `null` stands for all topics.
   */
  topic: InsightTopic | null;
  onChange: (topic: InsightTopic | null) => void;
}

/**
 * The `null` choice comes first and takes its label from `insights.topic.all`. React turns its key
 * into the string "null", which differs from the topic names.
 */
const TopicFilter = ({ topic, onChange }: TopicFilterProps) => (
  <fieldset
    aria-label={translate("analytics.card.advice")}
    className="flex flex-none gap-1 border-b border-line px-4 py-1"
    {...guideId(`${GUIDE}.topics`)}
  >
    {[null, ...INSIGHT_TOPIC_ORDER].map((choice) => (
      <ToggleChip
        key={choice}
        label={translate(`insights.topic.${choice ?? "all"}`)}
        active={choice === topic}
        onClick={() => onChange(choice)}
      />
    ))}
  </fieldset>
);

/**
 * Too short a history goes before an empty topic. The result is the middle part of a key, as in
 * `insights.noTopic.title`; its literal type lets `translate` check each possible key, where a
 * plain `string` would pass as soon as some key fits.
 */
function emptyTexts({ insufficientHistory }: InsightsResponse, topic: InsightTopic | null) {
  if (insufficientHistory) return "noHistory";
  return topic ? "noTopic" : "empty";
}

function AdviceGroups({ answer, topic }: { answer: InsightsResponse; topic: InsightTopic | null }) {
  const { insights, insufficientHistory, marginHidden } = answer;
  if (insights.length === 0) {
    const texts = emptyTexts(answer, topic);
    return (
      <ListNotice
        icon="insights"
        title={translate(`insights.${texts}.title`)}
        hint={translate(`insights.${texts}.body`)}
      />
    );
  }
  // The notes on missing comparisons and hidden margins appear above the insights that could still
  // be found; both can show at once.
  return (
    <>
      {(insufficientHistory || marginHidden) && (
        <div className="border-b border-line px-4 py-2 text-label text-ink-3">
          {insufficientHistory && <p>{translate("insights.noComparisons")}</p>}
          {marginHidden && <p>{translate("insights.marginHidden")}</p>}
        </div>
      )}
      {SEVERITY_ORDER.map((severity) => {
        // Filtering keeps the order of the answer within a group; unlike the preview on the card,
        // nothing is sorted by score here. The number in the heading counts these loaded insights
        // and does not come from `counts`.
        const own = insights.filter((insight) => insight.severity === severity);
        return (
          own.length > 0 && (
            <section key={severity} {...guideId(`${GUIDE}.group-${severity}`)}>
              <h2 className="flex h-7 items-center gap-2 border-b border-line bg-sunken px-4 text-label font-medium text-ink-2">
                <SeverityDot severity={severity} />
                {translate(`insights.severity.${severity}`)}
                <span className="font-normal text-ink-3">{own.length}</span>
              </h2>
              {own.map((insight) => (
                <InsightCard key={insight.id} insight={insight} />
              ))}
            </section>
          )
        );
      })}
    </>
  );
}

function InsightCard({ insight }: { insight: Insight }) {
  // An insight whose id has no wording gets a title spelled out from the id, but no detail, so the
  // paragraph is left out.
  const detail = insightDetailText(insight);
  return (
    <article
      className="flex items-start gap-6 border-b border-line-soft px-4 py-3"
      {...guideId(`insights.advice.card-${insight.id}`)}
    >
      <div className="min-w-0 flex-1 pl-4">
        <h3 className="font-medium">{insightTitle(insight)}</h3>
        {detail && <p className="max-w-prose text-ink-2">{detail}</p>}
      </div>
      {insight.metric && <InsightMetricLine metric={insight.metric} />}
      <InsightActionLink insight={insight} guide={`insights.advice.action-${insight.id}`} />
    </article>
  );
}

/** The figure behind it, and how it has changed. */
function InsightMetricLine({ metric }: { metric: InsightMetric }) {
  // The percentage and the amount are independent: with `changePct` at `null` no arrow is drawn,
  // yet `metricChangeText` can still give "+₹12K", taking the sign from the amount itself.
  const { key, current, changePct, inverted } = metric;
  return (
    <p className="flex flex-none items-baseline gap-1.5 text-label text-ink-3">
      {insightMetricLabel(key)}
      <span className="text-title font-semibold text-ink">{formatInsightValue(current)}</span>
      {changePct !== null && (
        <ChangeText arrow={changePct > 0 ? "↑" : "↓"} percent={changePct} inverted={inverted} />
      )}
      {metricChangeText(metric)}
    </p>
  );
}
