/*
 * Translates between customers and the text cells of a grid row, in both directions. A record
 * becomes cells for showing and comparing; a row becomes either a whole new customer or just the
 * changes to one.
 */
import { BUYER_FIELDS } from "#shared/commerce/buyer-copies.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { api } from "#ui/api/endpoints.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { type BulkGridRow, type CellValues, cellOrNull, cellText, splitTagNames } from "../rows.ts";

type NewCustomer = Parameters<typeof api.customers.create>[0];
type CustomerChanges = Parameters<typeof api.customers.update>[1];

/**
 * Shared by all three functions below: a key added here is created, shown and updated alike.
 */
const TEXT_KEYS = [...BUYER_FIELDS, "companyName", "defaultPriceTierName", "notes"] as const;

export function customerCreatePayload(row: BulkGridRow): NewCustomer {
  const customer: NewCustomer = {
    name: cellText(row, "name"),
    phone: cellText(row, "phone"),
    tags: splitTagNames(cellText(row, "tags")),
    creditLimit: cellOrNull(row, "creditLimit"),
    openingBalance: cellOrNull(row, "openingBalance"),
  };
  for (const key of TEXT_KEYS) customer[key] = cellOrNull(row, key);
  return customer;
}

/**
 * A missing value becomes "", as cells are compared as text. The named keys come after the spread,
 * so they win over it.
 */
export const customerRowValues = (customer: CustomerResponse): CellValues => ({
  ...Object.fromEntries(TEXT_KEYS.map((key) => [key, customer[key] ?? ""])),
  name: customer.name,
  phone: customer.phone ?? "",
  tags: customer.tags.map(({ name }) => name).join(", "),
  creditLimit: tidyAmountText(customer.creditLimit),
  openingBalance: tidyAmountText(customer.openingBalance),
});

/**
 * With `changed` as ["creditLimit", "tags"] the result has those two keys and no others. An
 * opening balance is not taken over even if it is named.
 */
export function customerUpdatePayload(row: BulkGridRow, changed: readonly string[]): CustomerChanges {
  const changes: CustomerChanges = {};
  for (const key of [...TEXT_KEYS, "creditLimit"] as const)
    if (changed.includes(key)) changes[key] = cellOrNull(row, key);
  if (changed.includes("name")) changes.name = cellText(row, "name");
  if (changed.includes("phone")) changes.phone = cellText(row, "phone");
  if (changed.includes("tags")) changes.tags = splitTagNames(cellText(row, "tags"));
  return changes;
}
