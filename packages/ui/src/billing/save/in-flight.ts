import { useCallback, useEffect, useRef } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";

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
 * For goods that come while a bill is being saved: they are the next customer's. The work waits until the saved bill
 * has left the screen, and is then done as the screen has it by that time.
 */
export function useAfterSave<Given extends unknown[], Answer>(work: (...given: Given) => Promise<Answer>) {
  const saving = useSaving();
  const latest = useRef(work);
  const waiting = useRef<(() => void)[]>([]);
  useEffect(() => {
    latest.current = work;
    if (saving) return;
    for (const goOn of waiting.current.splice(0)) goOn();
  }, [work, saving]);

  return useCallback(async (...given: Given): Promise<Answer> => {
    if (store.getState().saving) await new Promise<void>((goOn) => waiting.current.push(goOn));
    return latest.current(...given);
  }, []);
}
