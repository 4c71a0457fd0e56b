import { isPlainRecord, readStoredJson, writeStoredJson } from "#ui/lib/stored-json.ts";

/** What a user has arranged for himself on this counter. */
export interface ReportPrefs {
  /** In his order; without it, the catalog's pins hold. */
  pinned?: string[];
  /** The newest first. */
  recent?: string[];
}

export const REPORT_PREFS_EVENT = "tobrenk:report-prefs";
const RECENT_REPORTS_MAX = 6;

export const reportPrefsKey = (userKey: string) => `tobrenk.report-prefs.${userKey}`;

export function readReportPrefs(userKey: string): ReportPrefs {
  const stored = readStoredJson(reportPrefsKey(userKey));
  if (!isPlainRecord(stored)) return {};
  const listOf = (value: unknown) =>
    Array.isArray(value) ? value.filter((id): id is string => typeof id === "string") : undefined;
  const pinned = listOf(stored.pinned);
  const recent = listOf(stored.recent);
  return { ...(pinned && { pinned }), ...(recent && { recent }) };
}

function writeReportPrefs(userKey: string, prefs: ReportPrefs): void {
  writeStoredJson(reportPrefsKey(userKey), prefs);
  window.dispatchEvent(new CustomEvent(REPORT_PREFS_EVENT, { detail: userKey }));
}

/** The first change turns the default pins into the user's own. */
export function toggleReportPin(userKey: string, id: string, defaultPins: readonly string[]): void {
  const prefs = readReportPrefs(userKey);
  const pinned = prefs.pinned ?? [...defaultPins];
  writeReportPrefs(userKey, {
    ...prefs,
    pinned: pinned.includes(id) ? pinned.filter((one) => one !== id) : [...pinned, id],
  });
}

export function recordReportView(userKey: string, id: string): void {
  const prefs = readReportPrefs(userKey);
  const recent = prefs.recent ?? [];
  if (recent[0] === id) return;
  const others = recent.filter((one) => one !== id);
  writeReportPrefs(userKey, { ...prefs, recent: [id, ...others].slice(0, RECENT_REPORTS_MAX) });
}
