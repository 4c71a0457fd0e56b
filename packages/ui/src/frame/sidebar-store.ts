import { useLayoutEffect } from "react";
import { create } from "zustand";
import { useUiScaleStore } from "#ui/kit/theme/ui-scale.ts";

interface SidebarState {
  /** The screen in front asks for a narrow sidebar. */
  routeDefault: boolean;
  /** Opened, it would take a quarter of the window. */
  isTight: boolean;
  /** What the person chose on this screen; null until then. */
  override: boolean | null;
  /** The screen in front wants the whole window. */
  sidebarHidden: boolean;
  toggleSidebar(): void;
  setRouteDefault(isCollapsed: boolean): void;
  setSidebarHidden(isHidden: boolean): void;
}

const isCollapsed = ({ override, routeDefault, isTight }: SidebarState) =>
  override ?? (routeDefault || isTight);

/** How much room the navigation takes. */
export const useSidebarStore = create<SidebarState>((change) => ({
  routeDefault: false,
  isTight: false,
  override: null,
  sidebarHidden: false,
  toggleSidebar: () => change((state) => ({ override: !isCollapsed(state) })),
  setRouteDefault: (routeDefault) =>
    change((state) => (state.routeDefault === routeDefault ? state : { routeDefault, override: null })),
  setSidebarHidden: (sidebarHidden) => change({ sidebarHidden }),
}));

export const useSidebarCollapsed = () => useSidebarStore(isCollapsed);
export const useSidebarHidden = () => useSidebarStore((state) => state.sidebarHidden);

/** Of the window, at the interface's usual size. */
const ROOM_FOR_SIDEBAR = 960;

/** A small window, or a large interface, leaves the room to the screen until somebody opens the sidebar. */
export function useSidebarRoom(): void {
  const scale = useUiScaleStore((state) => state.scale);
  useLayoutEffect(() => {
    const measure = () => useSidebarStore.setState({ isTight: window.innerWidth / scale < ROOM_FOR_SIDEBAR });
    measure();
    window.addEventListener("resize", measure);
    return () => window.removeEventListener("resize", measure);
  }, [scale]);
}

/** For screens that need the width: the sidebar opens again when they are left. */
export function useRouteSidebarDefault(collapsed: boolean): void {
  const setRouteDefault = useSidebarStore((state) => state.setRouteDefault);
  // Before the screen is painted, so that it does not start narrow.
  useLayoutEffect(() => {
    setRouteDefault(collapsed);
    return () => setRouteDefault(false);
  }, [collapsed, setRouteDefault]);
}
