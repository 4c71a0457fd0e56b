import type { ReportCatalogEntry, ReportCatalogGroup } from "../catalog/catalog.ts";

const holds = (text: string, search: string) => text.toLowerCase().includes(search.trim().toLowerCase());

/** All of them for an empty search. */
export const filterReportsByName = (reports: readonly ReportCatalogEntry[], search: string) =>
  reports.filter(({ name }) => holds(name, search));

/** A category that is found by its own name keeps all its reports. */
export const filterHubGroups = (groups: readonly ReportCatalogGroup[], search: string) =>
  groups
    .map((group) => ({
      group,
      reports: holds(group.label, search) ? group.reports : filterReportsByName(group.reports, search),
    }))
    .filter(({ reports }) => reports.length > 0);
