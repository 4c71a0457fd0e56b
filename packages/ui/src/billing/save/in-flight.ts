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
