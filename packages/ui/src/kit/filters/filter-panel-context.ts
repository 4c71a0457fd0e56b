/*
 * Shares through React context which single row of a filter panel is open, and throws when read
 * with no provider above.
 */
import { createContext, useContext } from "react";

interface OpenRow {
  /** The one row that is open. */
  openRow: string | null;
  setOpenRow: (id: string | null) => void;
}

export const FilterPanelContext = createContext<OpenRow | null>(null);

export function useFilterPanel(): OpenRow {
  const panel = useContext(FilterPanelContext);
  if (!panel) throw new Error("FilterRow must be rendered inside a FilterPanel");
  return panel;
}
