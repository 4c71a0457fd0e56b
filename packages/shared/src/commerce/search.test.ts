/*
 * Checks the limits and the default of a search query, and that permissions decide which scopes
 * and entity types are open to someone.
 */
import { expect, test } from "vitest";
import { refusals } from "./refusals.fixture.ts";
import { SearchQuerySchema, searchScopesFor, searchTypesForScope } from "./search.ts";

test("a search of two letters at least", () => {
  expect(refusals(SearchQuerySchema, { q: " a " })).toEqual(["q"]);
  expect(refusals(SearchQuerySchema, { q: "x".repeat(101) })).toEqual(["q"]);
  expect(SearchQuerySchema.parse({ q: " ab " })).toEqual({ q: "ab", scope: "all" });
});

test("people search only what they may see", () => {
  // "all" is offered as soon as one type behind it may be seen.
  expect(searchScopesFor(["inventory.view"])).toEqual(["all", "items"]);
  expect(searchScopesFor(new Set(["reports.view"]))).toEqual([]);
  // The answer follows the order of SEARCH_ENTITY_TYPES, not that of the permissions: invoice
  // comes first though its permission is given second.
  expect(searchTypesForScope("all", new Set(["customers.view", "billing.view"]))).toEqual([
    "invoice",
    "customer",
  ]);
});
