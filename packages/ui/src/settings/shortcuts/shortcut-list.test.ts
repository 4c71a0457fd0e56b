/*
 * Checks how written-out keys are cut into caps, and which groups and rows a search leaves.
 */
import { expect, test } from "vitest";
import { searchShortcuts, shortcutKeyCaps } from "./shortcut-list.ts";

test("keys that are written out fall into caps", () => {
  expect(shortcutKeyCaps("=Tab / Shift+Tab")).toEqual([["Tab"], ["Shift", "Tab"]]);
  expect(shortcutKeyCaps("=Ctrl/⌘+= / Ctrl/⌘+−")).toEqual([
    ["Ctrl/⌘", "="],
    ["Ctrl/⌘", "−"],
  ]);
});

test("a search looks at keys and descriptions, and drops empty groups", () => {
  // Just the zoom row matches, and its first way to press is compared.
  expect(searchShortcuts("bigger").map((group) => group.rows.map((row) => row.caps[0]))).toEqual([
    [["Ctrl/⌘", "="]],
  ]);
  expect(searchShortcuts("no such key")).toEqual([]);
});
