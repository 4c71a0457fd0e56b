import { expect, test } from "vitest";
import { monthsBefore } from "./share-period.ts";

test.each([
  ["2026-05-31", "2026-02-28"],
  ["2028-05-31", "2028-02-29"],
  ["2026-06-30", "2026-03-30"],
  ["2026-02-15", "2025-11-15"],
])("three months before %s is %s", (date, earlier) => {
  expect(monthsBefore(date, 3)).toBe(earlier);
});
