import { expect, test } from "vitest";
import { REPORT_TABLE_IDS } from "#shared/reports/report-ids.ts";
import { reportTablePath } from "#ui/paths/reports.ts";
import { reportCatalog, reportIdForPath } from "./catalog.ts";
import { visibleReportGroups } from "./visible-reports.ts";

const shop = { hasModule: () => true, hasMultipleBranches: true, taxPolicy: "regular" as const };
const without = (module: string) => (key?: string | null) => key !== module;

test.each([
  ["a regular shop with several branches", {}, 47, 7],
  ["with one branch", { hasMultipleBranches: false }, 45, 7],
  ["under the composition scheme", { hasMultipleBranches: false, taxPolicy: "composition" as const }, 43, 7],
  ["without GST", { hasMultipleBranches: false, taxPolicy: "none" as const }, 41, 6],
  ["without accounting", { hasModule: without("accounting") }, 36, 6],
])("the reports of %s", (_, abilities, reportCount, groupCount) => {
  const groups = visibleReportGroups({ ...shop, ...abilities });
  expect([groups.flatMap(({ reports }) => reports).length, groups.length]).toEqual([reportCount, groupCount]);
});

test("every table of the server stands in the catalog, and its path leads back to it", () => {
  const listed = reportCatalog.flatMap(({ reports }) => reports).map(({ route }) => route);
  expect(REPORT_TABLE_IDS.filter((id) => !listed.includes(reportTablePath(id)))).toEqual([]);
  expect(["/reports/table/by-cust", "/reports", "/reports/table/unknown"].map(reportIdForPath)).toEqual([
    "by-cust",
    null,
    null,
  ]);
});
