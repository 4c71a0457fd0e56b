import { expect, test } from "vitest";
import { searchSettings } from "./search.ts";

const all = new Set(["company", "billing", "modules", "display", "printer"]);
const found = (query: string, panels: ReadonlySet<string> = all) =>
  searchSettings(query, panels).map(({ panel, label }) => `${panel}: ${label}`);

test("labels come before descriptions, and every word has to be there", () => {
  expect(found("gst").slice(0, 3)).toEqual([
    "company: GSTIN",
    "company: GST applies from",
    "modules: Enable GST",
  ]);
  expect(found("OFF round")[0]).toBe("billing: Show round-off as a line");
  expect(found("   ")).toEqual([]);
  expect(found("gst", new Set(["modules"]))).toEqual(["modules: Enable GST"]);
  expect(found("a")).toHaveLength(12);
});
