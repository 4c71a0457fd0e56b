import type { FocusEvent } from "react";

/** A blur listener for a container, called when the focus leaves it and not when it moves inside. */
export function onFocusLeave(callback: () => void): (event: FocusEvent) => void {
  return (event) => {
    if (!event.currentTarget.contains(event.relatedTarget)) callback();
  };
}
