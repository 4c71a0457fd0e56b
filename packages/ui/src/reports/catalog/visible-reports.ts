/*
 * Narrows the report catalog to what a shop can use. The hook gathers modules, branches and tax
 * policy, reduces the end of GST to whether returns are still owed, and passes these to
 * visibleReportGroups, a plain function that can be tested without React. Groups are copied as
 * they are narrowed, so the shared catalog stays unchanged.
 */
import { useMemo } from "react";
import type { TaxPolicy } from "#shared/money/gst.ts";
import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { useToday } from "#ui/data/day.ts";
import { useGstEnd } from "#ui/data/gst-end.ts";
import { useTaxPolicy } from "#ui/data/settings.ts";
import { useModuleChecker } from "#ui/session/modules.ts";
import { placeNeeds } from "#ui/session/places.ts";
import { type ReportCatalogEntry, type ReportCatalogGroup, reportCatalog } from "./catalog.ts";

interface ShopAbilities {
  hasModule: (key?: string | null) => boolean;
  hasMultipleBranches: boolean;
  taxPolicy: TaxPolicy;
  /** Of the time when the shop still charged GST. */
  owesReturns: boolean;
}

/**
 * Keyed by the full TaxPolicy type, so a new policy won't compile until it has a list.
 */
const HIDDEN_REPORTS: Readonly<Record<TaxPolicy, readonly string[]>> = {
  none: ["gstr1", "gstr3b", "gstr2", "gstr9", "gst-comp"],
  composition: ["gstr1", "gstr3b", "gstr9"],
  regular: ["gst-comp"],
};

/**
 * Kept visible in spite of HIDDEN_REPORTS while returns are owed.
 */
const MONTHLY_RETURNS = ["gstr1", "gstr3b"];

/** Whether returns can still be due when GST has ended on a day: those of a quarter are, until the month after it is over. */
export function isReturnDue(gstEnd: string | null, today: string): boolean {
  if (!gstEnd) return false;
  const [year = 0, month = 1] = gstEnd.split("-").map(Number);
  const quarter = Math.floor((month - 1) / 3);
  // Date.UTC counts months from 0, so quarter * 3 + 4 is the second month after the quarter. An
  // end on 2026-11-01 gives quarter 3 and month 13, which rolls over to 2027-02-01, so 31 January
  // is the last day due. ISO dates compare as text in date order.
  return today < new Date(Date.UTC(year, quarter * 3 + 4, 1)).toISOString().slice(0, 10);
}

/** The reports that the shop can use. */
export function visibleReportGroups(shop: ShopAbilities): ReportCatalogGroup[] {
  const { hasModule, hasMultipleBranches, taxPolicy, owesReturns } = shop;
  // A report without a route has no place to ask about, so placeNeeds gets undefined for it.
  const isVisible = ({ id, route, multiBranch }: ReportCatalogEntry) =>
    hasModule(placeNeeds(route ?? undefined).module) &&
    (!multiBranch || hasMultipleBranches) &&
    (!HIDDEN_REPORTS[taxPolicy].includes(id) || (owesReturns && MONTHLY_RETURNS.includes(id)));
  // Empty groups are dropped after their reports are filtered: with GST gone and no returns owed,
  // all five reports of that group are hidden and the group goes too.
  return reportCatalog
    .filter(({ feature }) => hasModule(feature))
    .map((group) => ({ ...group, reports: group.reports.filter(isVisible) }))
    .filter(({ reports }) => reports.length > 0);
}

export function useVisibleReports(): readonly ReportCatalogGroup[] {
  const hasModule = useModuleChecker();
  const hasMultipleBranches = useHasMultipleBranches();
  const taxPolicy = useTaxPolicy();
  const today = useToday();
  const owesReturns = useGstEnd(({ since }) => isReturnDue(since, today));
  // `today` isn't a dependency because it acts through `owesReturns`, so a new day alone doesn't
  // build the list again.
  return useMemo(
    () => visibleReportGroups({ hasModule, hasMultipleBranches, taxPolicy, owesReturns }),
    [hasModule, hasMultipleBranches, taxPolicy, owesReturns],
  );
}
