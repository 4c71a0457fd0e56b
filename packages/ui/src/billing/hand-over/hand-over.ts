import { flushSync } from "react-dom";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { stayFor } from "#ui/data/awaited-work.ts";
import { isTextField } from "#ui/kit/shortcuts/scanner-keys.ts";
import type { BillingScreen } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";

/** Receipts come in the order of the customers; a shop that does not answer holds up the next one no longer than this. */
const LONGEST_WAIT_MS = 2_000;

/** What comes within this time after a refusal is still the next customer's: nobody can have read it. */
const UNREAD_MS = 1_000;

/** The sales that a save key has handed over: they are on their way into the shop's books. */
const store = createStore<{ ids: readonly string[] }>(() => ({ ids: [] }));

/** Those that were refused just now, with how that is told again once they have stepped aside. */
const unread = new Map<string, () => void>();

let lastSave: Promise<unknown> | null = null;

let handAtLastSave: { id: string; field: Element | null } | null = null;

export const isHandedOver = (id: string) => store.getState().ids.includes(id);
export const useHandedOver = () => useStore(store, ({ ids }) => ids);

/** Whether what is entered now is no longer its customer's. */
export const hasLeft = (id: string) => isHandedOver(id) || unread.has(id);

/** Whether the hand has gone on to another field since it handed this sale over. */
export const hasMovedOn = (id: string) =>
  handAtLastSave?.id === id &&
  isTextField(document.activeElement) &&
  document.activeElement !== handAtLastSave.field;

/** Whether the hand rests where it handed this sale over. A save button goes out under it, and then it is nowhere. */
export const restsAtSave = (id: string) =>
  handAtLastSave?.id === id && [handAtLastSave.field, document.body].includes(document.activeElement);

// Closed now, the window would take a sale with it that may not have reached the shop.
if (typeof addEventListener === "function") {
  addEventListener("beforeunload", (event) => {
    if (store.getState().ids.length > 0) event.preventDefault();
  });
}

/**
 * Hands a sale over. From now on whatever is typed, scanned or tapped is the next customer's. It counts as handed over until
 * the work, with what the screen does afterwards, has ended; an impatient hand hands it over once.
 */
export async function handOver(id: string, work: () => Promise<void>): Promise<void> {
  if (isHandedOver(id)) return;
  unread.delete(id);
  handAtLastSave = { id, field: document.activeElement };
  store.setState(({ ids }) => ({ ids: [...ids, id] }));
  const turn = lastSave && Promise.race([lastSave, new Promise((goOn) => setTimeout(goOn, LONGEST_WAIT_MS))]);
  const saving = turn ? turn.then(work) : work();
  const mine = saving.catch(() => {});
  lastSave = mine;
  try {
    await stayFor(saving.then(() => !openBills.find(id)));
  } finally {
    if (lastSave === mine) lastSave = null;
    store.setState(({ ids }) => ({ ids: ids.filter((other) => other !== id) }));
  }
}

/** The shop has refused the sale in front. */
export function comeBack(id: string, tellAgain: () => void): void {
  unread.set(id, tellAgain);
  setTimeout(() => unread.get(id) === tellAgain && unread.delete(id), UNREAD_MS);
}

/**
 * The sale that a key, a scan or a tap belongs to: the one in front, or a new one as soon as that is handed over. When this
 * returns, the screen shows it.
 */
export function saleForInput(screen: BillingScreen): string {
  const id = openBills.getState().inFront[screen];
  const tellAgain = unread.get(id);
  // It may have been changed in this very moment, and not be drawn yet.
  flushSync(() => {
    if (hasLeft(id)) openBills.stepAside(id);
  });
  unread.delete(id);
  tellAgain?.();
  return openBills.getState().inFront[screen];
}
