/*
 * Turns the buyer on a bill into form text and back again. Saved bills and customer records carry
 * null for what is unknown, and the readers here turn each null into an empty string so that
 * inputs always have text. On the way out the payload builders trim the text and turn blanks back
 * into null. Between the two, a saved address can be copied over the billing fields, and a check
 * tells whether the form holds more than a name and a phone. Nothing here changes its argument;
 * new objects are returned.
 */
import type { BillResponse } from "#shared/commerce/bills.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { applySavedAddressParts, type SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";

/** Whom a bill is for, as its header names him; a walk-in has no id. */
export interface BillParty {
  customerId: string | null;
  name: string;
  phone: string;
}

/**
 * Builds a new object on each call, unlike the blank constants below, which are shared.
 */
export const emptyBillParty = (): BillParty => ({ customerId: null, name: "", phone: "" });

export const billPartyOfCustomer = ({
  id,
  name,
  phone,
}: Pick<CustomerResponse, "id" | "name" | "phone">): BillParty => ({
  customerId: id,
  name,
  phone: phone ?? "",
});

interface Address {
  addressLine1: string;
  addressLine2: string;
  area: string;
  city: string;
  state: string;
  pincode: string;
}

/** Whom a bill is for, as its details are typed. */
export interface BillPartyForm extends Address {
  name: string;
  phone: string;
  email: string;
  gstin: string;
  /**
   * While this is true, `shipping` may still hold typed text, but neither the payload nor
   * `hasPartyDetails` looks at it.
   */
  shipSameAsBilling: boolean;
  shipping: Address;
}

/** Which part of a saved address fills which field. */
export const PARTY_ADDRESS_PARTS = {
  addressLine1: "line1",
  addressLine2: "line2",
  area: "area",
  city: "city",
  state: "state",
  pincode: "pincode",
} as const satisfies Record<keyof Address, string>;

export const blankShippingAddress: Address = {
  addressLine1: "",
  addressLine2: "",
  area: "",
  city: "",
  state: "",
  pincode: "",
};

/**
 * `shipping` is the very object of `blankShippingAddress`, and forms spread from this constant
 * share it too. Replace it with a copy when a field changes; writing into it would alter every
 * blank form.
 */
export const blankBillParty: BillPartyForm = {
  name: "",
  phone: "",
  email: "",
  gstin: "",
  ...blankShippingAddress,
  shipSameAsBilling: true,
  shipping: blankShippingAddress,
};

type SavedParty = Pick<
  BillResponse,
  | "customerName"
  | "customerPhone"
  | "customerEmail"
  | "customerGstin"
  | "billingAddressLine1"
  | "billingAddressLine2"
  | "billingArea"
  | "billingCity"
  | "billingState"
  | "billingPincode"
  | "shippingSameAsBilling"
  | "shippingAddressLine1"
  | "shippingAddressLine2"
  | "shippingArea"
  | "shippingCity"
  | "shippingState"
  | "shippingPincode"
>;

/** The party of a saved bill or estimate. */
export function billPartyForm(saved: SavedParty): BillPartyForm {
  // Only null or undefined falls back, so a saved `false` for the shipping flag survives, while a
  // document without the flag counts as shipped to its billing address.
  return {
    name: saved.customerName ?? "",
    phone: saved.customerPhone ?? "",
    email: saved.customerEmail ?? "",
    gstin: saved.customerGstin ?? "",
    addressLine1: saved.billingAddressLine1 ?? "",
    addressLine2: saved.billingAddressLine2 ?? "",
    area: saved.billingArea ?? "",
    city: saved.billingCity ?? "",
    state: saved.billingState ?? "",
    pincode: saved.billingPincode ?? "",
    shipSameAsBilling: saved.shippingSameAsBilling ?? true,
    shipping: {
      addressLine1: saved.shippingAddressLine1 ?? "",
      addressLine2: saved.shippingAddressLine2 ?? "",
      area: saved.shippingArea ?? "",
      city: saved.shippingCity ?? "",
      state: saved.shippingState ?? "",
      pincode: saved.shippingPincode ?? "",
    },
  };
}

export function billPartyFromCustomer(
  customer: Pick<CustomerResponse, "name" | "phone" | "email" | "gstin" | keyof Address>,
): BillPartyForm {
  // The blank form is spread first so that the customer's fields win over it. What stays from it
  // is the shipping side: same as billing, with an empty address.
  return {
    ...blankBillParty,
    name: customer.name,
    phone: customer.phone ?? "",
    email: customer.email ?? "",
    gstin: customer.gstin ?? "",
    addressLine1: customer.addressLine1 ?? "",
    addressLine2: customer.addressLine2 ?? "",
    area: customer.area ?? "",
    city: customer.city ?? "",
    state: customer.state ?? "",
    pincode: customer.pincode ?? "",
  };
}

/**
 * Text of nothing but spaces also becomes null: " Pune " gives "Pune", and "  " gives null.
 */
export const trimOrNull = (typed: string): string | null => typed.trim() || null;

/**
 * Leaves out name and phone, which `billCustomerPayload` adds, so it also serves callers that want
 * the details alone.
 */
export function billPartyPayload(form: BillPartyForm) {
  // With the flag on, a shipping address typed earlier is not sent: all six shipping fields go out
  // as null beside the flag. The form itself keeps the text.
  const shipping = form.shipSameAsBilling ? blankShippingAddress : form.shipping;
  return {
    customerEmail: trimOrNull(form.email),
    customerGstin: trimOrNull(form.gstin),
    billingAddressLine1: trimOrNull(form.addressLine1),
    billingAddressLine2: trimOrNull(form.addressLine2),
    billingArea: trimOrNull(form.area),
    billingCity: trimOrNull(form.city),
    billingState: trimOrNull(form.state),
    billingPincode: trimOrNull(form.pincode),
    shippingSameAsBilling: form.shipSameAsBilling,
    shippingAddressLine1: trimOrNull(shipping.addressLine1),
    shippingAddressLine2: trimOrNull(shipping.addressLine2),
    shippingArea: trimOrNull(shipping.area),
    shippingCity: trimOrNull(shipping.city),
    shippingState: trimOrNull(shipping.state),
    shippingPincode: trimOrNull(shipping.pincode),
  };
}

/**
 * The id comes separately because the form has none. It may be null while a name is typed, as for
 * a walk-in.
 */
export const billCustomerPayload = (form: BillPartyForm, customerId: string | null) => ({
  customerId,
  customerName: trimOrNull(form.name),
  customerPhone: trimOrNull(form.phone),
  ...billPartyPayload(form),
});

/**
 * Trims as `trimOrNull` does, so a part counts as filled exactly when the payload would send it.
 */
const isFilled = (address: Address) =>
  [
    address.addressLine1,
    address.addressLine2,
    address.area,
    address.city,
    address.state,
    address.pincode,
  ].some((part) => part.trim() !== "");

/** Whether there is more than a name and a number. */
export function hasPartyDetails(form: BillPartyForm): boolean {
  const hasContact = form.email.trim() !== "" || form.gstin.trim() !== "";
  // The form is itself an `Address`, so the first `isFilled` reads its billing fields only.
  // Shipping needs its own call, made only when it differs from billing.
  return hasContact || isFilled(form) || (!form.shipSameAsBilling && isFilled(form.shipping));
}

/** The form with a saved address copied in; what the address does not have stays. */
export function applySavedAddressToParty(
  address: Pick<SavedAddressResponse, "parts">,
  form: BillPartyForm,
): BillPartyForm {
  // Only the two lines are named differently on the two sides; the other parts share their names
  // and can be spread back as they are.
  const { line1, line2, ...rest } = applySavedAddressParts(address, Object.values(PARTY_ADDRESS_PARTS), {
    line1: form.addressLine1,
    line2: form.addressLine2,
    area: form.area,
    city: form.city,
    state: form.state,
    pincode: form.pincode,
  });
  return { ...form, addressLine1: line1, addressLine2: line2, ...rest };
}
