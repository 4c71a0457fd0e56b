/*
 * Checks which kept answers a write makes old, and when `readOf` holds a question back. The keys
 * come from `readOf` and `pagesOf` with real endpoints, so a renamed endpoint group would show up
 * here.
 */
import { QueryClient, type QueryKey } from "@tanstack/react-query";
import { expect, test } from "vitest";
import { api } from "#ui/api/endpoints.ts";
import { readAgain } from "./read-again.ts";
import { pagesOf, readOf } from "./reads.ts";

test("a sale has figures, stock and parties read again, and leaves the shop's rules and people alone", async () => {
  const client = new QueryClient();
  const read: Record<string, { queryKey: QueryKey }> = {
    order: readOf(api.purchasing.get, "o1"),
    ledger: pagesOf(api.accounting.ledger, "cash", {}),
    stock: readOf(api.stock.alerts),
    buyer: readOf(api.customers.get, "c1"),
    units: readOf(api.units.list),
    fields: readOf(api.fields.config, "bill"),
    staff: readOf(api.users.list),
    branches: readOf(api.branches.list),
  };
  // Puts answers in the cache with no screen watching, so `readAgain` only marks them and sends no
  // request.
  for (const { queryKey } of Object.values(read)) client.setQueryData(queryKey, {});
  await readAgain(client);
  const isOld = ([, { queryKey }]: [string, { queryKey: QueryKey }]) =>
    client.getQueryState(queryKey)?.isInvalidated;
  // "units" is expected among the old ones because its group isn't listed as steady; "fields",
  // "users" and "branches" are. The names come in the order of `read`.
  expect(
    Object.entries(read)
      .filter(isOld)
      .map(([name]) => name),
  ).toEqual(["order", "ledger", "stock", "buyer", "units"]);
});

test("without an id nothing is asked, and each record is kept by itself", () => {
  // Only the first argument decides: null, undefined and an empty text hold the question back,
  // while `false` is a real answer and lets it through.
  const isAsked = (id: string | null | undefined) => readOf(api.suppliers.get, id).enabled;
  expect([null, undefined, "", "s1"].map(isAsked)).toEqual([false, false, false, true]);
  expect(readOf(api.expenses.categories.list, false).enabled).toBe(true);
  expect(readOf(api.suppliers.get, "s1").queryKey).not.toEqual(readOf(api.customers.get, "s1").queryKey);
});
