/*
 * Serves customers and the shop's saved addresses. Creating and changing a customer share two
 * steps: one builds and checks the whole row without storing it, the other stores it and books the
 * change in opening balance. Routes that name a customer first follow mergedCustomers, so the id
 * of a merged customer leads to the one it was merged into. Removal needs a settled account and
 * passes a check on documents before the points are cleared and the row goes.
 */
import type { z } from "zod";
import {
  type CreateCustomer,
  CreateCustomerSchema,
  CustomerResponseSchema,
  ListCustomersQuerySchema,
  type UpdateCustomer,
  UpdateCustomerSchema,
} from "#shared/commerce/customers.ts";
import {
  CreateSavedAddressSchema,
  cleanSavedAddressParts,
  ListSavedAddressesQuerySchema,
  SavedAddressResponseSchema,
  UpdateSavedAddressSchema,
} from "#shared/commerce/saved-addresses.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { collection, holds, named, newRecord, pageOf, sortedBy } from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { BillRow, CustomerRow } from "../store.ts";
import { customerBalance, customerView, customerWithPhone, tagIdsOf } from "../trade/customers.ts";
import { addPoints, pointsOf } from "../trade/loyalty.ts";
import { postCustomerOpening } from "../trade/openings.ts";
import { listedHere, ownerOf } from "../trade/owners.ts";
import { refuseWithDocuments } from "../trade/party-documents.ts";
import { average } from "../trade/sales-figures.ts";

/**
 * Follows one merge step and no further, so mergedCustomers has to point straight at the customer
 * that remains.
 */
const one = (call: Call) =>
  call.shop.customers.find(call.shop.mergedCustomers.get(call.param("id")) ?? call.param("id"));

/**
 * Letter case is ignored. An unknown name is refused, so a misspelt tier can't silently leave the
 * customer without one.
 */
function tierNamed(call: Call, name: string): string {
  const tier = call.shop.priceTiers.all().find((known) => known.name.toLowerCase() === name.toLowerCase());
  if (!tier) throw invalid(`There is no price tier “${name}”`);
  return tier.id;
}

/**
 * Builds the full row for a new customer (known is null) or a changed one. It may throw, and it
 * stores no customer, so a refusal leaves the stored row as it was.
 */
function written(call: Call, input: CreateCustomer | UpdateCustomer, known: CustomerRow | null): CustomerRow {
  const { tags, defaultPriceTierName: tierName, idempotencyKey: _, ...plain } = input;
  const base = known ?? ownerOf(call, "customers", call.branchId);
  // The search may find the very customer being changed, so a match counts as a clash only when
  // its id differs. Input without a phone skips the search.
  const twin = plain.phone && customerWithPhone(call.shop, plain.phone, base);
  if (twin && twin.id !== known?.id) throw conflict("That phone number already belongs to another customer");
  // An emptied name takes the tier away.
  const isNamed = tierName !== undefined && !plain.defaultPriceTierId;
  // An explicit tier id wins over a name. Otherwise a missing name leaves the tier alone and a
  // given one is looked up.
  const tier = isNamed ? { defaultPriceTierId: tierName ? tierNamed(call, tierName) : null } : {};
  const given = named({ ...plain, ...tier });
  // A null given here would override the default below and reach the paise arithmetic in put, so
  // it is turned into zero.
  if (given.openingBalance === null) given.openingBalance = "0.00";
  // Later spreads win: the default balance, then the known row or the owner's fields, then what
  // was given.
  const record = newRecord(
    CustomerResponseSchema,
    { openingBalance: "0.00", ...base, ...given, updatedAt: call.time },
    call.time,
  );
  // Tags left out of the input keep the known ones; an empty list still counts as given.
  return { ...record, tagIds: tags ? tagIdsOf(call, tags) : (known?.tagIds ?? []) };
}

/** Stores the customer, and books what their opening balance changed by. */
function put(call: Call, customer: CustomerRow, known: CustomerRow | null): CustomerRow {
  // Booking the difference keeps repeated edits from counting the balance twice: from 500.00 to
  // 700.00 books 20000 paise, and an unchanged balance books 0. A new customer starts from zero.
  const opened = toPaise(customer.openingBalance) - toPaise(known?.openingBalance ?? "0");
  postCustomerOpening(call, call.shop.customers.put(customer), opened);
  return customer;
}

function matching(call: Call, query: z.output<typeof ListCustomersQuerySchema>): CustomerRow[] {
  const { search, status, cities, tags, dueBand, priceTierIds } = query;
  // Tag names become ids, and unknown names drop out. If none is known the list is empty but still
  // set, so no customer matches, rather than the filter being ignored.
  const tagIds = tags && call.shop.tags.all().flatMap((tag) => (tags.includes(tag.name) ? tag.id : []));
  // A filter left out lets every customer pass, and those given must all hold. For dueBand, a
  // balance of exactly zero or in credit falls on the side without dues.
  return listedHere(call, call.shop.customers.all()).filter(
    (customer) =>
      (!search || holds([customer.name, customer.phone, customer.companyName, customer.email], search)) &&
      (!status || customer.status === status) &&
      (!cities || cities.includes(customer.city ?? "")) &&
      (!tagIds || tagIds.some((id) => customer.tagIds.includes(id))) &&
      (!dueBand || customerBalance(call.shop, customer.id) > 0n === (dueBand === "has-due")) &&
      (!priceTierIds || priceTierIds.includes(customer.defaultPriceTierId ?? "")),
  );
}

/**
 * Searches the bills of the whole shop, not just the viewed branches, and leaves out those that
 * are not finalized.
 */
const issuedTo = (call: Call, test: (bill: BillRow) => boolean) =>
  call.shop.bills.all().filter((bill) => bill.status === "finalized" && test(bill));

const sum = (bills: BillRow[]) => bills.reduce((total, bill) => total + toPaise(bill.total), 0n);

export const customerRoutes = [
  route("GET /customers", "customers.view", (call) => {
    const query = call.filters(ListCustomersQuerySchema);
    const isByName = query.sort === "name";
    const key = isByName ? (row: CustomerRow) => row.name.toLowerCase() : (row: CustomerRow) => row.createdAt;
    // Names run from A to Z and creation dates from the newest, unless the query sets an order.
    // Names are lowered so that case does not split the list.
    const rows = sortedBy(matching(call, query), key, query.order ?? (isByName ? "asc" : "desc"));
    return pageOf(call, rows, (customer) => customerView(call.shop, customer));
  }),
  route("GET /customers/facets", "customers.view", (call) => {
    const { shop } = call;
    const customers = listedHere(call, shop.customers.all());
    // Gathers the tags in use among the customers listed here, so the filter does not offer a tag
    // that would find nobody.
    const used = new Set(customers.flatMap((customer) => customer.tagIds));
    return {
      cities: [...new Set(customers.flatMap((customer) => customer.city ?? []))].sort(),
      tags: shop.tags.all().flatMap(({ id, name }) => (used.has(id) ? { id, name } : [])),
    };
  }),
  route("GET /customers/{id}", "customers.view", (call) => customerView(call.shop, one(call))),
  route("GET /customers/{id}/stats", "customers.view", (call) => {
    const { id } = one(call);
    // The first bill's date below is read from the first match, so it depends on the table keeping
    // bills oldest first. A customer with no bills gets null there.
    const bills = issuedTo(call, (bill) => bill.customerId === id);
    const spend = sum(bills);
    return {
      lifetimeSpend: toRupees(spend),
      totalOrders: bills.length,
      avgOrder: average(spend, bills.length),
      firstBillAt: bills[0]?.createdAt ?? null,
    };
  }),
  route("POST /customers", "customers.create", (call) => {
    const input = call.read(CreateCustomerSchema);
    // A repeated key finds the customer made the first time and returns it as it is now; the new
    // input is not applied.
    const known = call.shop.customers.get(call.shop.done.get(input.idempotencyKey ?? ""));
    const customer = known ?? put(call, written(call, input, null), null);
    if (input.idempotencyKey) call.shop.done.set(input.idempotencyKey, customer.id);
    return customerView(call.shop, customer);
  }),
  route("PATCH /customers/{id}", "customers.edit", (call) => {
    const known = one(call);
    // The known row goes into both steps: first as the base for fields left out, then as the old
    // opening balance to subtract.
    return customerView(call.shop, put(call, written(call, call.read(UpdateCustomerSchema), known), known));
  }),
  route("DELETE /customers/{id}", "customers.edit", (call) => {
    const customer = one(call);
    const { id } = customer;
    // Any balance blocks removal, whether the customer owes the shop or the shop owes the
    // customer.
    if (customerBalance(call.shop, id) !== 0n) throw conflict("This customer's account is not settled");
    const { bills, estimates, returns, receipts } = call.shop;
    refuseWithDocuments(call.shop, customer, "customerId", [bills, estimates, returns, receipts]);
    // Points left over are cancelled by an opposite entry before the row goes: 120 points get an
    // adjustment of -120. With no points, no entry is written.
    const points = pointsOf(call.shop, id);
    if (points !== 0) addPoints(call.shop, { customerId: id }, "adjust", -points, call.time);
    call.shop.customers.remove(id);
    return { ok: true };
  }),

  ...collection({
    path: "/saved-addresses",
    table: (shop) => shop.savedAddresses,
    record: SavedAddressResponseSchema,
    create: CreateSavedAddressSchema,
    update: UpdateSavedAddressSchema,
    access: { view: "shop", create: "settings.global", edit: "settings.global" },
    query: ListSavedAddressesQuerySchema,
    searched: (address) => [address.name, ...address.parts.map((part) => part.value)],
    // The phone is copied out of the parts on each write, so it can't drift from them; without a
    // phone part it is null.
    workOut(_call, input, known) {
      // A change that leaves the parts out falls back on the known ones, which go through the same
      // parsing and cleaning.
      const parts = cleanSavedAddressParts(
        CreateSavedAddressSchema.shape.parts.parse(input.parts ?? known?.parts),
      );
      return { parts, phone: parts.find((part) => part.key === "phone")?.value ?? null };
    },
  }),
];
