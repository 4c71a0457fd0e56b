import { expect, test } from "vitest";
import { pendingAge } from "./pending-age.ts";

const now = Date.parse("2026-06-12T10:00:00Z");

test.each([
  ["2026-06-11T10:00:01Z", 23, "23h ago"],
  ["2026-06-11T10:00:00Z", 24, "1d ago"],
  ["2026-06-09T09:00:00Z", 73, "3d ago"],
  ["2026-06-12T11:00:00Z", 0, "0h ago"],
])("what waits since %s is %i hours old", (since, hours, label) => {
  expect(pendingAge(since, now)).toEqual({ hours, label });
});

test("without a readable time there is no age", () => {
  expect([pendingAge(null, now), pendingAge("soon", now)]).toEqual([null, null]);
});
