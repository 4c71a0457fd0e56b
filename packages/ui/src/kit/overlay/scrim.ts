import { type MouseEvent, useRef } from "react";
import { hasClosedPopup } from "#ui/kit/popover/popups.ts";

interface ScrimClicks {
  onMouseDown: (event: MouseEvent) => void;
  onClick: (event: MouseEvent) => void;
}

/**
 * For the element around or behind a panel: a click beside the panel closes it. `holdsTyped`: no more once something was
 * typed there.
 */
export function useScrimClicks(onClose: () => void, holdsTyped = false): ScrimClicks {
  const pressedOutside = useRef(false);
  return {
    onMouseDown: (event) => {
      const isOutside = event.target === event.currentTarget;
      // A form that stays open keeps its cursor.
      if (isOutside) event.preventDefault();
      // The second press of a double click belongs to the row that opened the panel.
      const isWhole = event.detail < 2 && !hasClosedPopup(event.nativeEvent);
      pressedOutside.current = isWhole && isOutside;
    },
    onClick: (event) => {
      // Clicks stay here: the row that the panel was opened from would take them for its own.
      event.stopPropagation();
      // Text marked with the mouse may end outside the panel: only a whole click there closes.
      if (!pressedOutside.current || event.target !== event.currentTarget) return;
      if (!holdsTyped || !event.currentTarget.querySelector(":scope > [data-typed]")) onClose();
    },
  };
}
