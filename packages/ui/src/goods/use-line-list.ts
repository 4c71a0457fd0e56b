import { useState } from "react";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";

/** Lines that several scans may change before the screen is drawn again: each finds them as they are. */
export function useLineList<Line>(start: () => readonly Line[]) {
  const [{ store, acts }] = useState(() => {
    const store = createStore(() => ({ lines: start() }));
    const acts = {
      linesNow: () => store.getState().lines,
      change: (next: (lines: readonly Line[]) => readonly Line[]) =>
        store.setState(({ lines }) => ({ lines: next(lines) })),
    };
    return { store, acts };
  });
  return { ...useStore(store), ...acts };
}
