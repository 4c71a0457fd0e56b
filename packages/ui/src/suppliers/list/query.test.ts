/*
 * Checks that a tab and a set of filters together give the expected supplier query, the last case
 * being a filter status that overrides the tab's.
 */
import { expect, test } from "vitest";
import { supplierListQuery } from "./query.ts";

/**
 * Nothing is sought, so no expected query has a search key.
 */
const byName = { sought: "", sort: "name", order: "asc" } as const;

test.each([
  ["payables", { status: "all", category: "all" }, { hasPayables: true }],
  ["inactive", { status: "all", category: "fmcg" }, { status: "inactive", category: "fmcg" }],
  ["active", { status: "inactive", category: "all" }, { status: "inactive" }],
] as const)("the %s tab with %j", (tab, filters, query) => {
  expect(supplierListQuery({ ...byName, filters }, tab)).toEqual({ ...query, sort: "name", order: "asc" });
});
