/*
 * Hands osLabel fixed system facts through its parameters, so the wording for each platform can be
 * checked on any machine.
 */
import { expect, test } from "vitest";
import { osLabel } from "./os-label.ts";

const missing = () => {
  throw new Error("not there");
};

// The build is the third part of the release: "10.0.22631" gives 22631, past 22000, and turns 10
// into 11; "10" has no third part, counts as build 0 and keeps its edition.
test.each([
  ["win32", "Windows 10 Pro", "10.0.22631", undefined, "Windows 11 Pro"],
  ["win32", "Windows 10 Pro", "10.0.19045", undefined, "Windows 10 Pro"],
  ["win32", "Windows 10 Pro", "10", undefined, "Windows 10 Pro"],
  ["darwin", "Darwin Kernel", "23.1.0", "14.1", "macOS 14.1"],
  ["darwin", "Darwin Kernel", "23.1.0", undefined, "macOS"],
  ["linux", "#1 SMP Debian", "6.1.0", undefined, "#1 SMP Debian 6.1.0"],
  ["linux", "x".repeat(100), "6.1.0", undefined, "x".repeat(80)],
  ["linux", "", "", undefined, undefined],
])("%s %s %s", (platform, version, release, mac, label) => {
  expect(
    osLabel(
      platform,
      () => version,
      () => release,
      () => mac,
    ),
  ).toBe(label);
});

test("a system that does not tell has no label", () => {
  expect(osLabel("linux", missing)).toBeUndefined();
});
