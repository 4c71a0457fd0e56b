import { useCallback, useEffect, useRef } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { stayFor } from "#ui/data/under-way.ts";
import { openBills } from "../open-bill/store.ts";

/** How long the next customer's goods wait behind a bill that is being saved. */
const LONGEST_WAIT_MS = 2_000;

/** Nobody has read so soon why a bill was not saved. */
const UNREAD_MS = 1_000;

const store = createStore<{ billIds: readonly string[] }>(() => ({ billIds: [] }));

export const isBeingSaved = (billId: string) => store.getState().billIds.includes(billId);

/** The bills behind which the next customer's goods wait. */
const awaited = new Set<string>();

/** The next customer's goods or keys wait behind this bill. */
export const isAwaited = (billId: string) => awaited.has(billId);

/** Goods that came behind a save key are never added to its bill, also where that could not be saved. */
export function makeRoom(billId: string): void {
  if (awaited.has(billId)) openBills.stepAside(billId);
}

/** The bills that were refused just now, with how that is told again once they have stepped aside. */
const unread = new Map<string, () => void>();

/** The shop has refused the bill in front. What is scanned before anybody can have read so is the next customer's. */
export function refuseUnread(billId: string, tellAgain: () => void): void {
  unread.set(billId, tellAgain);
  setTimeout(() => unread.get(billId) === tellAgain && unread.delete(billId), UNREAD_MS);
}

/** Answers whether the bill in front was one of them, and has made room. */
export function leaveUnread(billId: string): boolean {
  const tellAgain = unread.get(billId);
  if (!tellAgain || !openBills.isInFront(billId)) return false;
  unread.delete(billId);
  openBills.stepAside(billId);
  tellAgain();
  return true;
}

// Whoever was told of another total may be asked about it, and not over the next customer's goods.
const goOn = (billId: string) => isBeingSaved(billId) && !openBills.find(billId)?.isTold && makeRoom(billId);

/** The next customer is here. A bill whose answer does not come steps aside for him. Answers how to stop waiting. */
export function awaitRoom(billId: string): () => void {
  awaited.add(billId);
  const patience = setTimeout(() => goOn(billId), LONGEST_WAIT_MS);
  return () => clearTimeout(patience);
}

/** The same for a hand that types his goods already: they need their place at once. */
export function takeRoom(billId: string): void {
  if (!isBeingSaved(billId)) return;
  awaited.add(billId);
  goOn(billId);
}

/**
 * Saves a bill unless it is being saved, on whatever billing screen: a hurried hand must not issue a sale twice. It
 * counts as being saved until the work, with what the screen does afterwards, has ended.
 */
export async function saveOnce(billId: string, work: () => Promise<void>): Promise<void> {
  if (isBeingSaved(billId)) return;
  unread.delete(billId);
  store.setState(({ billIds }) => ({ billIds: [...billIds, billId] }));
  try {
    await stayFor(work().then(() => !openBills.find(billId)));
  } finally {
    makeRoom(billId);
    awaited.delete(billId);
    store.setState(({ billIds }) => ({ billIds: billIds.filter((id) => id !== billId) }));
  }
}

export const useBillsBeingSaved = () => useStore(store, ({ billIds }) => billIds);

export const useSaving = (billId: string) => useStore(store, ({ billIds }) => billIds.includes(billId));

/**
 * For work on a bill that comes late: goods are often still sought when another bill is in front, and keep to their own.
 * Those that are scanned, or found, while it is being saved are the next customer's: the work waits until the saved bill has
 * left the screen, and is then done as the screen has it by that time. What this answers is called with the scan.
 */
export function useAfterSave<Given extends unknown[], Answer>(
  billId: string,
  work: (...given: Given) => Promise<Answer>,
) {
  const saving = useSaving(billId);
  const latest = useRef({ billId, work });
  const waiting = useRef<(() => void)[]>([]);
  useEffect(() => {
    latest.current = { billId, work };
    if (saving) return;
    for (const goOn of waiting.current.splice(0)) goOn();
  }, [billId, work, saving]);

  return useCallback(
    (isBehindSave: boolean) => {
      const isBehind = isBehindSave || isBeingSaved(billId);
      if (isBehind) awaited.add(billId);
      // Once it has stepped aside, the screen shows the next one only in a moment.
      const isNext = isBehind || leaveUnread(billId) || !openBills.isInFront(billId);
      return async (...given: Given): Promise<Answer> => {
        const isOwn = !isNext && (openBills.find(billId) || openBills.hasEnded(billId));
        if (isOwn && !isBeingSaved(billId)) return work(...given);
        const inFront = latest.current.billId;
        if (isBeingSaved(inFront)) {
          const stopWaiting = awaitRoom(inFront);
          await new Promise<void>((saved) => waiting.current.push(saved));
          stopWaiting();
        } else if (!openBills.isInFront(inFront)) {
          await new Promise<void>((shown) => waiting.current.push(shown));
        }
        return latest.current.work(...given);
      };
    },
    [billId, work],
  );
}
