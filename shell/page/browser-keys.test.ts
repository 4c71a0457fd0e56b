import { expect, test } from "vitest";
import { belongsToBrowser, type Keys } from "./browser-keys.ts";

function press(shortcut: string, code = ""): Keys {
  const parts = shortcut.split("+");
  return {
    key: parts.at(-1) ?? "",
    code,
    ctrlKey: parts.includes("Ctrl"),
    metaKey: parts.includes("Meta"),
    shiftKey: parts.includes("Shift"),
    altKey: parts.includes("Alt"),
  };
}

test("only the browser's own shortcuts are kept from it", () => {
  const browser =
    "Ctrl+s Ctrl+Shift+S Ctrl+Shift+C Ctrl+Shift+M Meta+Alt+i Meta+w Ctrl+Tab Ctrl+Shift+Tab Ctrl+Shift+Delete Shift+Escape F1 F5 Ctrl+F5 F12 Alt+ArrowLeft".split(
      " ",
    );
  const page =
    "Ctrl+f Ctrl+c Ctrl+v Ctrl+Shift+V Ctrl+Shift+Z Ctrl+Shift+ArrowLeft Ctrl+a s Enter Tab Escape ArrowLeft Delete Shift+Delete F2 Ctrl+Alt+s Alt+4";
  expect(browser.filter((shortcut) => !belongsToBrowser(press(shortcut)))).toEqual([]);
  expect(page.split(" ").filter((shortcut) => belongsToBrowser(press(shortcut)))).toEqual([]);
});

test("on a Hindi keyboard the key's place counts", () => {
  expect(belongsToBrowser(press("Ctrl+े", "KeyS"))).toBe(true);
  expect(belongsToBrowser(press("Ctrl+ि", "KeyF"))).toBe(false);
});
