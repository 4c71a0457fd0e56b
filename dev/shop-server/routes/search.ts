/*
 * Answers a search over the shop's records with groups of matches, one group per record type. The
 * scope and the permission keys of the member's role decide which types are looked at; find then
 * collects the matches of each type and hit gives them a common shape. Bills and expenses are
 * narrowed by call.inView, the other types by listedHere.
 */
import {
  type SearchEntityType,
  SearchQuerySchema,
  type SearchResponse,
  type SearchResult,
  searchTypesForScope,
} from "#shared/commerce/search.ts";
import { toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { holds } from "../engine.ts";
import { route } from "../router.ts";
import { customerBalance } from "../trade/customers.ts";
import { currentStock } from "../trade/item-view.ts";
import { listedHere } from "../trade/owners.ts";

/**
 * The limit applies to each group, not to the whole answer.
 */
const SHOWN = 8;

/**
 * Fields a type has no value for stay null, so results of different types can be read alike. What
 * the caller passes is spread last and overrides those nulls.
 */
const hit = (
  type: SearchEntityType,
  id: string,
  title: string,
  known: Partial<SearchResult> = {},
): SearchResult => ({
  type,
  id,
  title,
  subtitle: null,
  code: null,
  amount: null,
  stock: null,
  date: null,
  status: null,
  ...known,
});

/**
 * Returns every match uncut, because search needs the full length to tell whether something was
 * left out.
 */
function find(call: Call, type: SearchEntityType, q: string): SearchResult[] {
  const { shop } = call;
  const branchName = (id: string) => shop.branches.get(id)?.name ?? null;
  switch (type) {
    case "invoice":
      // Bills without a number are skipped. Reversing puts the last stored first, which decides
      // which ones survive the cut to eight; filter has already made a new array, so the table's
      // own order is untouched.
      return call
        .inView(shop.bills.all())
        .filter((bill) => bill.billNumber && holds([bill.billNumber, bill.customerName], q))
        .reverse()
        .map((bill) => {
          const { customerName: subtitle, total: amount, invoiceDate: date } = bill;
          // A status is shown only when it is out of the ordinary; items do the same with
          // "active".
          const status = bill.status === "finalized" ? null : bill.status;
          return hit(type, bill.id, bill.billNumber ?? "", {
            subtitle,
            amount,
            date,
            status,
            branch: branchName(bill.branchId),
          });
        });
    case "item":
      return listedHere(call, shop.items.all())
        .filter((item) =>
          holds([item.name, item.displayName, item.itemCode, item.aliasCode, item.barcode], q),
        )
        .map((item) =>
          hit(type, item.id, item.name, {
            code: item.itemCode,
            amount: item.sellingPrice,
            stock: currentStock(shop, item, call.viewedBranches),
            status: item.status === "active" ? null : item.status,
          }),
        );
    case "customer":
      return listedHere(call, shop.customers.all())
        .filter((customer) => holds([customer.name, customer.phone], q))
        .map(({ id, name, phone }) =>
          hit(type, id, name, { subtitle: phone, amount: toRupees(customerBalance(shop, id)) }),
        );
    case "supplier":
      return listedHere(call, shop.suppliers.all())
        .filter((supplier) => holds([supplier.name, supplier.code, supplier.phone], q))
        .map(({ id, name, phone, code }) => hit(type, id, name, { subtitle: phone, code }));
    case "expense":
      return call
        .inView(shop.expenses.all())
        .filter(
          ({ status, description, reference }) => status !== "deleted" && holds([description, reference], q),
        )
        .map(({ id, description, reference, totalAmount, expenseDate, branchId }) =>
          hit(type, id, description, {
            code: reference,
            amount: totalAmount,
            date: expenseDate,
            branch: branchName(branchId),
          }),
        );
  }
}

function search(call: Call): SearchResponse {
  const { q, scope } = call.filters(SearchQuerySchema);
  const held = call.shop.roles.find(call.member.roleId).permissionKeys;
  const found = searchTypesForScope(scope, held).map((type) => ({ type, results: find(call, type, q) }));
  const groups = found.flatMap(({ type, results }) =>
    results.length ? [{ type, results: results.slice(0, SHOWN) }] : [],
  );
  // count covers the rows handed out, while truncated looks at the uncut lists: 12 items and 3
  // customers give a count of 8 + 3 = 11 and truncated true.
  return {
    query: q,
    scope,
    groups,
    count: groups.reduce((count, group) => count + group.results.length, 0),
    truncated: found.some((group) => group.results.length > SHOWN),
  };
}

export const searchRoutes = [route("GET /search", "shop", search)];
