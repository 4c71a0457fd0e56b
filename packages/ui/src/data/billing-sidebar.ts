/*
 * Remembers for each billing screen whether the navigation stays. The choices are read from
 * storage when the store is created, and each change is written back as a whole record before the
 * state changes.
 */
import { create } from "zustand";
import { recordOf } from "#shared/rules/record-of.ts";
import { isPlainRecord, readStoredJson, writeStoredJson } from "#ui/lib/stored-json.ts";

/**
 * The list from which the type and the stored record are both built.
 */
export const BILLING_SIDEBAR_SCREENS = ["pos", "invoice", "quickBill", "estimate", "salesReturn"] as const;
export type BillingSidebarScreen = (typeof BILLING_SIDEBAR_SCREENS)[number];

export const BILLING_SIDEBAR_GUIDE_IDS = {
  pos: "pos",
  invoice: "invoice",
  quickBill: "quick-bill",
  estimate: "estimate",
  salesReturn: "sales-return",
} as const satisfies Record<BillingSidebarScreen, string>;

/**
 * Renaming this key would lose the saved choices and switch every screen on again.
 */
const SIDEBAR_KEY = "tobrenk.billing-sidebar";
type SidebarPrefs = Record<BillingSidebarScreen, boolean>;

/** On for every screen that was not switched off. */
function readSidebarPrefs(): SidebarPrefs {
  const stored = readStoredJson(SIDEBAR_KEY);
  // Only an explicit false switches off, so a screen added later starts on; a stored { pos: false
  // } leaves the other four on.
  const isOn = (screen: BillingSidebarScreen) => !isPlainRecord(stored) || stored[screen] !== false;
  return recordOf(BILLING_SIDEBAR_SCREENS, isOn);
}

/** On which billing screens the navigation stays. */
export const useBillingSidebarStore = create<{
  prefs: SidebarPrefs;
  set(screen: BillingSidebarScreen, on: boolean): void;
}>((change, state) => ({
  prefs: readSidebarPrefs(),
  set(screen, on) {
    // Copies the other screens, as the write replaces all that was stored.
    const prefs = { ...state().prefs, [screen]: on };
    writeStoredJson(SIDEBAR_KEY, prefs);
    change({ prefs });
  },
}));
