import { isMacPlatform } from "./platform.ts";
import { type KeyBinding, type ShortcutId, shortcutTable } from "./table.ts";

/** What a key press tells of itself. */
type PressedKey = Pick<KeyboardEvent, "key" | "code" | "ctrlKey" | "metaKey" | "shiftKey" | "altKey">;

/** The keys of a shortcut on this computer. */
export function shortcutBindings(id: ShortcutId): readonly KeyBinding[] {
  return shortcutTable[id][isMacPlatform() ? "mac" : "other"];
}

export function matchesShortcut(event: PressedKey, id: ShortcutId): boolean {
  const mac = isMacPlatform();
  return shortcutBindings(id).some((binding) => matchesBinding(event, binding, mac));
}

/** With Ctrl it leads to the next bill, with Shift back. */
export const isPlainTab = ({ key, shiftKey, ctrlKey, metaKey, altKey }: Omit<PressedKey, "code">) =>
  key === "Tab" && !shiftKey && !ctrlKey && !metaKey && !altKey;

/** Writes into the field that has the focus. */
export const isTextKey = ({ key, ctrlKey, metaKey, altKey }: Omit<PressedKey, "code" | "shiftKey">) =>
  key.length === 1 && !ctrlKey && !metaKey && !altKey;

/** With Shift held the platform reports "S"; a keyboard that writes another script is read by the key's place. */
export function keyName({ key, code }: Pick<KeyboardEvent, "key" | "code">): string {
  const isLatin = /^[\x20-\x7e]+$/.test(key);
  if (!isLatin) return code.replace(/^(Key|Digit)/, "").toLowerCase();
  return key.length === 1 ? key.toLowerCase() : key;
}

function matchesBinding(event: PressedKey, binding: KeyBinding, mac: boolean): boolean {
  const { key, mod = false, ctrl = false, shift = false, alt = false } = binding;
  const pressed = keyName(event);
  return (
    pressed === (key.length === 1 ? key.toLowerCase() : key) &&
    event.ctrlKey === (ctrl || (mod && !mac)) &&
    event.metaKey === (mod && mac) &&
    event.shiftKey === shift &&
    event.altKey === alt
  );
}
