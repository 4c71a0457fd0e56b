import { createContext, useContext, useLayoutEffect } from "react";

/** How a panel tells the settings screen that leaving would lose something, until the answer is called. */
export const UnsavedChangesContext = createContext<() => () => void>(() => () => {});

/** While `unsaved`, nobody leaves the panel without being asked. */
export function useUnsavedChanges(unsaved: boolean): void {
  const hold = useContext(UnsavedChangesContext);
  // Whoever reads "Saved" is not asked any more.
  useLayoutEffect(() => (unsaved ? hold() : undefined), [hold, unsaved]);
}
