import { useLayoutEffect } from "react";
import { create } from "zustand";

interface SidebarState {
  /** The screen in front asks for a narrow sidebar. */
  routeDefault: boolean;
  /** What the person chose on this screen; null until then. */
  override: boolean | null;
  /** The screen in front wants the whole window. */
  sidebarHidden: boolean;
  toggleSidebar(): void;
  setRouteDefault(isCollapsed: boolean): void;
  setSidebarHidden(isHidden: boolean): void;
}

const isCollapsed = ({ override, routeDefault }: SidebarState) => override ?? routeDefault;

/** How much room the navigation takes. */
export const useSidebarStore = create<SidebarState>((change) => ({
  routeDefault: false,
  override: null,
  sidebarHidden: false,
  toggleSidebar: () => change((state) => ({ override: !isCollapsed(state) })),
  setRouteDefault: (routeDefault) =>
    change((state) => (state.routeDefault === routeDefault ? state : { routeDefault, override: null })),
  setSidebarHidden: (sidebarHidden) => change({ sidebarHidden }),
}));

export const useSidebarCollapsed = () => useSidebarStore(isCollapsed);
export const useSidebarHidden = () => useSidebarStore((state) => state.sidebarHidden);

/** For screens that need the width: the sidebar opens again when they are left. */
export function useRouteSidebarDefault(collapsed: boolean): void {
  const setRouteDefault = useSidebarStore((state) => state.setRouteDefault);
  // Before the screen is painted, so that it does not start narrow.
  useLayoutEffect(() => {
    setRouteDefault(collapsed);
    return () => setRouteDefault(false);
  }, [collapsed, setRouteDefault]);
}
