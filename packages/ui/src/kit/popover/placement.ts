/** Distance between the anchor and its popup. */
export const POPOVER_GAP = 4;
/** Kept free along every window edge. */
export const POPOVER_EDGE = 8;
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
  gap?: number;
  edge?: number;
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

interface Box {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

/** Where a popup stands beside its anchor, in pixels of the window. */
export function placePopup(
  anchor: Box,
  view: { width: number; height: number },
  {
    width,
    minWidth = 0,
    align = "auto",
    height = Number.POSITIVE_INFINITY,
    maxHeight = Number.POSITIVE_INFINITY,
    comfortHeight = POPOVER_COMFORT_HEIGHT,
    gap = POPOVER_GAP,
    edge = POPOVER_EDGE,
  }: PlacementOptions = {},
): Placement {
  const popupWidth = width ?? Math.max(anchor.right - anchor.left, minWidth);
  const below = view.height - anchor.bottom - gap - edge;
  const above = anchor.top - gap - edge;
  const needed = Math.min(height, maxHeight);
  const opensBelow = below >= needed || (above < needed && (below >= comfortHeight || below >= above));

  const alignRight = align === "right" || (align === "auto" && anchor.left + popupWidth > view.width - edge);
  const start = alignRight ? anchor.right - popupWidth : anchor.left;
  const left = Math.max(edge, Math.min(start, view.width - popupWidth - edge));

  return {
    ...(opensBelow
      ? { top: anchor.bottom + gap }
      : { bottom: Math.max(edge, view.height - anchor.top + gap) }),
    // A popup that outgrows its least width must do so away from the edge that it is aligned to.
    ...(width === undefined && alignRight ? { right: Math.max(edge, view.width - anchor.right) } : { left }),
    ...(width === undefined ? { minWidth: popupWidth } : { width: popupWidth }),
    maxHeight: Math.max(0, Math.min(maxHeight, opensBelow ? below : above)),
  };
}
