/** A side panel that can be widened, narrowed and tucked away. Widths are in px at 100 % interface scale. */
export interface PaneOptions {
  storageKey: string;
  defaultWidth: number;
  min: number;
  max: number;
  /** What is left of it when it is tucked away. */
  collapsedWidth: number;
  /** Narrower than this it is tucked away; `min` when left out. */
  collapseAt?: number;
  /** Where its handle stands. */
  edge?: "left" | "right";
  /** How far a key moves it. */
  step?: number;
}

export interface PaneState {
  /** Its width while open. */
  width: number;
  collapsed: boolean;
}

const USUAL_STEP = 16;

export const drawnWidth = ({ width, collapsed }: PaneState, { collapsedWidth }: PaneOptions) =>
  collapsed ? collapsedWidth : width;

/** What becomes of the panel when it is pulled to this width. */
export function pulledTo(width: number, { min, max, collapseAt = min }: PaneOptions): PaneState {
  if (width < collapseAt) return { width: min, collapsed: true };
  return { width: Math.min(Math.max(width, min), max), collapsed: false };
}

/** What a key on the handle makes of the panel; null when the key is not the handle's. */
export function steppedBy(key: string, pane: PaneState, options: PaneOptions): PaneState | null {
  const { edge = "right", step = USUAL_STEP } = options;
  const [growKey, shrinkKey] = edge === "right" ? ["ArrowRight", "ArrowLeft"] : ["ArrowLeft", "ArrowRight"];
  if (key === "Enter" || key === " ") return { ...pane, collapsed: !pane.collapsed };
  if (key !== growKey && key !== shrinkKey) return null;
  if (pane.collapsed) return key === growKey ? { width: options.min, collapsed: false } : pane;
  return pulledTo(pane.width + (key === growKey ? step : -step), options);
}
