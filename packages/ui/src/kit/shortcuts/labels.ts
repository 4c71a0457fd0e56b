import { shortcutBindings } from "./match.ts";
import { isMacPlatform } from "./platform.ts";
import type { ShortcutId } from "./table.ts";

const ARROWS = { ArrowLeft: "←", ArrowRight: "→", Escape: "Esc" };
const GLYPHS: Record<"mac" | "other", Record<string, string>> = {
  mac: { ...ARROWS, Enter: "↵", Tab: "⇥" },
  other: ARROWS,
};

/** The key caps of a shortcut's first keys: "Ctrl", "S". */
export function shortcutKeyParts(id: ShortcutId): string[] {
  const [binding] = shortcutBindings(id);
  if (!binding) return [];
  const { key, mod, ctrl, shift, alt } = binding;
  const mac = isMacPlatform();
  const glyph = GLYPHS[mac ? "mac" : "other"][key] ?? (key.length === 1 ? key.toUpperCase() : key);
  const modifiers = mac
    ? [ctrl && "⌃", alt && "⌥", shift && "⇧", mod && "⌘"]
    : [(ctrl || mod) && "Ctrl", alt && "Alt", shift && "Shift"];
  return [...modifiers.filter((part) => typeof part === "string"), glyph];
}

/** "Ctrl+S", on a Mac "⌘S". */
export function shortcutLabel(id: ShortcutId): string {
  return shortcutKeyParts(id).join(isMacPlatform() ? "" : "+");
}
