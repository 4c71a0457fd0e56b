import { createContext, useContext, useEffect } from "react";

/** How a panel tells the settings screen that leaving would lose something. */
export const UnsavedChangesContext = createContext<(unsaved: boolean) => void>(() => {});

/** While `unsaved`, nobody leaves the panel without being asked. */
export function useUnsavedChanges(unsaved: boolean): void {
  const report = useContext(UnsavedChangesContext);
  useEffect(() => {
    report(unsaved);
    return () => report(false);
  }, [report, unsaved]);
}
