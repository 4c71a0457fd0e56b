/*
 * Serves the salesperson records through the generic collection routes and adds one route for a
 * person's sales figures. The collection options hook in two rules: a code has no twin in the shop
 * and is made up when missing, and nobody with open commission can be removed. The figures are
 * worked out from the bills on each request.
 */
import {
  CreateSalespersonSchema,
  ListSalespersonsQuerySchema,
  SalespersonResponseSchema,
  UpdateSalespersonSchema,
} from "#shared/commerce/salespersons.ts";
import { toPaiseSigned } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import { collection, refuseTwin } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import { commissionBalances } from "../trade/commission.ts";
import { salespersonCode } from "../trade/numbers.ts";
import { revenueOf } from "../trade/sales-figures.ts";

export const salespersonRoutes = [
  ...collection({
    path: "/salespersons",
    table: (shop) => shop.salespersons,
    record: SalespersonResponseSchema,
    create: CreateSalespersonSchema,
    update: UpdateSalespersonSchema,
    access: { view: "shop", create: "salespersons.create", edit: "salespersons.edit" },
    query: ListSalespersonsQuerySchema,
    searched: (person) => [person.name, person.code, person.phone],
    workOut({ shop }, { code }, known) {
      refuseTwin(shop.salespersons, known, "code", code);
      // An empty object adds nothing to the record. A code is generated only for a new person who
      // comes without one, so an edit never renumbers anybody.
      return known || code ? {} : { code: salespersonCode(shop) };
    },
    beforeRemove({ shop }, { id, name }) {
      const { outstanding = "0.00" } = commissionBalances(shop, id)[0] ?? {};
      // The amount is signed, so a balance in either direction blocks removal; without a balance
      // row it counts as 0.00.
      if (toPaiseSigned(outstanding) !== 0n)
        throw conflict(`${name}'s commission is not settled: ₹${outstanding} is open`);
    },
  }),
  route("GET /salespersons/{id}/stats", "salespersons.view", (call) => {
    const bills = call.shop.bills
      .all()
      .filter((bill) => bill.status === "finalized" && bill.salespersonId === call.param("id"));
    // Year and month together take seven characters. A finalized bill without an invoice date
    // misses the month but still counts in totalBills.
    const month = businessDate(call.now).slice(0, 7);
    const thisMonth = bills.filter((bill) => bill.invoiceDate?.startsWith(month));
    return {
      thisMonthSales: revenueOf(thisMonth),
      thisMonthBills: thisMonth.length,
      totalBills: bills.length,
    };
  }),
];
