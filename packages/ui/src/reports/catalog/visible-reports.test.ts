/*
 * Checks which reports a shop gets under different settings, how long returns stay due after GST
 * ends, and that the server's table ids are all in the catalog.
 */
import { expect, test } from "vitest";
import { REPORT_TABLE_IDS } from "#shared/reports/report-ids.ts";
import { reportTablePath } from "#ui/paths/reports.ts";
import { reportCatalog, reportIdForPath } from "./catalog.ts";
import { isReturnDue, visibleReportGroups } from "./visible-reports.ts";

/**
 * The shop with the most abilities; the cases override parts of it. The catalog has 48 reports and
 * this shop sees 47, as gst-comp is hidden under the regular policy.
 */
const shop = {
  hasModule: () => true,
  hasMultipleBranches: true,
  taxPolicy: "regular" as const,
  owesReturns: false,
};
/**
 * Refuses one module and allows the rest, an undefined key included, so groups without a feature
 * remain.
 */
const without = (module: string) => (key?: string | null) => key !== module;

// One branch loses Compare Branches and by-branch: 47 - 2 = 45. Composition hides three GST
// reports more and brings in gst-comp: 43. After GST, gstr1 and gstr3b remain while returns are
// due, which keeps the seventh group.
test.each([
  ["a regular shop with several branches", {}, 47, 7],
  ["with one branch", { hasMultipleBranches: false }, 45, 7],
  ["under the composition scheme", { hasMultipleBranches: false, taxPolicy: "composition" as const }, 43, 7],
  ["without GST", { hasMultipleBranches: false, taxPolicy: "none" as const }, 41, 6],
  ["after GST, while its returns are due", { taxPolicy: "none" as const, owesReturns: true }, 45, 7],
  ["without accounting", { hasModule: without("accounting") }, 36, 6],
])("the reports of %s", (_, abilities, reportCount, groupCount) => {
  const groups = visibleReportGroups({ ...shop, ...abilities });
  expect([groups.flatMap(({ reports }) => reports).length, groups.length]).toEqual([reportCount, groupCount]);
});

test("the last returns are due until the month after their quarter is over", () => {
  // 10 February falls in the quarter that ends in March, so 30 April is the last day due.
  const due = ["2027-04-30", "2027-05-01"].map((today) => isReturnDue("2027-02-10", today));
  expect([...due, isReturnDue("2026-11-01", "2027-01-31"), isReturnDue(null, "2027-01-01")]).toEqual([
    ...[true, false, true, false],
  ]);
});

test("every table of the server stands in the catalog, and its path leads back to it", () => {
  const listed = reportCatalog.flatMap(({ reports }) => reports).map(({ route }) => route);
  // Collects the ids that have no entry, so a failure names them.
  expect(REPORT_TABLE_IDS.filter((id) => !listed.includes(reportTablePath(id)))).toEqual([]);
  expect(["/reports/table/by-cust", "/reports", "/reports/table/unknown"].map(reportIdForPath)).toEqual([
    "by-cust",
    null,
    null,
  ]);
});
