import { type RefObject, useEffect, useRef, useState } from "react";
import { useLocation } from "react-router";
import type { NavGroupEntry } from "./nav-tree.ts";
import { useWhenChanged } from "./use-when-changed.ts";

/** Time to reach the flyout across the gap. */
const CLOSE_AFTER_MS = 180;
/** Kept free below its top edge, for the longest group. */
const ROOM_BELOW = 240;
const GAP = 6;
const NARROW_WIDTH = 56;

export interface FlyoutAnchor {
  group: NavGroupEntry;
  top: number;
  left: number;
}

/** The entries of a group, beside the narrow sidebar, while the pointer is there. */
export function useFlyout(sidebarRef: RefObject<Element | null>, isCollapsed: boolean) {
  const [anchor, setAnchor] = useState<FlyoutAnchor | null>(null);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  const { pathname } = useLocation();
  const stay = () => clearTimeout(closing.current);
  const close = () => setAnchor(null);

  useWhenChanged(`${pathname} ${isCollapsed}`, close);
  useEffect(() => () => clearTimeout(closing.current), []);

  return {
    anchor,
    close,
    stay,
    show(group: NavGroupEntry, button: Element) {
      stay();
      if (!isCollapsed || group.items.length === 0) return;
      const edge = sidebarRef.current?.getBoundingClientRect().right ?? NARROW_WIDTH;
      const top = Math.min(button.getBoundingClientRect().top, window.innerHeight - ROOM_BELOW);
      setAnchor({ group, top, left: edge + GAP });
    },
    closeSoon() {
      stay();
      closing.current = setTimeout(close, CLOSE_AFTER_MS);
    },
  };
}
