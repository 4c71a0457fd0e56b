/*
 * Runs the report schemas against sample values and compares what they refuse, then pins a few
 * defaults and the answers of the report id helpers. Most of it is one table, in which an empty
 * list of refusals means that the value is accepted.
 */
import { expect, test } from "vitest";
import type { z } from "zod";
import { ID, refusals } from "#shared/commerce/refusals.fixture.ts";
import { CashBookQuerySchema } from "./cash-statements.ts";
import { DashboardDetailKindSchema, DashboardSlotSchema } from "./dashboard-details.ts";
import { DashboardQuerySchema } from "./dashboards.ts";
import { Gstr1QuerySchema, Gstr1SectionDataSchema } from "./gstr1.ts";
import { InsightsQuerySchema, InsightsResponseSchema } from "./insights.ts";
import { CustomerStatementQuerySchema } from "./party-statements.ts";
import { gstReportPeriodKind, reportFilters, reportIsAsOf, reportTakesSeriesFilter } from "./report-ids.ts";
import { SalesSummaryQuerySchema } from "./sales-summary.ts";
import { BalanceSheetQuerySchema } from "./statements.ts";
import { ReportTableExportQuerySchema, ReportTableQuerySchema } from "./tables.ts";

/**
 * The word before the colon is the field that the refusal hangs on. Both rules about a span report
 * on `from`, even when it is `to` that is missing.
 */
const bothDays = "from: A custom period needs both from and to.";
const inOrder = "from: The start date must not be after the end date.";
const noTax = { taxableValue: "0.00", igst: "0.00", cgst: "0.00", sgst: "0.00", totalTax: "0.00" };

/**
 * `value` is unknown so that a case can hold what the types would forbid. Several cases step just
 * past a bound: 51 customer ids, a search of 101 characters, a cursor of 513, a limit of 0 or 201.
 * The quarter "2026-Q1" passes for a report table but is refused by Gstr1QuerySchema.
 */
const cases: [name: string, record: z.ZodType, value: unknown, refused: string[]][] = [
  [
    "a report table",
    ReportTableQuerySchema,
    { from: "2026-04-01", period: "2026-Q1", limit: "200", withTotal: "true", customerIds: `${ID},${ID}` },
    [],
  ],
  [
    "a report table beyond its bounds",
    ReportTableQuerySchema,
    {
      ...{ from: "1 April", period: "2026-Q5", limit: "0", cursor: "x".repeat(513), search: "x".repeat(101) },
      ...{ customerIds: Array(51).fill(ID), movementType: "theft" },
    },
    [
      ...["from", "search", "period: Not a GST return period", "movementType", "customerIds"],
      ...["cursor", "limit"],
    ],
  ],
  ["a whole report", ReportTableExportQuerySchema, { dir: "up" }, ["dir"]],

  ["a balance sheet on no day", BalanceSheetQuerySchema, { asOf: "2026-02-30" }, ["asOf"]],
  ["201 rows of the cash book", CashBookQuerySchema, { limit: "201", to: null }, ["limit"]],
  ["sales by a strange tender", SalesSummaryQuerySchema, { paymentMode: "barter" }, ["paymentMode"]],
  ["a statement of nobody", CustomerStatementQuerySchema, { from: "2026-04-01" }, ["customerId"]],

  ["a return's quarter", Gstr1QuerySchema, { period: "2026-Q1", section: "b2d" }, ["period", "section"]],
  ["advances", Gstr1SectionDataSchema, { section: "at", rows: [], totals: noTax, unavailable: true }, []],
  [
    "advances that claim to be known",
    Gstr1SectionDataSchema,
    { section: "at", rows: [], totals: noTax },
    ["unavailable"],
  ],
  [
    "supplies without tax",
    Gstr1SectionDataSchema,
    {
      section: "nil",
      rows: [{ supplyKind: "intra", registered: false, nilRated: "5.00", invoiceCount: 1 }],
      totals: noTax,
    },
    [],
  ],

  [
    "a custom period without its end",
    DashboardQuerySchema,
    { period: "custom", from: "2026-04-01" },
    [bothDays],
  ],
  [
    "a period backwards",
    InsightsQuerySchema,
    { period: "custom", from: "2026-05-01", to: "2026-04-01" },
    [inOrder],
  ],
  ["an hour of the day", DashboardSlotSchema, { slot: 24, revenue: "0.00", bills: 0 }, ["slot"]],
  ["a card without details", DashboardDetailKindSchema, "low-stock", ["record"]],
];

test.each(cases)("%s", (_name, record, value, refused) => {
  // toEqual compares order too, so a case has to list its refusals in the order in which they are
  // reported.
  expect(refusals(record, value)).toEqual(refused);
});

// The two queries differ in their default: insights start from the month, a dashboard from today.
test("what questions and answers say when left out", () => {
  expect([InsightsQuerySchema.parse({}).period, DashboardQuerySchema.parse({}).period]).toEqual([
    "this-month",
    "today",
  ]);
  // An answer without charts reads as one with an empty list, so a reader need not check for
  // undefined.
  expect(InsightsResponseSchema.shape.charts.parse(undefined)).toEqual([]);
});

// The answers are, in order: takes a series filter, is as of a day, kind of GST period, filter
// keys. "constructor" is a name that plain objects inherit, so looking it up unchecked would find
// a function; it has to be answered like an unknown id.
test.each([
  ["commission", [false, false, null, ["salespersonIds", "status"]]],
  ["sales-ret", [true, false, null, ["customerIds"]]],
  ["low-stock", [false, true, null, []]],
  ["gst-comp", [false, false, "quarter", []]],
  ["constructor", [false, false, null, []]],
])("what the report %s can be asked", (id, answers) => {
  const { keys } = reportFilters(id);
  expect([reportTakesSeriesFilter(id), reportIsAsOf(id), gstReportPeriodKind(id), keys]).toEqual(answers);
});
