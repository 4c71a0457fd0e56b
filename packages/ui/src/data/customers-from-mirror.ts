import { BUYER_FIELDS } from "#shared/commerce/buyer-copies.ts";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { recordOf } from "#shared/rules/record-of.ts";
import type { SyncCustomer } from "#shared/sync/tables.ts";

/** The customer as screens know it, made from the counter's copy; what the copy does not hold stays empty. */
export function customerFromMirror(customer: SyncCustomer): CustomerWithBalanceResponse {
  return {
    ...recordOf(BUYER_FIELDS, () => null),
    id: customer.id,
    name: customer.name,
    phone: customer.phone,
    gstin: customer.gstin,
    defaultPriceTierId: customer.defaultPriceTierId,
    defaultPaymentMode: customer.defaultPaymentMode,
    state: customer.state,
    addressLine1: customer.billingAddress,
    companyName: null,
    defaultPriceTierName: null,
    creditLimit: null,
    notes: null,
    tags: [],
    openingBalance: "0.00",
    status: "active",
    createdAt: customer.updatedAt,
    updatedAt: customer.updatedAt,
    balanceDue: customer.duesBalance,
  };
}
