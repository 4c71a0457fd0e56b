/*
 * Checks through the API how lists behave: paging while records change, and filters by category,
 * supplier category and formula field, plus clearing a customer's price tier. The tests share one
 * open shop, so what one creates is still there for the next; they therefore look up existing
 * records or use distinct names and phones. Requests go through one helper that adds the API
 * prefix.
 */
import { expect, test } from "vitest";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { Page } from "#shared/commerce/fields.ts";
import type { ItemResponse } from "#shared/commerce/items.ts";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { openShop, today } from "../shop.fixture.ts";

const { till } = await openShop();

/**
 * Replaces just the first space, so "GET /customers" becomes "GET /api/v1/customers"; the method
 * stays in the line, even for a POST.
 */
const ask = <Data>(line: string, body?: unknown) => till.get<Data>(line.replace(" ", " /api/v1"), body);
/**
 * Starts above the phone numbers written out in the tests, so generated ones don't collide with
 * them.
 */
let phones = 9_000_000_200;
const phone = () => String(phones++);
const idsOf = ({ items }: Page<{ id: string }>) => items.map(({ id }) => id);

// Each case gets the id of the last record on the first page, the one where the next page has to
// take up again.
test.each([
  ["somebody new comes to its top", () => ask("POST /customers", { name: "New", phone: "9000000101" })],
  ["its last record is gone", (last: string) => ask(`DELETE /customers/${last}`)],
  ["its last record is renamed to the top", (last: string) => ask(`PATCH /customers/${last}`, { name: "A" })],
])("a list goes on where its page ended, when %s meanwhile", async (_, change) => {
  // Runs once per case in the same shop, so equal names pile up and later cases also page through
  // ties.
  for (const at of [1, 2, 3, 4, 5, 6]) await ask("POST /customers", { name: `Mid ${at}`, phone: phone() });
  const query = "GET /customers?search=Mid&sort=name&order=asc&limit=3";
  const first = await ask<Page<CustomerResponse>>(query);
  // The expected continuation is read before the change: the whole list in one page, less the
  // three records already seen.
  const rest = idsOf(await ask(`${query.replace("limit=3", "limit=100")}`)).slice(3);
  await change(idsOf(first).at(-1) ?? "");
  const next = await ask<Page<CustomerResponse>>(
    `${query}&cursor=${encodeURIComponent(first.nextCursor ?? "")}`,
  );
  // Paging by position would skip a record after a deletion; going on from the cursor must yield
  // the next three as they stood.
  expect(idsOf(next)).toEqual(rest.slice(0, 3));
});

test("a report goes on where its page ended, though a newer document stands above it", async () => {
  const [category] = await ask<{ id: string }[]>("GET /expenses/categories");
  const spend = (totalAmount: string) =>
    ask("POST /expenses", {
      ...{
        description: "Tea",
        categoryId: category?.id,
        paymentMethod: "cash",
        expenseDate: today,
        totalAmount,
      },
    });
  for (const amount of ["11", "12", "13", "14"]) await spend(amount);
  const query = "GET /reports/table/expense-rpt?limit=2";
  const amounts = ({ rows }: ReportTable) => rows.map(({ cells }) => cells.amount);
  const first = await ask<ReportTable>(query);
  // The new expense goes above the first page of 14 and 13. Skipping two rows would now give 13
  // again, so the expected 12 and 11 prove that the cursor marks a place in the order.
  await spend("15");
  const next = await ask<ReportTable>(`${query}&cursor=${encodeURIComponent(first.nextCursor ?? "")}`);
  expect([...amounts(first), ...amounts(next)]).toEqual(["14.00", "13.00", "12.00", "11.00"]);
});

test("a category holds its sub-categories, and a supplier without one is in none", async () => {
  const { id: parentId } = await ask<{ id: string }>("POST /inventory/categories", { name: "Sweets" });
  const sub = await ask<{ id: string }>("POST /inventory/categories", { name: "Toffees", parentId });
  const { items } = await ask<Page<ItemResponse>>("GET /inventory/items?limit=1");
  // The item is filed under the sub-category alone, so finding it by the parent shows that
  // children are included.
  await ask(`PATCH /inventory/items/${items[0]?.id}`, { categoryId: sub.id });
  expect(idsOf(await ask(`GET /inventory/items?categoryIds=${parentId}`))).toEqual([items[0]?.id]);

  const made = await ask<SupplierResponse>("POST /suppliers", {
    ...{ name: "Dairy", phone: "9000000104", category: "healthcare" },
  });
  // This supplier has no category and must stay out of the filtered list below.
  await ask("POST /suppliers", { name: "Anything", phone: "9000000102" });
  expect(idsOf(await ask("GET /suppliers?category=healthcare"))).toEqual([made.id]);
});

test("items are found by what the shop's own formula comes to today", async () => {
  const field = { key: "twice", label: "Twice", fieldType: "formula", formula: "{sellingPrice} * 2" };
  // Uses the key from the reply, since the server settles under which name the field is kept.
  const { key } = await ask<{ key: string }>("POST /settings/fields/item/custom-fields", field);
  const { items } = await ask<Page<ItemResponse>>("GET /inventory/items?limit=1");
  const value = String(items[0]?.customFields[key]);
  const asked = encodeURIComponent(JSON.stringify({ [key]: { kind: "equals", value } }));
  const found = await ask<Page<ItemResponse>>(`GET /inventory/items?customFilters=${asked}&limit=100`);
  expect(idsOf(found)).toContain(items[0]?.id);
  // Other items may share the price, so the test asks that every hit has this value, not that
  // there is a single hit.
  expect(new Set(found.items.map(({ customFields }) => customFields[key]))).toEqual(new Set([value]));
});

test("a customer whose price tier is emptied pays the usual prices again", async () => {
  const [tier] = await ask<{ name: string }[]>("GET /price-tiers");
  // Sent in capitals to show that a tier is found regardless of case, while the reply carries the
  // tier's own spelling.
  const defaultPriceTierName = tier?.name.toUpperCase();
  const known = { name: "Wholesaler", phone: "9000000103", defaultPriceTierName };
  const { id, ...made } = await ask<CustomerResponse>("POST /customers", known);
  expect(made.defaultPriceTierName).toBe(tier?.name);
  expect(await ask(`PATCH /customers/${id}`, { defaultPriceTierName: null })).toMatchObject({
    ...{ defaultPriceTierId: null, defaultPriceTierName: null },
  });
});
