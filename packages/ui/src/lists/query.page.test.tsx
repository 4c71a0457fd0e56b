import { expect, test } from "vitest";
import { toQueryString } from "#ui/api/client.ts";
import { CUSTOMERS } from "#ui/customers/list/list.tsx";
import { DELIVERIES } from "#ui/purchasing/deliveries/list.tsx";
import { BILLS } from "#ui/sales/bills/list.tsx";
import { unfiltered } from "./filters.tsx";

const state = { sought: "", dates: { from: null, to: null }, order: "asc" } as const;
const bills = (chosen: object) =>
  BILLS.queryOf({ ...state, sort: "date", filters: { ...unfiltered(BILLS.filters), ...chosen } });
const customers = (chosen: object) =>
  CUSTOMERS.queryOf({ ...state, sort: "name", filters: { ...unfiltered(CUSTOMERS.filters), ...chosen } });
const purchases = (chosen: object) =>
  DELIVERIES.queryOf({
    ...state,
    sort: "supplier",
    filters: { ...unfiltered(DELIVERIES.filters), ...chosen },
  });

test.each([
  [bills({}), ""],
  [bills({ status: "finalized" }), "status=finalized&"],
  [bills({ status: "edited", dueBand: "overdue" }), "edited=true&dueBand=overdue&"],
  [bills({ customerIds: ["c1", "c2"] }), "customerIds=c1,c2&"],
  [bills({ invoiceSeries: "prefix:EL" }), "invoiceSeries=prefix:EL&"],
  [customers({ dueBand: "has-due", cities: ["Kochi", "Thane"] }), "dueBand=has-due&cities=Kochi,Thane&"],
  [purchases({ payment: "paid", supplierIds: ["s1"] }), "paymentStatus=paid&supplierId=s1&"],
  // Still to come, or gone since it was saved.
  [bills({ paymentType: "cheque" }), ""],
  [customers({ dueBand: "overdue" }), ""],
  [purchases({ payment: "unpaid" }), ""],
])("the server is asked only for what narrows the list: %j", (query, asked) => {
  expect(decodeURIComponent(toQueryString(query))).toMatch(new RegExp(`^\\?${asked}sort=[a-z]+&order=asc$`));
});

test("search and period go with the filters", () => {
  const dates = { from: "2026-06-01", to: "2026-06-30" };
  const filters = unfiltered(DELIVERIES.filters);
  expect(DELIVERIES.queryOf({ sought: "mill", dates, filters, sort: "supplier", order: "desc" })).toEqual({
    search: "mill",
    dateFrom: "2026-06-01",
    dateTo: "2026-06-30",
    sort: "supplier",
    order: "desc",
  });
});
