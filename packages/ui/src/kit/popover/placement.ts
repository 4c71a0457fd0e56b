/** Distance between the anchor and its popup. */
const POPOVER_GAP = 4;
/** Kept free along every window edge. */
const POPOVER_EDGE = 8;
/** Enough room below to open downwards when the popup's height is not known. */
export const POPOVER_COMFORT_HEIGHT = 132;

export interface PlacementOptions {
  /** Exact width; without it the popup is as wide as its anchor, and at least `minWidth`. */
  width?: number;
  minWidth?: number;
  align?: "auto" | "left" | "right";
  /** How high the popup is expected to be. */
  height?: number;
  maxHeight?: number;
  comfortHeight?: number;
}

export interface Placement {
  top?: number;
  bottom?: number;
  left?: number;
  right?: number;
  width?: number;
  minWidth?: number;
  maxHeight: number;
}

/** Where a popup stands beside its anchor, in pixels of the window. */
export function placePopup(
  anchor: { top: number; bottom: number; left: number; right: number },
  view: { width: number; height: number },
  {
    width,
    minWidth = 0,
    align = "auto",
    height = Number.POSITIVE_INFINITY,
    maxHeight = Number.POSITIVE_INFINITY,
    comfortHeight = POPOVER_COMFORT_HEIGHT,
  }: PlacementOptions = {},
): Placement {
  const popupWidth = width ?? Math.max(anchor.right - anchor.left, minWidth);
  const below = view.height - anchor.bottom - POPOVER_GAP - POPOVER_EDGE;
  const above = anchor.top - POPOVER_GAP - POPOVER_EDGE;
  const needed = Math.min(height, maxHeight);
  const opensBelow = below >= needed || (above < needed && (below >= comfortHeight || below >= above));

  const alignRight =
    align === "right" || (align === "auto" && anchor.left + popupWidth > view.width - POPOVER_EDGE);
  const start = alignRight ? anchor.right - popupWidth : anchor.left;
  const left = Math.max(POPOVER_EDGE, Math.min(start, view.width - popupWidth - POPOVER_EDGE));

  return {
    ...(opensBelow
      ? { top: anchor.bottom + POPOVER_GAP }
      : { bottom: Math.max(POPOVER_EDGE, view.height - anchor.top + POPOVER_GAP) }),
    // A popup that outgrows its least width must do so away from the edge that it is aligned to.
    ...(width === undefined && alignRight
      ? { right: Math.max(POPOVER_EDGE, view.width - anchor.right) }
      : { left }),
    ...(width === undefined ? { minWidth: popupWidth } : { width: popupWidth }),
    maxHeight: Math.max(0, Math.min(maxHeight, opensBelow ? below : above)),
  };
}
