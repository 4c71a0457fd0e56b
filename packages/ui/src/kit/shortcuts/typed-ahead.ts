import { focusAnew } from "#ui/kit/fields/focus-first.ts";
import { tabStopsOf } from "#ui/kit/overlay/dialog-focus.ts";

/** The keys since a screen or a dialog was called that is still on its way. */
let kept: KeyboardEvent[] | null = null;

/**
 * From now on, what is typed belongs into what was called: the field that still has the cursor is none of it. So does what
 * was typed for it before.
 */
export function keepTyping(before: readonly KeyboardEvent[] = []): void {
  if (!kept) window.addEventListener("keydown", keepKey, true);
  kept = [...(kept ?? []), ...before];
}

/** What was called is there, and has the cursor where it wants it. */
export function giveTyping(): void {
  const keys = kept ?? [];
  kept = null;
  window.removeEventListener("keydown", keepKey, true);
  for (const key of keys) pressAgain(key);
}

function keepKey(event: KeyboardEvent): void {
  if (event.ctrlKey || event.metaKey || event.altKey) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  // The key that has called may still be held.
  if (!event.repeat) kept?.push(event);
}

export function pressAgain(event: KeyboardEvent): void {
  const { key } = event;
  const { activeElement } = document;
  const focused = activeElement instanceof HTMLElement ? activeElement : document.body;
  // Into a list the browser would write nothing, but go on in the field before it.
  if ([...key].length === 1 && focused.matches("select")) return;
  // The browser presses a button only for a key that comes from the keyboard itself.
  if ((key === "Enter" || key === " ") && focused.matches("button, a")) {
    if (focused.dispatchEvent(new KeyboardEvent(event.type, event))) focused.click();
    return;
  }
  // Text comes without its keys, which would be as fast as a scanner's.
  if ([...key].length === 1) document.execCommand("insertText", false, key);
  else if (key === "Backspace") document.execCommand("delete");
  else if (focused.dispatchEvent(new KeyboardEvent(event.type, event)) && key === "Tab") {
    const stops = tabStopsOf(document.body);
    focusAnew(stops[stops.indexOf(focused) + (event.shiftKey ? -1 : 1)]);
  }
}
