import { shallow } from "zustand/shallow";
import { createStore } from "zustand/vanilla";
import { keepOpenBills, MAX_OPEN_BILLS, readOpenBills } from "./kept-open-bills.ts";
import {
  type BillContent,
  type BillingScreen,
  emptyContent,
  hasGoods,
  isEmptyBill,
  issuedOf,
  newBill,
  type OpenBill,
} from "./open-bill.ts";

interface OpenBillsState {
  /** The shop whose bills these are; null until the session is known. */
  tenantId: string | null;
  bills: readonly OpenBill[];
  /** Which bill each screen shows: there is always one. */
  inFront: Readonly<Record<BillingScreen, string>>;
}

const SCREENS = ["pos", "quick", "invoice"] as const satisfies readonly BillingScreen[];

/**
 * Gives every screen a bill: the one it had, else the one before it, else an empty one. An issued invoice that is being
 * corrected comes to the front only when somebody asks for it: what is scanned next must not replace it.
 */
function withFronts(
  bills: readonly OpenBill[],
  wanted: Partial<OpenBillsState["inFront"]>,
  before = bills.length,
): Pick<OpenBillsState, "bills" | "inFront"> {
  const added: OpenBill[] = [];
  const frontOf = (screen: BillingScreen): string => {
    if (bills.some((bill) => bill.id === wanted[screen] && bill.screen === screen))
      return wanted[screen] ?? "";
    const isFit = (bill: OpenBill) => bill.screen === screen && !issuedOf(bill);
    const next = bills.slice(0, before).findLast(isFit) ?? bills.find(isFit) ?? newBill(screen);
    if (!bills.includes(next)) added.push(next);
    return next.id;
  };
  const [pos, quick, invoice] = SCREENS.map(frontOf) as [string, string, string];
  return { bills: added.length ? [...bills, ...added] : bills, inFront: { pos, quick, invoice } };
}

const store = createStore<OpenBillsState>(() => ({ tenantId: null, ...withFronts([], {}) }));

const WRITE_AFTER_MS = 4;
let unsaved: ReturnType<typeof setTimeout> | undefined;

// One keystroke may change a bill several times; the whole list is written once for all of them.
function keepSoon() {
  unsaved ??= setTimeout(keepNow, WRITE_AFTER_MS);
}

function keepNow() {
  if (unsaved === undefined) return;
  clearTimeout(unsaved);
  unsaved = undefined;
  const { tenantId, bills } = store.getState();
  if (tenantId) keepOpenBills(tenantId, bills);
}

function change(
  bills: readonly OpenBill[],
  wanted: Partial<OpenBillsState["inFront"]> = {},
  before?: number,
) {
  store.setState((state) => withFronts(bills, { ...state.inFront, ...wanted }, before));
  keepSoon();
}

const getBills = () => store.getState().bills;

const find = (id: string) => getBills().find((bill) => bill.id === id);

const isInFront = (id: string) => SCREENS.some((screen) => store.getState().inFront[screen] === id);

function replace(id: string, replacement: OpenBill) {
  change(
    getBills().map((bill) => (bill.id === id ? replacement : bill)),
    isInFront(id) ? { [replacement.screen]: replacement.id } : {},
  );
}

/** The strip of the point of sale: its own bills, and what lies on the other screens. */
export const billsInStrip = ({ bills }: Pick<OpenBillsState, "bills">) =>
  bills.filter((bill) => bill.screen === "pos" || !isEmptyBill(bill));

const hasRoom = () => billsInStrip(store.getState()).length < MAX_OPEN_BILLS;

function add(bill: OpenBill): string | null {
  if (!hasRoom()) return null;
  change([...getBills(), bill], { [bill.screen]: bill.id });
  return bill.id;
}

/** As they were opened: nobody has worked on them yet. */
const untouched = new WeakSet<OpenBill>();

const frontOn = (screen: BillingScreen) => find(store.getState().inFront[screen]);

/** In whose place a bill stands, as long as it is there. */
const interrupted = new Map<string, string>();

/** When this one has ended in front, the one that stood there before is back, unless the next one has begun. */
function returnAfter(id: string, before: string | undefined) {
  const { screen } = find(id) ?? {};
  if (!screen || !before || before === id) return;
  interrupted.set(id, before);
  const stop = store.subscribe(({ inFront }, { inFront: earlier }) => {
    if (find(id)) return;
    stop();
    interrupted.delete(id);
    const next = frontOn(screen);
    if (earlier[screen] !== id || !find(before) || !next || !isEmptyBill(next)) return;
    openBills.show(before);
    openBills.close(inFront[screen]);
  });
}

/** Cleared or closed since the page started. */
const ended = new Set<string>();

/** The open bills of the counter. Every change of them is kept, so that a restart loses none. */
export const openBills = {
  getState: store.getState,
  getInitialState: store.getInitialState,
  subscribe: store.subscribe,
  find,
  frontOn,

  /** Writes at once what is not written yet. */
  flush: keepNow,

  adoptTenant(tenantId: string) {
    if (store.getState().tenantId === tenantId) return;
    keepNow();
    const bills = readOpenBills(tenantId);
    const first = bills.find((bill) => bill.screen === "pos" && !issuedOf(bill));
    store.setState({ tenantId, ...withFronts(bills, first ? { pos: first.id } : {}) });
  },

  /** Puts one more bill on a screen, and shows it there. */
  add: (screen: BillingScreen, content?: Partial<BillContent>): string | null =>
    add(newBill(screen, content)),

  /** For someone who asked for a new bill: the one in front if nothing is on it, else one more, or an empty one that waits. */
  begin(screen: BillingScreen, docType?: BillContent["docType"]): string | null {
    const front = frontOn(screen);
    const fresh = newBill(screen, emptyContent(docType));
    const isUnused = (bill: OpenBill) => bill.screen === screen && isEmptyBill(bill);
    const unused = front && isEmptyBill(front) ? front : hasRoom() ? null : getBills().find(isUnused);
    if (!unused) return add(fresh);
    replace(unused.id, fresh);
    openBills.show(fresh.id);
    return fresh.id;
  },

  /**
   * Puts a bill with something on it on a screen: where its document is open already, else in place of an empty one. Null
   * when too many are open: then nothing has changed. What somebody has typed into an open document is never overwritten.
   */
  open(content: Partial<BillContent>, screen: BillingScreen = "pos"): string | null {
    const { saved, estimateId } = content;
    const known = store
      .getState()
      .bills.find(
        (bill) => (saved && bill.saved?.id === saved.id) || (estimateId && bill.estimateId === estimateId),
      );
    if (known && !untouched.has(known)) {
      openBills.show(known.id);
      return known.id;
    }
    const front = frontOn(screen);
    const opened = newBill(screen, content);
    const place = known ?? (front && isEmptyBill(front) ? front : undefined);
    if (place) {
      const before = interrupted.get(place.id);
      replace(place.id, opened);
      openBills.show(opened.id);
      returnAfter(opened.id, before);
    } else if (!add(opened)) return null;
    // At the point of sale whoever waits stands in the strip, and a sold bill leaves an empty place.
    else if (front && screen !== "pos") returnAfter(opened.id, front.id);
    untouched.add(opened);
    return opened.id;
  },

  show(id: string) {
    const bill = find(id);
    if (bill) store.setState(({ bills, inFront }) => withFronts(bills, { ...inFront, [bill.screen]: id }));
  },

  /** Answers whether there is one. */
  showEmpty(screen: BillingScreen): boolean {
    const empty = store.getState().bills.find((bill) => bill.screen === screen && isEmptyBill(bill));
    if (empty) openBills.show(empty.id);
    return empty !== undefined;
  },

  /** Shows one in between: when it has ended in front, the one in whose place it stood is back there. */
  showBetween(id: string) {
    const { screen } = find(id) ?? {};
    if (!screen) return;
    const before = store.getState().inFront[screen];
    openBills.show(id);
    returnAfter(id, before);
  },

  /** Shows one that waits, in exchange for the one in front: that waits now, if anything is on it. */
  exchange(id: string) {
    const { screen } = find(id) ?? {};
    const before = screen && frontOn(screen);
    openBills.show(id);
    if (before && before.id !== id && isEmptyBill(before)) openBills.close(before.id);
  },

  /** Takes a bill to another screen. An empty one stays behind, and what waits there is seen. */
  move(id: string, screen: BillingScreen) {
    const bill = find(id);
    if (!bill || isEmptyBill(bill)) return;
    const { bills, inFront } = store.getState();
    const others = bills.filter((other) => other.id !== inFront[screen] || !isEmptyBill(other));
    change(
      others.map((other) => (other === bill ? { ...bill, screen } : other)),
      { [screen]: id },
    );
  },

  patch(id: string, patch: Partial<OpenBill> | ((bill: OpenBill) => Partial<OpenBill>)) {
    const bill = find(id);
    if (!bill) return;
    const change = typeof patch === "function" ? patch(bill) : patch;
    // Nothing is drawn or written down for what stands there already.
    if (shallow(bill, { ...bill, ...change })) return;
    // It may have stood there empty since yesterday, and bills of half a day ago stay away after a power cut.
    const begun = hasGoods(bill) ? {} : { createdAt: Date.now() };
    replace(id, { ...bill, ...begun, ...change });
  },

  /** Whether a screen shows this bill. */
  isInFront,

  /** Whether somebody has cleared or closed it: what is still sought for it goes with it. */
  hasEnded: (id: string) => ended.has(id),

  /** The next customer is served while this bill still waits for the shop's answer. */
  stepAside(id: string) {
    const bill = find(id);
    if (!bill || !isInFront(id)) return;
    const next = newBill(bill.screen);
    change([...getBills(), next], { [bill.screen]: next.id });
  },

  /**
   * Empties the place of a bill, unless the next one has taken it already. What stands there next is another bill with an id
   * of its own, so that nothing that still knows the old one (a save under way) can touch it.
   */
  clear(id: string, next?: Partial<BillContent>) {
    ended.add(id);
    const bill = find(id);
    if (bill && isInFront(id)) replace(id, newBill(bill.screen, next));
    else openBills.close(id);
  },

  /** Its neighbour takes its place. */
  close(id: string) {
    ended.add(id);
    const { bills } = store.getState();
    const position = bills.findIndex((bill) => bill.id === id);
    if (position >= 0) change(bills.toSpliced(position, 1), {}, position);
  },
};

if (typeof addEventListener === "function") addEventListener("pagehide", keepNow);
