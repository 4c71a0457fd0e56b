import { createStore } from "zustand/vanilla";
import { type BillTab, isEmptyTab, newBillTab } from "./bill-tab.ts";
import { keepBillTabs, loadSavedBillTabs, MAX_BILL_TABS } from "./saved-tabs.ts";

export interface BillTabsState {
  /** The shop whose bills these are; null until the session is known. */
  tenantId: string | null;
  /** Never empty. */
  tabs: readonly BillTab[];
  activeId: string;
}

/** What a bill brings into a tab. */
export type BillFields = Partial<Omit<BillTab, "id" | "createdAt">>;

function firstState(): BillTabsState {
  const tab = newBillTab();
  return { tenantId: null, tabs: [tab], activeId: tab.id };
}

const store = createStore(firstState);

const WRITE_AFTER_MS = 4;
let unsaved: ReturnType<typeof setTimeout> | undefined;

// One keystroke may change a tab several times; the whole list is written once for all of them.
function saveSoon() {
  unsaved ??= setTimeout(saveNow, WRITE_AFTER_MS);
}

function saveNow() {
  if (unsaved === undefined) return;
  clearTimeout(unsaved);
  unsaved = undefined;
  const { tenantId, tabs } = store.getState();
  if (tenantId) keepBillTabs(tenantId, tabs);
}

function change(state: Partial<BillTabsState>) {
  store.setState(state);
  if (state.tabs) saveSoon();
}

function replaceTab(id: string, replacement: BillTab) {
  const { tabs, activeId } = store.getState();
  if (!tabs.some((tab) => tab.id === id)) return;
  change({
    tabs: tabs.map((tab) => (tab.id === id ? replacement : tab)),
    activeId: activeId === id ? replacement.id : activeId,
  });
}

/** The open bills of the counter. Every change of them is kept, so that a restart loses none. */
export const billTabsStore = {
  getState: store.getState,
  getInitialState: store.getInitialState,
  subscribe: store.subscribe,

  /** Writes at once what is not written yet. */
  flush: saveNow,

  adoptTenant(tenantId: string) {
    if (store.getState().tenantId === tenantId) return;
    saveNow();
    const saved = loadSavedBillTabs(tenantId);
    const [first = newBillTab(), ...others] = saved;
    store.setState({ tenantId, tabs: [first, ...others], activeId: first.id });
  },

  newTab() {
    const { tabs } = store.getState();
    if (tabs.length >= MAX_BILL_TABS) return;
    const tab = newBillTab();
    change({ tabs: [...tabs, tab], activeId: tab.id });
  },

  closeTab(id: string) {
    const { tabs, activeId } = store.getState();
    const position = tabs.findIndex((tab) => tab.id === id);
    if (position < 0) return;
    const left = tabs.filter((tab) => tab.id !== id);
    const neighbour = left[Math.max(position - 1, 0)] ?? newBillTab();
    change({
      tabs: left.length ? left : [neighbour],
      activeId: activeId === id ? neighbour.id : activeId,
    });
  },

  /** A new bill never lands on an issued one that is being corrected. */
  dropEdits() {
    const { tabs, activeId } = store.getState();
    const kept = tabs.filter((tab) => tab.edit === null);
    if (kept.length === tabs.length) return;
    if (kept.some((tab) => tab.id === activeId)) return change({ tabs: kept });
    const tab = newBillTab();
    change({ tabs: [...kept, tab], activeId: tab.id });
  },

  /** For someone who asked for a new bill: the one in front if nothing is on it, else one more. */
  openFreshBill() {
    const { tabs, activeId } = store.getState();
    if (!tabs.some((tab) => tab.id === activeId && isEmptyTab(tab))) billTabsStore.newTab();
  },

  activate(id: string) {
    if (store.getState().tabs.some((tab) => tab.id === id)) store.setState({ activeId: id });
  },

  patchTab(id: string, patch: BillFields) {
    const tab = store.getState().tabs.find((open) => open.id === id);
    if (tab) replaceTab(id, { ...tab, ...patch });
  },

  /**
   * Empties the tab. What it holds next is another bill with an id of its own, so that nothing that still knows
   * the old one (a save, a bill handed to another screen) can touch it.
   */
  clearTab(id: string) {
    replaceTab(id, newBillTab());
  },

  /**
   * Puts a whole bill into a tab and shows it: the tab that holds this bill already, else the one in front when
   * it is empty, else a new one. Answers false when no more bills may be open: then nothing has changed.
   */
  openBill(bill: BillFields, tabId?: string | null): boolean {
    const { tabs, activeId } = store.getState();
    const own = tabs.find((tab) => tab.id === tabId);
    const known =
      own ??
      tabs.find((tab) => holdsDocumentOf(tab, bill)) ??
      tabs.find((tab) => tab.id === activeId && isEmptyTab(tab));
    const opened = { ...newBillTab(), ...(own && keptBy(own, bill)), ...bill };
    if (known) {
      replaceTab(known.id, opened);
      store.setState({ activeId: opened.id });
      return true;
    }
    if (tabs.length >= MAX_BILL_TABS) return false;
    change({ tabs: [...tabs, opened], activeId: opened.id });
    return true;
  },
};

/** What only a tab knows of its bill, and the screen that hands it back does not. */
const keptBy = (
  { priceTierId, estimate, customer, redeemPoints }: BillTab,
  bill: BillFields,
): BillFields => ({
  priceTierId,
  estimate,
  ...(customer?.id === bill.customer?.id && { redeemPoints }),
});

const holdsDocumentOf = (tab: BillTab, { draft, edit, estimate }: BillFields) =>
  (draft && tab.draft?.id === draft.id) ||
  (edit && tab.edit?.id === edit.id) ||
  (estimate && tab.estimate?.id === estimate.id);

if (typeof addEventListener === "function") addEventListener("pagehide", saveNow);
