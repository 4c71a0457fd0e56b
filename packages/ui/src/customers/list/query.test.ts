/*
 * Checks how a search, a sort, filters and a tab become the query for the customer list. The cases
 * start from `byName`, a request without search or filters, and change what they are about.
 */
import { expect, test } from "vitest";
import { customerListQuery } from "./query.ts";

/**
 * Filters that narrow nothing: the first case expects no trace of them in the query.
 */
const all = { dueBand: "all", cities: [], tags: [] } as const;
const byName = { sought: "", sort: "name", order: "asc", filters: all } as const;

test.each([
  [byName, false, { sort: "name", order: "asc" }],
  [
    {
      ...byName,
      sought: "asha",
      filters: { dueBand: "has-due", cities: ["Kochi", "Thane"], tags: ["Regular"] },
    },
    false,
    {
      search: "asha",
      sort: "name",
      order: "asc",
      cities: ["Kochi", "Thane"],
      tags: ["Regular"],
      dueBand: "has-due",
    },
  ],
  // The counter's own copy can only be searched.
  [{ ...byName, sought: "asha", filters: { ...all, dueBand: "has-due" } }, true, { search: "asha" }],
] as const)("what the list asks for", (asked, isOffline, query) => {
  expect(customerListQuery(asked, isOffline)).toEqual(query);
});

test.each([
  ["active", { status: "active" }],
  ["with-dues", { dueBand: "has-due" }],
  ["inactive", { status: "inactive" }],
] as const)("the tab %s asks the server", (tab, asked) => {
  // A tab adds its condition beside the sort and order and does not replace them.
  expect(customerListQuery(byName, false, tab)).toEqual({ sort: "name", order: "asc", ...asked });
});
