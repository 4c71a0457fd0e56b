import { createContext, useContext } from "react";

/** Whose row the buttons stand in: "" outside of rows. */
export const RowName = createContext("");

/** Who cannot see the row hears "Edit - Basmati rice", not fifty times "Edit". */
export function useNameInRow(label: string): string {
  const row = useContext(RowName);
  return label && row ? `${label} - ${row}` : label;
}
