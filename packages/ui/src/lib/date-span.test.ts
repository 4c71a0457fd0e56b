/*
 * Checks how date spans are shortened and how months fall into financial years.
 */
import { expect, test } from "vitest";
import { formatCompactDateSpan, formatPeriodLabel } from "./date-span.ts";
import { financialYearOfMonth } from "./gst-months.ts";

test("a period says no more than it has to", () => {
  expect(formatCompactDateSpan("2026-04-01", "2026-09-30")).toBe("01 Apr – 30 Sep 2026");
  expect(formatCompactDateSpan("2025-12-01", "2026-01-31")).toBe("01 Dec 2025 – 31 Jan 2026");
  expect(formatCompactDateSpan("2026-09-05", "2026-09-05")).toBe("05 Sep 2026");
  expect(formatCompactDateSpan(null, "2026-01-31")).toBe("All time");
  expect(formatPeriodLabel("2026-02-01", "2026-02-28")).toBe("Feb 2026");
  // One day short of the month's end, so it is written as a span with both years.
  expect(formatPeriodLabel("2026-02-01", "2026-02-27")).toBe("01 Feb 2026 – 27 Feb 2026");
  // The year turns in April: March 2026 still belongs to 2025-26, and the second part wraps to 00
  // after 99.
  expect(["2026-03", "2026-04", "2099-05"].map(financialYearOfMonth)).toEqual([
    "2025-26",
    "2026-27",
    "2099-00",
  ]);
});
