/*
 * Checks the settings search against the real index and texts, so changing a label or the order of
 * the index can change what is expected here.
 */
import { expect, test } from "vitest";
import { searchSettings } from "./search.ts";

const all = new Set(["company", "billing", "modules", "display", "printer"]);
/**
 * Turns each hit into `panel: label`, which makes the order easy to compare.
 */
const found = (query: string, panels: ReadonlySet<string> = all) =>
  searchSettings(query, panels).map(({ panel, label }) => `${panel}: ${label}`);

test("labels come before descriptions, and every word has to be there", () => {
  expect(found("gst").slice(0, 3)).toEqual([
    "company: GSTIN",
    "company: GST applies from",
    "company: GST registration type",
  ]);
  // Neither case nor the order of the words matters: both are parts of `round-off`.
  expect(found("OFF round")[0]).toBe("billing: Show round-off as a line");
  expect(found("   ")).toEqual([]);
  // A hit in a panel that was not passed in is left out, although it is in the index.
  expect(found("gst", new Set(["modules"]))).toEqual(["modules: Enable GST"]);
  // Far more settings contain an `a`, so this is the upper limit at work.
  expect(found("a")).toHaveLength(12);
});

test("a row without a description is found, a form's field, and what the shop has named itself", () => {
  const own = [{ panel: "branches", label: "Station Road", desc: "" }];
  const first = (query: string) =>
    searchSettings(query, new Set([...all, "item-fields", "branches"]), own)[0];
  expect(first("enable round")).toMatchObject({ panel: "billing", label: "Enable round-off" });
  expect(first("rack loc")).toMatchObject({ panel: "item-fields", label: "Rack location" });
  // `toBe` asks for the very same object, so the shop's own entries must be passed through
  // uncopied.
  expect(first("station")).toBe(own[0]);
});
