import { expect, test } from "vitest";
import type { SearchResult } from "#shared/commerce/search.ts";
import { searchResultDetail, searchResultPaths, searchResultTitle } from "./result.ts";

const nothing = { subtitle: null, code: null, amount: null, stock: null, date: null, status: null };

test.each<[string, SearchResult, string, string, string]>([
  [
    "a bill",
    {
      ...nothing,
      type: "invoice",
      id: "b1",
      title: "I-26-0041",
      subtitle: "Rao Stores",
      amount: "1380.40",
      date: "2026-09-05",
      status: "finalized",
      branch: "Market Road",
    },
    "I-26-0041 · Rao Stores",
    "₹1,380 · 05 Sep 2026 · Market Road · Issued",
    "/bills?bill=b1",
  ],
  [
    "a bill in a state that is not known",
    { ...nothing, type: "invoice", id: "b2", title: "I-26-0042", date: "soon", status: "queued" },
    "I-26-0042",
    "",
    "/bills?bill=b2",
  ],
  [
    "an item",
    { ...nothing, type: "item", id: "i1", title: "Rice", amount: "46", stock: "6.500", code: "RC-1" },
    "Rice",
    "₹46 · 6.5 in stock · SKU: RC-1",
    "/items/i1/edit",
  ],
  [
    "a supplier",
    { ...nothing, type: "supplier", id: "s1", title: "Mill", subtitle: "+91 60000 00001", code: "SUP-1" },
    "Mill",
    "+91 60000 00001 · SUP-1",
    "/suppliers/s1",
  ],
  [
    "an expense",
    { ...nothing, type: "expense", id: "e1", title: "Rent", code: "EXP-1", amount: "9000", status: "paid" },
    "EXP-1 · Rent",
    "₹9,000 · Paid",
    "/expenses/e1",
  ],
])("%s", (_what, result, title, detail, route) => {
  expect([searchResultTitle(result), searchResultDetail(result, true), searchResultPaths(result)[0]]).toEqual(
    [title, detail, route],
  );
});
