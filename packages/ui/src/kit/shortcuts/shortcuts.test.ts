import { afterEach, expect, test, vi } from "vitest";
import { shortcutKeyParts, shortcutLabel } from "./labels.ts";
import { matchesShortcut } from "./match.ts";

const useComputer = (platform: "MacIntel" | "Linux x86_64") =>
  vi.stubGlobal("navigator", { platform, userAgent: "" });
afterEach(() => vi.unstubAllGlobals());

/** What the keys with an S and a P write in Hindi. */
const HINDI_KEYS: Record<string, string> = { "े": "KeyS", ज: "KeyP" };

/** "Ctrl+Shift+S" as the press of it. */
function press(keys: string) {
  const parts = keys.split("+");
  const key = parts.at(-1) ?? "";
  return {
    key,
    code: HINDI_KEYS[key] ?? "",
    ctrlKey: parts.includes("Ctrl"),
    metaKey: parts.includes("Command"),
    shiftKey: parts.includes("Shift"),
    altKey: parts.includes("Alt"),
  };
}

test.each([
  ["Linux x86_64", "Ctrl+s", "save", true],
  ["Linux x86_64", "Ctrl+Alt+s", "save", false],
  ["Linux x86_64", "Ctrl+Shift+S", "save", false],
  ["Linux x86_64", "Ctrl+Shift+S", "saveDraft", true],
  ["Linux x86_64", "Alt+ArrowLeft", "back", true],
  ["Linux x86_64", "Ctrl+Tab", "nextTab", true],
  ["Linux x86_64", "Ctrl+े", "save", true],
  ["Linux x86_64", "Ctrl+ज", "save", false],
  ["Linux x86_64", "Ctrl+ज", "completePrint", true],
  ["MacIntel", "Ctrl+s", "save", false],
  ["MacIntel", "Command+s", "save", true],
  ["MacIntel", "Command+[", "back", true],
  ["MacIntel", "Ctrl+Tab", "nextTab", true],
] as const)("on %s, %s is %s: %s", (platform, keys, id, matches) => {
  useComputer(platform);
  expect(matchesShortcut(press(keys), id)).toBe(matches);
});

test("labels are those of the keyboard in use", () => {
  useComputer("Linux x86_64");
  expect([shortcutLabel("saveDraft"), shortcutLabel("back"), shortcutLabel("close")]).toEqual([
    "Ctrl+Shift+S",
    "Alt+←",
    "Esc",
  ]);
  expect(shortcutKeyParts("nextTab")).toEqual(["Ctrl", "Tab"]);
  useComputer("MacIntel");
  expect([shortcutLabel("saveDraft"), shortcutLabel("back"), shortcutLabel("nextTab")]).toEqual([
    "⇧⌘S",
    "⌘[",
    "⌃⇥",
  ]);
});
