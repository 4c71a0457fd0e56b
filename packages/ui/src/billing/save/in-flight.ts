import { useCallback, useEffect, useRef } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { openBills } from "../open-bill/store.ts";

const store = createStore(() => ({ saving: false }));

/**
 * Runs a save unless one is running, on whatever billing screen: a hurried hand must not issue a sale twice. It
 * counts as running until the work, with what the screen does afterwards, has ended.
 */
export async function saveOnce(work: () => Promise<void>): Promise<void> {
  if (store.getState().saving) return;
  store.setState({ saving: true });
  try {
    await work();
  } finally {
    store.setState({ saving: false });
  }
}

export const useSaving = () => useStore(store, ({ saving }) => saving);

/**
 * For work on a bill that comes late: goods are often still sought when another bill is in front, and keep to their own.
 * Those that come while it is being saved are the next customer's: the work waits until the saved bill has left the
 * screen, and is then done as the screen has it by that time.
 */
export function useAfterSave<Given extends unknown[], Answer>(
  billId: string,
  work: (...given: Given) => Promise<Answer>,
) {
  const saving = useSaving();
  const latest = useRef(work);
  const waiting = useRef<(() => void)[]>([]);
  useEffect(() => {
    latest.current = work;
    if (saving) return;
    for (const goOn of waiting.current.splice(0)) goOn();
  }, [work, saving]);

  return useCallback(
    async (...given: Given): Promise<Answer> => {
      if (store.getState().saving) await new Promise<void>((goOn) => waiting.current.push(goOn));
      return (openBills.find(billId) ? work : latest.current)(...given);
    },
    [billId, work],
  );
}
