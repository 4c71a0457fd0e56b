import { useCallback, useEffect, useRef } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { openBills } from "../open-bill/store.ts";

interface InFlight {
  /** The bill behind whose save the next customer waits. */
  saving: string | null;
  /** Bills whose save goes on beside the till's further work. */
  aside: readonly string[];
}

const store = createStore<InFlight>(() => ({ saving: null, aside: [] }));

/** So long the next customer waits behind a save that the server does not answer. */
const STEP_ASIDE_MS = 2_000;

/**
 * Runs a save unless one is running, on whatever billing screen: a hurried hand must not issue a sale twice. It
 * counts as running until the work, with what the screen does afterwards, has ended.
 */
export async function saveOnce(billId: string, work: () => Promise<void>): Promise<void> {
  if (store.getState().saving || isAside(billId)) return;
  store.setState({ saving: billId });
  try {
    await work();
  } finally {
    store.setState(({ saving, aside }) => ({
      saving: saving === billId ? null : saving,
      aside: aside.filter((id) => id !== billId),
    }));
  }
}

const isShown = (billId: string) => Object.values(openBills.getState().inFront).includes(billId);
const isAside = (billId: string) => store.getState().aside.includes(billId);

/**
 * Waits for the server within a save. When that takes long, the bill steps aside and the till goes on; `makeRoom` puts the
 * next bill in its place, and says whether it could.
 */
export function waitAside<Answer>(
  billId: string,
  answer: Promise<Answer>,
  makeRoom: () => boolean,
): Promise<Answer> {
  const timer = setTimeout(() => {
    if (store.getState().saving !== billId || !makeRoom()) return;
    store.setState(({ aside }) => ({ saving: null, aside: [...aside, billId] }));
  }, STEP_ASIDE_MS);
  return answer.finally(() => clearTimeout(timer));
}

/** `waitAside` for the bill of one screen. */
export type Aside = <Answer>(answer: Promise<Answer>) => Promise<Answer>;

export const useBillsAside = () => useStore(store, ({ aside }) => aside);

/** Whether the till waits for a save, or this bill for its own. */
export const useSaving = (billId?: string) =>
  useStore(store, ({ saving, aside }) => saving !== null || (billId !== undefined && aside.includes(billId)));

/**
 * For work on a bill that comes late: goods are often still sought when another bill is in front, and keep to their own.
 * Those that come while it is being saved are the next customer's: the work waits until the saved bill has left the
 * screen, and is then done as the screen has it by that time.
 */
export function useAfterSave<Given extends unknown[], Answer>(
  billId: string,
  work: (...given: Given) => Promise<Answer>,
) {
  const saving = useSaving(billId);
  const latest = useRef(work);
  const waiting = useRef<(() => void)[]>([]);
  useEffect(() => {
    latest.current = work;
    if (saving) return;
    for (const goOn of waiting.current.splice(0)) goOn();
  }, [work, saving]);

  return useCallback(
    async (...given: Given): Promise<Answer> => {
      if (store.getState().saving || (isAside(billId) && isShown(billId))) {
        await new Promise<void>((goOn) => waiting.current.push(goOn));
      }
      return (openBills.find(billId) && !isAside(billId) ? work : latest.current)(...given);
    },
    [billId, work],
  );
}
