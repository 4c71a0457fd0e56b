/*
 * Checks, without a page or server, how list controls, filters and a tab become a query, and which
 * saved columns are left to show.
 */
import { expect, test } from "vitest";
import { CUSTOMER_LIST_FILTER_DEFAULTS, customerListQuery, shownCustomerColumns } from "./columns.ts";

const byName = { sought: "", sort: "name", order: "asc" } as const;

test.each([
  [byName, {}, false, { sort: "name", order: "asc" }],
  [
    { ...byName, sought: "asha" },
    { dueBand: "has-due", cities: ["Kochi", "Thane"], tags: ["Regular"] },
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
  [{ ...byName, sought: "asha" }, { dueBand: "has-due" }, true, { search: "asha" }],
] as const)("what the list asks for", (controls, filters, isOffline, query) => {
  // Filters that a case leaves out fall back to the defaults, so an empty object means a dueBand
  // of "all" and adds no dueBand to the query.
  const set = { ...CUSTOMER_LIST_FILTER_DEFAULTS, ...structuredClone(filters) };
  expect(customerListQuery(controls, set as typeof CUSTOMER_LIST_FILTER_DEFAULTS, isOffline)).toEqual(query);
});

test.each([
  ["active", { status: "active" }],
  ["with-dues", { dueBand: "has-due" }],
  ["inactive", { status: "inactive" }],
] as const)("the tab %s asks the server", (tab, asked) => {
  // The filter's own dueBand is "all" here and adds nothing, so the has-due of the with-dues tab
  // survives.
  const query = customerListQuery(byName, CUSTOMER_LIST_FILTER_DEFAULTS, false, tab);
  expect(query).toEqual({ sort: "name", order: "asc", ...asked });
});

test("columns that are still to come stay away, whatever was saved", () => {
  const saved = {
    order: ["tier", "outstanding", "company", "lastPurchase"],
    visible: ["tier", "company", "outstanding"],
  };
  // The result follows the saved order, not the visible list: outstanding comes before company,
  // and tier is dropped though it was visible.
  expect(shownCustomerColumns(saved as never, false)).toEqual(["outstanding", "company"]);
  expect(shownCustomerColumns(saved as never, true)).toEqual(["outstanding"]);
});
