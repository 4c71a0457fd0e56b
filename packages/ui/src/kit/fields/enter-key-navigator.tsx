import { useEffect } from "react";
import { enterTarget, isTextEntry } from "./enter-order.ts";

/**
 * Mounted once for the page: Enter leads through the fields of a form to the control that submits it. Markup
 * steers it: `data-enter-scope`, `data-enter-submit`, `data-enter-group` and `data-enter-native`.
 */
export function EnterKeyNavigator() {
  useEffect(() => {
    document.addEventListener("keydown", moveOnEnter);
    return () => document.removeEventListener("keydown", moveOnEnter);
  }, []);
  return null;
}

function moveOnEnter(event: KeyboardEvent): void {
  if (event.key !== "Enter" || event.defaultPrevented || event.isComposing) return;
  if (event.shiftKey || event.altKey || event.ctrlKey || event.metaKey) return;
  const pressed = event.target instanceof Element ? event.target : null;
  if (!isTextEntry(pressed)) return;
  const target = enterTarget(pressed);
  if (!target) return;
  event.preventDefault();
  target.focus();
  if (isTextEntry(target)) target.select();
}
