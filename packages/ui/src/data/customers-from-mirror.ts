import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { SyncCustomer } from "#shared/sync/tables.ts";

/** The customer as screens know it, made from the counter's copy; what the copy does not hold stays empty. */
export function customerFromMirror(customer: SyncCustomer): CustomerWithBalanceResponse {
  return {
    id: customer.id,
    name: customer.name,
    phone: customer.phone,
    gstin: customer.gstin,
    defaultPriceTierId: customer.defaultPriceTierId,
    defaultPaymentMode: customer.defaultPaymentMode,
    state: customer.state,
    addressLine1: customer.billingAddress,
    email: null,
    companyName: null,
    defaultPriceTierName: null,
    addressLine2: null,
    area: null,
    city: null,
    pincode: null,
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
