/*
 * Pins down how the filters of the item list behave: the request built from tab, search and
 * filters, the removal of deleted ids, the parsing of typed conditions, the count of filters and
 * the columns on offer. The cases share one default question and one heavily set filter, and vary
 * them by spreading.
 */
import { expect, test } from "vitest";
import { countFilters } from "#ui/kit/filters/saved-filters.ts";
import {
  betweenCondition,
  containsCondition,
  equalsCondition,
  withCondition,
  withOptionToggled,
} from "./custom-conditions.ts";
import {
  ITEM_LIST_FILTER_DEFAULTS,
  type ItemListFilter,
  itemListRequest,
  withKnownFilters,
} from "./filters.ts";
import { offeredColumns } from "./offered-columns.ts";

/**
 * Holds values that a careless truth test would drop: the rate "0" and the answer false. Both must
 * reach the request.
 */
const chosen: ItemListFilter = {
  ...ITEM_LIST_FILTER_DEFAULTS,
  status: "inactive",
  stockStatus: "in",
  categoryIds: ["c2", "c1"],
  gstRate: "0",
  custom: { size: { kind: "is", value: false } },
};
const question = {
  tab: "all",
  search: "",
  filters: ITEM_LIST_FILTER_DEFAULTS,
  sort: "name",
  order: "asc",
  isOffline: false,
} as const;
/**
 * Expected in the online cases only; the offline request carries no sort.
 */
const byName = { sort: "name", order: "asc" };

test.each([
  ["the whole catalogue", question, byName],
  [
    "low stock, whatever stock the filter names",
    { ...question, tab: "low", search: " rice ", filters: chosen },
    {
      search: "rice",
      status: "inactive",
      stockStatus: "low",
      categoryIds: ["c2", "c1"],
      gstRate: "0",
      customFilters: { size: { kind: "is", value: false } },
      ...byName,
    },
  ],
  [
    "archived items",
    { ...question, tab: "archived", filters: { ...ITEM_LIST_FILTER_DEFAULTS, status: "active" } },
    { status: "archived", ...byName },
  ],
  [
    "the counter's own copy",
    { ...question, tab: "low", search: "rice", filters: chosen, isOffline: true },
    { search: "rice" },
  ],
] as const)("the list asks for %s", (_case, asked, request) => {
  expect(itemListRequest(asked)).toEqual(request);
});

test("conditions on what the shop has deleted narrow nothing, once that is known", () => {
  const custom = { shade: { kind: "contains", value: "x" }, gone: { kind: "contains", value: "x" } } as const;
  const filters = { ...ITEM_LIST_FILTER_DEFAULTS, categoryIds: ["c1", "c2"], brandIds: ["b1"], custom };
  // `brands` is undefined, as before the list has loaded, so "b1" stays, while "c1" goes because
  // the categories are known.
  const known = { fields: ["shade"], categories: ["c2"], brands: undefined };
  expect(withKnownFilters(filters, known)).toEqual({
    ...filters,
    categoryIds: ["c2"],
    custom: { shade: custom.shade },
  });
});

test("what is typed into a filter counts only when it makes a condition", () => {
  // The text is trimmed but not turned into a number: the last zero of "12.50" stays.
  expect([equalsCondition("12a"), equalsCondition(" 12.50 "), containsCondition("  ")]).toEqual([
    undefined,
    { kind: "equals", value: "12.50" },
    undefined,
  ]);
  expect([betweenCondition("-3", "x"), betweenCondition("", "")]).toEqual([
    { kind: "between", min: "-3" },
    undefined,
  ]);

  const ticked = withOptionToggled(withOptionToggled(undefined, "Red"), "Blue");
  expect(ticked).toEqual({ kind: "any", values: ["Red", "Blue"] });
  // Unticking both options gives undefined, not an empty list, so `withCondition` below removes
  // the key whatever kind it held.
  const unticked = withOptionToggled(withOptionToggled(ticked, "Red"), "Blue");
  expect(withCondition({ color: { kind: "is", value: true } }, "color", unticked)).toEqual({});
});

test("one for each filter and one for each condition are counted", () => {
  expect(countFilters(ITEM_LIST_FILTER_DEFAULTS)).toBe(0);
  // Status, stock, GST rate, the two categories as one, and the one custom condition make 5.
  expect(countFilters(chosen)).toBe(5);
});

test("nobody is offered a column that the shop hides or that tells costs", () => {
  const order = ["brand", "margin", "price", "category"] as const;
  // Hidden fields are named as the item names them: "categoryId" hides the column `category`.
  expect(offeredColumns(order, { seesCost: true, hiddenFields: ["categoryId"] })).toEqual([
    "brand",
    "margin",
    "price",
  ]);
  // Hiding the purchase price takes the margin along, even for someone who may see costs.
  expect(offeredColumns(order, { seesCost: true, hiddenFields: ["purchasePrice", "brand"] })).toEqual([
    "price",
    "category",
  ]);
  expect(offeredColumns(order, { seesCost: false, hiddenFields: [] })).not.toContain("margin");
});
