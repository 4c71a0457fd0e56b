/*
 * Fixes the order of severities and topics, and how many insights are shown or asked for.
 * `advicePreview` sorts a copy by place in `SEVERITY_ORDER`, then by higher score, before cutting:
 * `attention` with score 1 precedes `watch` with 90.
 */
import type { Insight, InsightSeverity, InsightTopic } from "#shared/reports/insights.ts";

/** As they are shown: what costs money first. */
export const SEVERITY_ORDER: readonly InsightSeverity[] = ["attention", "watch", "opportunity", "good"];
export const INSIGHT_TOPIC_ORDER: readonly InsightTopic[] = [
  "sales",
  "products",
  "inventory",
  "people",
  "customers",
  "money",
];

const ADVICE_PREVIEW_COUNT = 5;
export const ADVICE_ALL_LIMIT = 200;

/** The few that matter most. */
export const advicePreview = (insights: readonly Insight[]) =>
  insights
    .toSorted(
      (one, other) =>
        SEVERITY_ORDER.indexOf(one.severity) - SEVERITY_ORDER.indexOf(other.severity) ||
        other.score - one.score,
    )
    .slice(0, ADVICE_PREVIEW_COUNT);
