/*
 * Places a footer menu next to its button, moves focus into it, and keeps it in place while the
 * window is resized. The first render draws nothing; the layout effect measures the button, and
 * the render after that shows the panel.
 */
import { type CSSProperties, type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from "react";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import { useDismissOnOutside } from "#ui/kit/popover/popups.ts";
import { useReturnFocus } from "#ui/kit/popover/return-focus.ts";
import { rem } from "#ui/kit/theme/rem.ts";

/** Between the panel and its button, and to the window's edges. */
const GAP = 6;

interface SidebarPopoverProps {
  onClose: () => void;
  collapsed: boolean;
  triggerRef: RefObject<HTMLElement | null>;
  width: number;
  label: string;
  children: ReactNode;
}

/**
 * A menu of the sidebar's lower end: above its button, or beside it where the sidebar is narrow. Draw it while it is open.
 */
export function SidebarPopover(props: SidebarPopoverProps) {
  const { onClose, collapsed, triggerRef, width, label, children } = props;
  const panelRef = useRef<HTMLDivElement>(null);
  const [style, setStyle] = useState<CSSProperties>();
  // The button is listed too: if pressing it dismissed the menu here, its own toggle would open it
  // again.
  useDismissOnOutside(true, onClose, [panelRef, triggerRef]);
  useReturnFocus(panelRef, triggerRef);

  useLayoutEffect(() => {
    const place = () => {
      if (triggerRef.current) setStyle(placeBeside(triggerRef.current.getBoundingClientRect(), collapsed));
    };
    place();
    window.addEventListener("resize", place);
    return () => window.removeEventListener("resize", place);
  }, [triggerRef, collapsed]);

  // Focus has to wait for this, since the panel is not in the page before a style is set. As a
  // boolean it changes once, so a resize does not pull focus back to the first row.
  const isPlaced = style !== undefined;
  useLayoutEffect(() => {
    if (isPlaced) panelRef.current?.querySelector<HTMLElement>("button, a")?.focus();
  }, [isPlaced]);

  if (!isPlaced) return null;
  return (
    <div
      ref={panelRef}
      role="menu"
      aria-label={label}
      tabIndex={-1}
      className="popup appear fixed z-(--z-popover) overflow-y-auto p-1"
      style={{ ...style, width: rem(width) }}
      onKeyDown={moveFocusByArrows}
    >
      {children}
    </div>
  );
}

/**
 * CSS `bottom` counts up from the window's lower edge. With a window 800 high and a button whose
 * top is at 700, the wide case gives 694, so `bottom` is 106 and `maxHeight` 688.
 */
function placeBeside(trigger: DOMRect, collapsed: boolean): CSSProperties {
  const bottom = collapsed ? trigger.bottom : trigger.top - GAP;
  return {
    left: Math.max(collapsed ? trigger.right + GAP : trigger.left, GAP),
    bottom: window.innerHeight - bottom,
    maxHeight: bottom - GAP,
  };
}
