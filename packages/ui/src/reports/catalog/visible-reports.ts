import { useMemo } from "react";
import type { TaxPolicy } from "#shared/money/gst.ts";
import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { useTaxPolicy } from "#ui/data/settings.ts";
import { useModuleChecker } from "#ui/session/modules.ts";
import { placeNeeds } from "#ui/session/places.ts";
import { type ReportCatalogEntry, type ReportCatalogGroup, reportCatalog } from "./catalog.ts";

interface ShopAbilities {
  hasModule: (key?: string | null) => boolean;
  hasMultipleBranches: boolean;
  taxPolicy: TaxPolicy;
}

const HIDDEN_REPORTS: Readonly<Record<TaxPolicy, readonly string[]>> = {
  none: [],
  composition: ["gstr1", "gstr3b", "gstr9"],
  regular: ["gst-comp"],
};

/** The reports that the shop can use. */
export function visibleReportGroups(shop: ShopAbilities): ReportCatalogGroup[] {
  const { hasModule, hasMultipleBranches, taxPolicy } = shop;
  const isVisible = ({ id, route, multiBranch }: ReportCatalogEntry) =>
    hasModule(placeNeeds(route ?? undefined).module) &&
    (!multiBranch || hasMultipleBranches) &&
    !HIDDEN_REPORTS[taxPolicy].includes(id);
  return reportCatalog
    .filter(({ id, feature }) => hasModule(feature) && !(id === "gst" && taxPolicy === "none"))
    .map((group) => ({ ...group, reports: group.reports.filter(isVisible) }))
    .filter(({ reports }) => reports.length > 0);
}

export function useVisibleReports(): readonly ReportCatalogGroup[] {
  const hasModule = useModuleChecker();
  const hasMultipleBranches = useHasMultipleBranches();
  const taxPolicy = useTaxPolicy();
  return useMemo(
    () => visibleReportGroups({ hasModule, hasMultipleBranches, taxPolicy }),
    [hasModule, hasMultipleBranches, taxPolicy],
  );
}
