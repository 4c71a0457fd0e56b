import { useMemo, useSyncExternalStore } from "react";
import { readStored } from "#ui/lib/stored.ts";
import { useMe } from "#ui/session/me.ts";
import type { ReportCatalogEntry, ReportCatalogGroup } from "../catalog/catalog.ts";
import { REPORT_PREFS_EVENT, readReportPrefs, reportPrefsKey, toggleReportPin } from "./prefs.ts";

export interface ReportPins {
  pinned: readonly ReportCatalogEntry[];
  recent: readonly ReportCatalogEntry[];
  isPinned: (id: string) => boolean;
  togglePin: (id: string) => void;
}

export const useReportUserKey = () => useMe().data?.user.id ?? "anonymous";

function subscribe(onChange: () => void): () => void {
  window.addEventListener(REPORT_PREFS_EVENT, onChange);
  return () => window.removeEventListener(REPORT_PREFS_EVENT, onChange);
}

/** The user's pinned and latest reports, as far as the shop can use them. */
export function useReportPrefs(groups: readonly ReportCatalogGroup[]): ReportPins {
  const userKey = useReportUserKey();
  const stored = useSyncExternalStore(subscribe, () => readStored(reportPrefsKey(userKey)));
  return useMemo(() => {
    // Read again for each change of the stored text.
    const prefs = stored ? readReportPrefs(userKey) : {};
    const reports = groups.flatMap((group) => group.reports);
    const defaultPins = reports.filter(({ pinned }) => pinned).map(({ id }) => id);
    const pins = prefs.pinned ?? defaultPins;
    const openable = (ids: readonly string[]) =>
      ids.flatMap((id) => reports.filter((report) => report.id === id && report.route));
    return {
      pinned: openable(pins),
      recent: openable(prefs.recent ?? []),
      isPinned: (id) => pins.includes(id),
      togglePin: (id) => toggleReportPin(userKey, id, defaultPins),
    };
  }, [stored, userKey, groups]);
}
