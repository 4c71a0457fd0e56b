import type { Insight, InsightMetric, InsightValue } from "#shared/reports/insights.ts";
import { insights } from "#ui/i18n/insights.ts";
import { fillPlaceholders } from "#ui/i18n/translate.ts";
import { formatCellDate } from "#ui/lib/date-format.ts";
import { formatRupeesCompact } from "#ui/lib/money-format.ts";

interface InsightMessage {
  title: string;
  detail?: string;
  /** The parameter whose value of 1 asks for the wordings for one; an empty one says nothing. */
  plural?: string;
  titleOne?: string;
  detailOne?: string;
}

// Their names have dots, so that no key leads to them.
const MESSAGES: Readonly<Record<string, InsightMessage>> = insights.msg;

const messageOf = (id: string) => (Object.hasOwn(MESSAGES, id) ? MESSAGES[id] : undefined);

/** The sentence says which way a figure went: percentages come without their sign. */
export function formatInsightValue(value: InsightValue): string {
  switch (value.kind) {
    case "money":
      return formatRupeesCompact(value.value);
    case "pct":
      return String(Math.abs(value.value));
    case "date":
      return formatCellDate(value.value);
    default:
      return String(value.value);
  }
}

function fill(text: string, { params }: Insight): string {
  const values = Object.entries(params).map(([name, value]) => [name, formatInsightValue(value)] as const);
  return fillPlaceholders(text, Object.fromEntries(values));
}

function isOne({ plural }: InsightMessage, { params }: Insight): boolean {
  const count = plural === undefined ? undefined : params[plural];
  return count !== undefined && Number(count.value) === 1;
}

/** "sales.newThing" as "Sales new thing": a newer server knows more than this counter. */
function spelledOut(key: string): string {
  const words = key.replace(/[.-]/g, " ").replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`);
  return words.charAt(0).toUpperCase() + words.slice(1);
}

export function insightTitle(insight: Insight): string {
  const message = messageOf(insight.id);
  if (!message) return spelledOut(insight.id);
  return fill((isOne(message, insight) && message.titleOne) || message.title, insight);
}

/** What it means, or what to do. */
export function insightDetailText(insight: Insight): string | undefined {
  const message = messageOf(insight.id);
  const text = message && isOne(message, insight) ? (message.detailOne ?? message.detail) : message?.detail;
  return text && fill(text, insight);
}

export const insightActionLabel = ({ action }: Insight) => action && labelOf(insights.action, action.key);
export const insightMetricLabel = (key: string) => labelOf(insights.metric, key);

const labelOf = (labels: Readonly<Record<string, string>>, key: string) =>
  (Object.hasOwn(labels, key) && labels[key]) || spelledOut(key);

/** "+₹12K": by how much a figure went up or down. */
export function metricChangeText({ changeAbs, changePct }: InsightMetric): string | null {
  if (!changeAbs) return null;
  const isRise = (changePct ?? Number(changeAbs.value)) > 0;
  return (isRise ? "+" : "-") + formatInsightValue(changeAbs).replace(/^-/, "");
}
