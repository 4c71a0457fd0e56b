import { create } from "zustand";

function read(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

function keep(key: string, value: string) {
  try {
    localStorage.setItem(key, value);
  } catch {
    // The choice then lasts until the page closes.
  }
}

export const BILLING_SIDEBAR_SCREENS = ["pos", "invoice", "quickBill", "estimate", "salesReturn"] as const;
export type BillingSidebarScreen = (typeof BILLING_SIDEBAR_SCREENS)[number];

export const BILLING_SIDEBAR_GUIDE_IDS = {
  pos: "pos",
  invoice: "invoice",
  quickBill: "quick-bill",
  estimate: "estimate",
  salesReturn: "sales-return",
} as const satisfies Record<BillingSidebarScreen, string>;

const SIDEBAR_KEY = "tobrenk.billing-sidebar";
type SidebarPrefs = Record<BillingSidebarScreen, boolean>;

/** On for every screen that was not switched off. */
function readSidebarPrefs(): SidebarPrefs {
  const prefs = { pos: true, invoice: true, quickBill: true, estimate: true, salesReturn: true };
  try {
    const stored: unknown = JSON.parse(read(SIDEBAR_KEY) ?? "{}");
    const values = new Map<string, unknown>(Object.entries(stored ?? {}));
    for (const screen of BILLING_SIDEBAR_SCREENS) prefs[screen] = values.get(screen) !== false;
  } catch {
    // Unreadable, so nothing is switched off.
  }
  return prefs;
}

/** On which billing screens the side menu stays open. */
export const useBillingSidebarStore = create<{
  prefs: SidebarPrefs;
  set(screen: BillingSidebarScreen, on: boolean): void;
}>((change, state) => ({
  prefs: readSidebarPrefs(),
  set(screen, on) {
    const prefs = { ...state().prefs, [screen]: on };
    keep(SIDEBAR_KEY, JSON.stringify(prefs));
    change({ prefs });
  },
}));

const NOTICE_KEY = "tobrenk.offline-notice";

/** Whether a bar tells that the counter is offline. */
export const useOfflineNoticeStore = create<{ shown: boolean; set(on: boolean): void }>((change) => ({
  shown: read(NOTICE_KEY) !== "off",
  set(on) {
    keep(NOTICE_KEY, on ? "on" : "off");
    change({ shown: on });
  },
}));
