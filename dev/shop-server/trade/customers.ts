import { CustomerResponseSchema, type CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { leastUsedTagColor } from "#shared/commerce/tags.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";
import { newRecord } from "../engine.ts";
import type { CustomerRow, Shop } from "../store.ts";
import { heldFor } from "./held-money.ts";
import { type Owned, ownerOf, shareList } from "./owners.ts";

/** Among those on the lists of the same owner. */
export const customerWithPhone = (shop: Shop, phone: string, owner: Owned) =>
  shop.customers.all().find((customer) => customer.phone === phone && shareList(customer, owner));

export function addCustomer(call: Call, known: Partial<CustomerRow>): CustomerRow {
  const blank = newRecord(CustomerResponseSchema, { openingBalance: "0.00", ...known }, call.time);
  return call.shop.customers.put({ ...blank, tagIds: [], ...known });
}

/** What the customer owes; below zero when the shop holds an advance. */
export const customerBalance = (shop: Shop, id: string, branches?: readonly string[]): Paise =>
  shop.books.balance({ customer: id, ...(branches && { branches }) });

/** Puts the buyer of a bill on file when a phone number was typed. */
export function registerWalkIn(
  call: Call,
  buyer: { customerName: string | null; customerPhone: string | null; branchId: string },
): string | null {
  const phone = buyer.customerPhone;
  if (!phone) return null;
  const owner = ownerOf(call, "customers", buyer.branchId);
  const known = customerWithPhone(call.shop, phone, owner);
  return (known ?? addCustomer(call, { name: buyer.customerName ?? phone, phone, ...owner })).id;
}

export function customerView(shop: Shop, row: CustomerRow): CustomerWithBalanceResponse {
  const { tagIds, ...customer } = row;
  return {
    ...customer,
    defaultPriceTierName: shop.priceTiers.get(customer.defaultPriceTierId)?.name ?? null,
    tags: tagsOf(shop, tagIds),
    balanceDue: toRupees(customerBalance(shop, row.id)),
    advance: toRupees(heldFor(shop, row.id)),
  };
}

/** Those of a customer or an item, as lists show them. */
export const tagsOf = (shop: Shop, ids: readonly string[]) =>
  ids.flatMap((id) => {
    const tag = shop.tags.get(id);
    return tag ? [{ id, name: tag.name, color: tag.color }] : [];
  });

/** Tags come by name; a new name becomes a tag of the shop. */
export function tagIdsOf(call: Call, names: readonly string[]): string[] {
  return names.map((name) => {
    const tags = call.shop.tags.all();
    const known = tags.find((tag) => tag.name.toLowerCase() === name.toLowerCase());
    if (known) return known.id;
    const color = leastUsedTagColor(tags.map((tag) => tag.color));
    return call.shop.tags.put({ id: crypto.randomUUID(), name, color, itemCount: 0 }).id;
  });
}
