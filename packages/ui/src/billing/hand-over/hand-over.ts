import { useInsertionEffect } from "react";
import { flushSync } from "react-dom";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { stayFor } from "#ui/data/under-way.ts";
import { topDialog } from "#ui/kit/overlay/top-dialog.ts";
import { isTextKey } from "#ui/kit/shortcuts/match.ts";
import { isTextField } from "#ui/kit/shortcuts/scanner-keys.ts";
import { PANE_KEY } from "../constants.ts";
import type { BillingScreen } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";

/** Receipts come in the order of the customers; a shop that does not answer holds up the next one no longer than this. */
const LONGEST_WAIT_MS = 2_000;

/** Nobody has read so soon why a sale was refused. */
const UNREAD_MS = 1_000;

/** The sales that a save key has handed over: they are on their way into the shop's books. */
const store = createStore<{ ids: readonly string[] }>(() => ({ ids: [] }));

/** Those that came back just now, with how that is told again once they have stepped aside. */
const unread = new Map<string, () => void>();

/** The last of them. */
let before: Promise<unknown> | null = null;

/** Where the hand was at the last save key. */
let left: { id: string; field: Element | null } | null = null;

export const isHandedOver = (id: string) => store.getState().ids.includes(id);
/** What comes now is no longer its customer's. */
const hasLeft = (id: string) => isHandedOver(id) || unread.has(id);
export const useHandedOver = () => useStore(store, ({ ids }) => ids);

/** Whether the hand has gone on to another field since it handed this sale over. */
export const hasMovedOn = (id: string) =>
  left?.id === id && isTextField(document.activeElement) && document.activeElement !== left.field;

/**
 * Hands a sale over. From now on whatever is typed, scanned or tapped is the next customer's. It counts as handed over until
 * the work, with what the screen does afterwards, has ended; an impatient hand hands it over once.
 */
export async function handOver(id: string, work: () => Promise<void>): Promise<void> {
  if (isHandedOver(id)) return;
  unread.delete(id);
  left = { id, field: document.activeElement };
  store.setState(({ ids }) => ({ ids: [...ids, id] }));
  const turn = before && Promise.race([before, new Promise((goOn) => setTimeout(goOn, LONGEST_WAIT_MS))]);
  const saving = turn ? turn.then(work) : work();
  const mine = saving.catch(() => {});
  before = mine;
  try {
    await stayFor(saving.then(() => !openBills.find(id)));
  } finally {
    if (before === mine) before = null;
    store.setState(({ ids }) => ({ ids: ids.filter((other) => other !== id) }));
  }
}

/** The shop has refused the sale in front. What comes before anybody can have read so is still the next customer's. */
export function comeBack(id: string, tellAgain: () => void): void {
  unread.set(id, tellAgain);
  setTimeout(() => unread.get(id) === tellAgain && unread.delete(id), UNREAD_MS);
}

/**
 * The sale that a key, a scan or a tap belongs to: the one in front, or a new one as soon as that is handed over. The screen
 * shows it by then.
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

/** On what holds the fields in which a sale begins: whoever points there has the next customer before him. */
export const BEGINS_SALE = { "data-begins-sale": "" };
/** On the rows of a sale: what is typed there belongs to them. */
export const ROWS_OF_SALE = { "data-rows-of-sale": "" };

const placeOf = ({ target }: Event) => (target instanceof Element ? target : null);

function isNextCustomers(event: KeyboardEvent | MouseEvent, id: string): boolean {
  if (!hasLeft(id) || topDialog()) return false;
  if (event instanceof MouseEvent)
    return isHandedOver(id) && placeOf(event)?.closest("[data-begins-sale]") != null;
  const field = document.activeElement;
  return (
    event.key === PANE_KEY ||
    (isTextKey(event) && isTextField(field) && !field.closest("[data-rows-of-sale]"))
  );
}

/** The first key or tap of the next customer makes room for him, and then goes where it was meant to go. */
export function useNextCustomer(screen: BillingScreen): void {
  // Before any other listener: a scanner's remembers what the field held.
  useInsertionEffect(() => {
    function hear(event: KeyboardEvent | MouseEvent) {
      if (!isNextCustomers(event, openBills.getState().inFront[screen])) return;
      const isPointed = event instanceof MouseEvent;
      const field = isPointed ? placeOf(event)?.closest("[data-guide-id]") : document.activeElement;
      saleForInput(screen);
      if (!field || field.isConnected) return;
      // Drawn anew, or in another view, the screen has a field of its own for the same thing.
      const guide = field.getAttribute("data-guide-id");
      const again = document.querySelector<HTMLElement>(`[data-guide-id="${guide}"]`);
      again?.focus();
      if (!isPointed) return;
      // The browser knows only the one that has gone.
      event.preventDefault();
      if (!isTextField(again)) again?.click();
    }
    const listening = new AbortController();
    const options = { capture: true, signal: listening.signal };
    window.addEventListener("keydown", hear, options);
    window.addEventListener("mousedown", hear, options);
    return () => listening.abort();
  }, [screen]);
}
