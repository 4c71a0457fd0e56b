/*
 * Pins down two decisions about the window: which URLs may be opened outside it, and which of its
 * events leave a log line, with the exact text.
 */
import { expect, test } from "vitest";
import type { WindowEvent } from "#shell/types.ts";
import { describeWindowEvent, isExternallyOpenable } from "./window.ts";

// The last case has no scheme, so it does not parse as a URL and is refused without an exception.
test.each([
  ["https://help.example/gst", true],
  ["mailto:help@shop.example", true],
  ["tel:+919876543210", true],
  ["sms:+919876543210", true],
  ["http://help.example", false],
  ["file:///etc/passwd", false],
  ["javascript:alert(1)", false],
  ["tobrenk://app/", false],
  ["help.example", false],
])("%s opens outside: %s", (url, opens) => {
  expect(isExternallyOpenable(url)).toBe(opens);
});

const consoleLine = { type: "console", message: "slow", source: "app.js", line: 7 } as const;

// Null stands for no log line: an "info" message is dropped, and so is a load with code -3, while
// -2 is logged.
test.each<[WindowEvent, [string, string] | null]>([
  [{ ...consoleLine, level: "warning" }, ["renderer-console", "warning: slow (app.js:7)"]],
  [{ ...consoleLine, level: "info" }, null],
  [{ type: "load-failed", code: -3, description: "aborted", url: "u", mainFrame: true }, null],
  [
    { type: "load-failed", code: -2, description: "failed", url: "u", mainFrame: true },
    ["did-fail-load", "code=-2 failed url=u mainFrame=true"],
  ],
  [
    { type: "page-gone", reason: "crashed", exitCode: 11, url: "u" },
    ["render-process-gone", "reason=crashed exit=11 url=u"],
  ],
])("%o", (event, line) => {
  expect(describeWindowEvent(event)).toEqual(line);
});
