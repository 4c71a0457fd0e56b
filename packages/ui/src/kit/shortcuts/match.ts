import { isMacPlatform } from "./platform.ts";
import { type KeyBinding, type ShortcutId, shortcutTable } from "./table.ts";

/** What a key press tells of itself. */
type PressedKey = Pick<KeyboardEvent, "key" | "ctrlKey" | "metaKey" | "shiftKey" | "altKey">;

/** The keys of a shortcut on this computer. */
export function shortcutBindings(id: ShortcutId): readonly KeyBinding[] {
  return shortcutTable[id][isMacPlatform() ? "mac" : "other"];
}

export function matchesShortcut(event: PressedKey, id: ShortcutId): boolean {
  const mac = isMacPlatform();
  return shortcutBindings(id).some((binding) => matchesBinding(event, binding, mac));
}

function matchesBinding(event: PressedKey, binding: KeyBinding, mac: boolean): boolean {
  const { key, mod = false, ctrl = false, shift = false, alt = false } = binding;
  // With Shift held the platform reports "S".
  const pressed = event.key.length === 1 ? event.key.toLowerCase() : event.key;
  return (
    pressed === (key.length === 1 ? key.toLowerCase() : key) &&
    event.ctrlKey === (ctrl || (mod && !mac)) &&
    event.metaKey === (mod && mac) &&
    event.shiftKey === shift &&
    event.altKey === alt
  );
}
