/*
 * Sets the vocabulary for questions about a period and for the findings that answer them. A query
 * names a period and perhaps its days, `checkPeriod` verifies that they fit together, and the
 * response gives back the resolved window with insights and charts. An insight carries keys and
 * typed values instead of finished sentences, so wording and number format are left to whoever
 * displays it. The period helpers and the window are also used by the dashboard schemas.
 */
import { z } from "zod";
import { integerFromText } from "#shared/commerce/fields.ts";

/**
 * Only "custom" takes its days from the query; the other names stand for days that have to be
 * worked out.
 */
export const INSIGHT_PERIODS = [
  "today",
  "yesterday",
  "this-week",
  "last-week",
  "this-month",
  "last-month",
  "this-quarter",
  "last-quarter",
  "this-year",
  "last-year",
  "custom",
] as const;
export const InsightPeriodSchema = z.enum(INSIGHT_PERIODS);
export type InsightPeriod = z.infer<typeof InsightPeriodSchema>;

export const INSIGHT_COMPARISONS = ["dod", "wow", "mom", "qoq", "yoy", "same-period", "none"] as const;
export const InsightComparisonSchema = z.enum(INSIGHT_COMPARISONS);
export type InsightComparison = z.infer<typeof InsightComparisonSchema>;

/** Days are inclusive. */
export const InsightWindowSchema = z.object({
  from: z.string(),
  to: z.string(),
  /** Null without comparable history. */
  previousFrom: z.string().nullable(),
  previousTo: z.string().nullable(),
  comparison: InsightComparisonSchema,
  /** It ends today and has not finished. */
  partial: z.boolean(),
});
export type InsightWindow = z.infer<typeof InsightWindowSchema>;

/**
 * Checks the form, not the calendar. The fixed width matters to `checkPeriod`, which compares days
 * as text: "2026-09-30" sorts before "2026-10-01", whereas "2026-9-30" would sort after it.
 */
const day = z
  .string()
  .regex(/^\d{4}-\d{2}-\d{2}$/)
  .optional();

/**
 * The least a query must yield for `checkPeriod` to accept it; further fields such as `topic` are
 * free. `period` is required because its default is filled in by then.
 */
interface PeriodAsked {
  period: InsightPeriod;
  from?: string | undefined;
  to?: string | undefined;
}

/** The period of a question, with its days when it is custom; `standard` when none is named. */
export const periodFields = (standard: InsightPeriod) => ({
  period: InsightPeriodSchema.default(standard),
  from: day,
  to: day,
});

/**
 * Returns the same schema type, so the fields of the query stay known. The first rule concerns
 * "custom" alone, the second any period that comes with both days. With "custom" and only `from`,
 * just the first fails; from 2026-04-10 to 2026-04-09 just the second; equal days pass as a period
 * of one day.
 */
export const checkPeriod = <Query extends z.ZodType<PeriodAsked>>(query: Query): Query =>
  query
    .refine(({ period, from, to }) => period !== "custom" || Boolean(from && to), {
      path: ["from"],
      error: "A custom period needs both from and to.",
    })
    .refine(({ from, to }) => !from || !to || from <= to, {
      path: ["from"],
      error: "The start date must not be after the end date.",
    });

/**
 * The response counts insights under these same four names, written out there by hand, so a new
 * severity has to be added to `counts` too.
 */
export const INSIGHT_SEVERITIES = ["attention", "watch", "good", "opportunity"] as const;
export const InsightSeveritySchema = z.enum(INSIGHT_SEVERITIES);
export type InsightSeverity = z.infer<typeof InsightSeveritySchema>;

export const INSIGHT_TOPICS = ["sales", "products", "inventory", "people", "customers", "money"] as const;
export const InsightTopicSchema = z.enum(INSIGHT_TOPICS);
export type InsightTopic = z.infer<typeof InsightTopicSchema>;

/**
 * `kind` decides both the format and the type of `value`: money and quantities are strings,
 * percentages and whole numbers are numbers.
 */
export const InsightValueSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("money"), value: z.string() }),
  z.object({ kind: z.literal("pct"), value: z.number() }),
  z.object({ kind: z.literal("int"), value: z.int() }),
  z.object({ kind: z.literal("qty"), value: z.string() }),
  /** A name that the shop typed, never translated. */
  z.object({ kind: z.literal("name"), value: z.string() }),
  z.object({ kind: z.literal("days"), value: z.int() }),
  z.object({ kind: z.literal("date"), value: z.string() }),
]);
export type InsightValue = z.infer<typeof InsightValueSchema>;

/**
 * The short identifier shared by actions, metrics and charts; empty text is refused.
 */
const key = z.string().min(1).max(40);

export const InsightActionSchema = z.object({
  key,
  /** A path inside the application. */
  to: z.string().min(1).max(200),
});

/**
 * `inverted` changes the judgement and not the sign: a `changePct` of 12 is still a rise, but one
 * to be shown as bad. The previous value and both changes may each be null.
 */
export const InsightMetricSchema = z.object({
  key,
  current: InsightValueSchema,
  previous: InsightValueSchema.nullable(),
  changePct: z.number().nullable(),
  changeAbs: InsightValueSchema.nullable(),
  /** A rise is bad, as for returns and discounts. */
  inverted: z.boolean(),
});
export type InsightMetric = z.infer<typeof InsightMetricSchema>;

/**
 * `params` holds the values to be put into the text by name. `metric` and `action` are null for a
 * finding without a figure or without anywhere to go.
 */
export const InsightSchema = z.object({
  id: z.string().min(1).max(60),
  topic: InsightTopicSchema,
  severity: InsightSeveritySchema,
  score: z.int().min(0).max(100),
  params: z.record(z.string(), InsightValueSchema),
  metric: InsightMetricSchema.nullable(),
  action: InsightActionSchema.nullable(),
});
export type Insight = z.infer<typeof InsightSchema>;

export const INSIGHT_CHART_KINDS = ["line", "bar"] as const;
export const INSIGHT_CHART_UNITS = ["money", "int", "qty"] as const;

/**
 * The value has no `kind` of its own; the `unit` of the chart tells how to format it.
 */
export const InsightPointSchema = z.object({
  label: z.string().max(80),
  value: z.string(),
  previous: z.string().nullable(),
});

export const InsightChartSchema = z.object({
  id: key,
  topic: InsightTopicSchema,
  kind: z.enum(INSIGHT_CHART_KINDS),
  unit: z.enum(INSIGHT_CHART_UNITS),
  inverted: z.boolean(),
  points: z.array(InsightPointSchema).max(120),
});

/**
 * The extra fields go in before `checkPeriod`, so its rules sit on the finished object.
 */
export const InsightsQuerySchema = checkPeriod(
  z.object({
    ...periodFields("this-month"),
    topic: InsightTopicSchema.optional(),
    limit: integerFromText(1, 200).optional(),
  }),
);
export type InsightsQuery = z.infer<typeof InsightsQuerySchema>;

/**
 * `charts` becomes an empty list when absent, so readers of the parsed response need no check for
 * undefined. `marginHidden` tells missing profit findings from a shop that had none.
 */
export const InsightsResponseSchema = z.object({
  window: InsightWindowSchema,
  insights: z.array(InsightSchema),
  counts: z.object({ attention: z.int(), watch: z.int(), good: z.int(), opportunity: z.int() }),
  /** The caller may not see margins, so no profit rule was run. */
  marginHidden: z.boolean(),
  insufficientHistory: z.boolean(),
  charts: z.array(InsightChartSchema).max(8).default([]),
});
export type InsightsResponse = z.infer<typeof InsightsResponseSchema>;
