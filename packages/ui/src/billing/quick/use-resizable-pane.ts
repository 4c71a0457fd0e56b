import { type KeyboardEvent, type PointerEvent, useCallback, useEffect, useRef, useState } from "react";
import { scaleInForce } from "#ui/kit/theme/ui-scale.ts";
import { readStored, writeStored } from "#ui/lib/stored.ts";
import { drawnWidth, type PaneOptions, type PaneState, pulledTo, steppedBy } from "./pane-width.ts";

const widthKey = ({ storageKey }: PaneOptions) => `tobrenk.pane.${storageKey}`;
const collapsedKey = (options: PaneOptions) => `${widthKey(options)}.collapsed`;

function storedPane(options: PaneOptions): PaneState {
  const stored = readStored(widthKey(options));
  const width = Number(stored);
  return {
    width: stored && Number.isFinite(width) ? width : options.defaultWidth,
    collapsed: readStored(collapsedKey(options)) === "1",
  };
}

/** Holds the width of a side panel, and keeps it on this computer. `options` must stay the same object. */
export function useResizablePane(options: PaneOptions) {
  const [pane, setPane] = useState(() => storedPane(options));
  const drag = useRef({ x: 0, width: 0 });
  const [dragging, setDragging] = useState(false);
  const width = drawnWidth(pane, options);

  const apply = useCallback(
    (next: PaneState) => {
      setPane(next);
      writeStored(widthKey(options), String(Math.round(next.width)));
      writeStored(collapsedKey(options), next.collapsed ? "1" : "0");
    },
    [options],
  );

  useEffect(() => {
    if (!dragging) return;
    const follow = (event: globalThis.PointerEvent) => {
      // The pointer moves in px of the screen, the panel in px at 100 %.
      const moved = (event.clientX - drag.current.x) / scaleInForce();
      apply(pulledTo(drag.current.width + (options.edge === "left" ? -moved : moved), options));
    };
    const end = () => setDragging(false);
    window.addEventListener("pointermove", follow);
    window.addEventListener("pointerup", end);
    window.addEventListener("pointercancel", end);
    return () => {
      window.removeEventListener("pointermove", follow);
      window.removeEventListener("pointerup", end);
      window.removeEventListener("pointercancel", end);
    };
  }, [dragging, apply, options]);

  return {
    width,
    collapsed: pane.collapsed,
    setCollapsed: (collapsed: boolean) => apply({ ...pane, collapsed }),
    dragging,
    onPointerDown(event: PointerEvent<HTMLElement>) {
      event.preventDefault();
      event.currentTarget.setPointerCapture(event.pointerId);
      drag.current = { x: event.clientX, width };
      setDragging(true);
    },
    onKeyDown(event: KeyboardEvent) {
      const next = steppedBy(event.key, pane, options);
      if (!next) return;
      event.preventDefault();
      apply(next);
    },
    reset: () => apply({ width: options.defaultWidth, collapsed: false }),
  };
}

export type ResizablePane = ReturnType<typeof useResizablePane>;
