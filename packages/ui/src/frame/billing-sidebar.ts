import { useLayoutEffect } from "react";
import { type BillingSidebarScreen, useBillingSidebarStore } from "#ui/data/billing-sidebar.ts";
import { useSidebarStore } from "#ui/frame/sidebar-store.ts";

/** Takes the navigation away while the screen is open, where the person wants it so. */
export function useBillingSidebarPref(screen: BillingSidebarScreen): void {
  const isShown = useBillingSidebarStore((state) => state.prefs[screen]);
  const setHidden = useSidebarStore((state) => state.setSidebarHidden);
  useLayoutEffect(() => {
    setHidden(!isShown);
    return () => setHidden(false);
  }, [isShown, setHidden]);
}
