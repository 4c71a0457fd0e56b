import { type CSSProperties, type RefObject, useLayoutEffect, useState } from "react";
import { type PlacementOptions, POPOVER_COMFORT_HEIGHT, placePopup } from "./placement.ts";

export interface PopoverOptions extends PlacementOptions {
  /** Any value whose change places the popup again, such as the length of a list. */
  watch?: unknown;
}

/** The style of a popup beside its anchor, once that was measured. Sizes are given as at 100 % interface scale. */
export function usePopoverPosition(
  anchorRef: RefObject<Element | null>,
  options: PopoverOptions,
): CSSProperties | undefined {
  const [style, setStyle] = useState<CSSProperties>();
  const { width, minWidth, align, height, maxHeight, watch } = options;

  // biome-ignore lint/correctness/useExhaustiveDependencies: `watch` is there to place the popup again.
  useLayoutEffect(() => {
    const place = () => {
      const anchor = anchorRef.current;
      if (!anchor?.isConnected) return;
      const scale = interfaceScale();
      const scaled = (size: number | undefined) => (size === undefined ? undefined : size * scale);
      const placement = placePopup(
        anchor.getBoundingClientRect(),
        { width: window.innerWidth, height: window.innerHeight },
        {
          width: scaled(width),
          minWidth: scaled(minWidth),
          height: scaled(height),
          maxHeight: scaled(maxHeight),
          comfortHeight: scaled(POPOVER_COMFORT_HEIGHT),
          align,
        },
      );
      setStyle({ position: "fixed", ...placement });
    };
    place();
    window.addEventListener("resize", place);
    // Scroll events do not bubble: caught on their way down, those of every container count.
    window.addEventListener("scroll", place, true);
    return () => {
      window.removeEventListener("resize", place);
      window.removeEventListener("scroll", place, true);
    };
  }, [anchorRef, width, minWidth, align, height, maxHeight, watch]);

  return style;
}

function interfaceScale(): number {
  return Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16;
}
