import type { FocusEvent, MouseEvent } from "react";

/** The field that was clicked last: a second click sets the cursor. */
let clicked: HTMLInputElement | null = null;

/**
 * A new number replaces the old one, also where the field was entered by a click, or is clicked although it was
 * entered already, as the first one of a dialog is.
 */
export const selectedOnEntry = {
  onFocus: ({ target }: FocusEvent<HTMLInputElement>) => target.select(),
  onBlur() {
    clicked = null;
  },
  onMouseDown(event: MouseEvent<HTMLInputElement>) {
    const field = event.currentTarget;
    const isUntouched = field.selectionStart === 0 && field.selectionEnd === field.value.length;
    if (document.activeElement === field && (clicked === field || !isUntouched)) return;
    // Otherwise the click would set its cursor into the number.
    event.preventDefault();
    field.focus();
    clicked = field;
  },
};
