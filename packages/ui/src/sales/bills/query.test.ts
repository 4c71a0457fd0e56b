/*
 * Checks how bill filters become a query string, how many of them count as set, and which series
 * prefixes count as shared between branches.
 */
import { expect, test } from "vitest";
import { toQueryString } from "#ui/api/client.ts";
import { countFilters } from "#ui/kit/filters/saved-filters.ts";
import { billListQuery } from "./query.ts";
import { sharedSeriesPrefixes } from "./series-filter.ts";

const BILL_FILTER_EMPTY = {
  status: "all",
  paymentStatus: "all",
  paymentType: "all",
  dueBand: "all",
  customerIds: [],
  salespersonIds: [],
  createdByIds: [],
  invoiceSeries: "all",
} as const;
const BILL_FILTER_DEFAULTS = { ...BILL_FILTER_EMPTY, status: "finalized" } as const;

test("the server is asked only for what narrows the list", () => {
  const asked = (filter: Partial<Parameters<typeof billListQuery>[0]>) =>
    toQueryString(billListQuery({ ...BILL_FILTER_EMPTY, ...filter }));
  // "edited" goes out as a flag of its own instead of a status. A cheque filter leaves the query
  // empty, and several ids are joined by a comma, which is encoded as %2C.
  expect([
    asked({}),
    asked(BILL_FILTER_DEFAULTS),
    asked({ status: "edited", dueBand: "overdue" }),
    asked({ paymentType: "cheque" }),
    asked({ customerIds: ["c1", "c2"], invoiceSeries: "prefix:EL" }),
  ]).toEqual([
    "",
    "?status=finalized",
    "?edited=true&dueBand=overdue",
    "",
    "?customerIds=c1%2Cc2&invoiceSeries=prefix%3AEL",
  ]);
  // The defaults count as 1 because their status differs from "all".
  expect([BILL_FILTER_EMPTY, BILL_FILTER_DEFAULTS].map(countFilters)).toEqual([0, 1]);
});

test("a prefix is offered for all branches when several of them use it", () => {
  const series = ["EL b1", "PI b1", "EL b2", "PI b1"].map((text) => {
    const [prefix = "", branchId = ""] = text.split(" ");
    return { prefix, branchId };
  });
  // EL is used by b1 and b2. PI comes twice but from b1 alone, so it is left out.
  expect(sharedSeriesPrefixes(series)).toEqual(["EL"]);
});
