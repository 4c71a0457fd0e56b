import { type ReactNode, type RefObject, useLayoutEffect, useRef } from "react";
import { createPortal } from "react-dom";
import { guideId } from "#ui/guides/registry.ts";
import { FOCUSABLE_SELECTOR, keepTabInside } from "#ui/kit/overlay/dialog-focus.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useDismissOnOutside } from "./popups.ts";
import { useReturnFocus } from "./return-focus.ts";
import { usePopoverPosition } from "./use-popover-position.ts";

interface PopoverPanelProps {
  anchorRef: RefObject<HTMLElement | null>;
  /** What gets the focus back, when that is not the anchor itself. */
  openerRef?: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
  label: string;
  guide?: string;
  width?: number;
  /** How high the panel is about to be: it opens where it fits whole. */
  height?: number;
  maxHeight?: number;
  /** Any value whose change places the panel again. */
  watch?: unknown;
  /** "inner" leaves the scrolling to a list inside. */
  scroll?: "panel" | "inner";
  className?: string;
  children: ReactNode;
}

/**
 * A panel of controls beside its anchor. The focus goes into it, to the element marked `data-start` or else to
 * the first control, and back to what opened it when it closes.
 */
export function PopoverPanel({ open, ...panel }: PopoverPanelProps) {
  return open ? <OpenPanel {...panel} /> : null;
}

function OpenPanel({
  anchorRef,
  openerRef = anchorRef,
  onClose,
  label,
  guide,
  width,
  height,
  maxHeight,
  watch,
  scroll = "panel",
  className,
  children,
}: Omit<PopoverPanelProps, "open">) {
  const panelRef = useRef<HTMLDivElement>(null);
  const style = usePopoverPosition(anchorRef, { width, height, maxHeight, watch });
  useDismissOnOutside(true, onClose, [panelRef, anchorRef]);
  useReturnFocus(panelRef, openerRef);

  const placed = style !== undefined;
  useLayoutEffect(() => {
    const panel = panelRef.current;
    if (!placed || !panel || panel.contains(document.activeElement)) return;
    const start = panel.querySelector<HTMLElement>("[data-start]") ?? panel.querySelector(FOCUSABLE_SELECTOR);
    (start instanceof HTMLElement ? start : panel).focus();
  }, [placed]);

  if (!placed) return null;
  // At the end of the body, so that neither an edge nor a layer of what holds the anchor can hide it.
  return createPortal(
    <div
      ref={panelRef}
      role="dialog"
      aria-label={label}
      tabIndex={-1}
      className={classList(
        "popup appear z-(--z-popover) flex flex-col outline-0",
        scroll === "panel" ? "overflow-y-auto" : "overflow-hidden",
        className,
      )}
      style={style}
      // At the end of the page Tab would leave the window after its last control.
      onKeyDown={(event) => keepTabInside(event, event.currentTarget)}
      onClick={(event) => event.stopPropagation()}
      {...guideId(guide)}
    >
      {children}
    </div>,
    document.body,
  );
}
