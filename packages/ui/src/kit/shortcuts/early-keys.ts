import { useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { flushSync } from "react-dom";
import { focusAnew } from "#ui/kit/fields/focus-first.ts";
import { tabStopsOf } from "#ui/kit/overlay/dialog-focus.ts";
import { isEditableTarget } from "./use-shortcut.ts";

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
  pressInTurn(keys);
}

function keepKey(event: KeyboardEvent): void {
  if (event.ctrlKey || event.metaKey || event.altKey) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  // The key that has called may still be held.
  if (!event.repeat) kept?.push(event);
}

/** Each key finds what the one before has opened or moved. */
function pressInTurn(keys: readonly KeyboardEvent[]): void {
  for (const key of keys) flushSync(() => pressAgain(key));
}

function pressAgain(event: KeyboardEvent): void {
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
  if ([...key].length === 1 && isEditableTarget(focused)) document.execCommand("insertText", false, key);
  else if (key === "Backspace") document.execCommand("delete");
  else if (focused.dispatchEvent(new KeyboardEvent(event.type, event)) && key === "Tab") {
    const stops = tabStopsOf(document.body);
    focusAnew(stops[stops.indexOf(focused) + (event.shiftKey ? -1 : 1)]);
  }
}

/**
 * For a form whose fields wait while a record is saved, and that goes on with the next one: what is typed meanwhile, and
 * nowhere else, belongs to that. `count`: how many were saved; `begin` puts the cursor where the next one begins.
 */
export function useTypedAhead(isBusy: boolean, count: number, begin: () => void): void {
  const ahead = useRef<{ keys: KeyboardEvent[]; count: number; end: () => void } | null>(null);
  const beginNext = useEffectEvent(begin);
  useLayoutEffect(() => {
    if (isBusy) {
      if (!ahead.current) ahead.current = { ...keepAhead(), count };
      return;
    }
    const kept = ahead.current;
    ahead.current = null;
    kept?.end();
    if (!kept || kept.count === count) return;
    beginNext();
    queueMicrotask(() => pressInTurn(kept.keys));
  }, [isBusy, count]);
  useEffect(() => () => ahead.current?.end(), []);
}

function keepAhead() {
  const keys: KeyboardEvent[] = [];
  const form = document.activeElement?.closest("form");
  const keep = (event: KeyboardEvent) => {
    const { activeElement } = document;
    const isElsewhere = activeElement !== document.body && !form?.contains(activeElement);
    if (isElsewhere || event.ctrlKey || event.metaKey || event.altKey) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (!event.repeat) keys.push(event);
  };
  window.addEventListener("keydown", keep, true);
  return { keys, end: () => window.removeEventListener("keydown", keep, true) };
}
