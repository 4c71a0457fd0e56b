import type { BillResponse } from "#shared/commerce/bills.ts";
import {
  BUYER_COPIES,
  BUYER_FIELDS,
  type BuyerCopy,
  byCopy,
  byField,
  SHIPPING_COPIES,
  type ShippingCopy,
} from "#shared/commerce/buyer-copies.ts";
import type { CustomerResponse, CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { ADDRESS_FIELDS } from "#shared/commerce/fields.ts";
import { applySavedAddressParts, type SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import { fullStateName, stateOf } from "#shared/documents/gst-states.ts";
import { recordOf } from "#shared/rules/record-of.ts";
import type { Address, BillParty, BillPartyForm } from "#ui/data/buyer.ts";
import { customerFromMirror } from "#ui/data/customers-from-mirror.ts";
import { type PartyDraft, pickDraftFields } from "#ui/data/party-draft.ts";

/** Which part of a saved address fills which field. */
export const PARTY_ADDRESS_PARTS = {
  addressLine1: "line1",
  addressLine2: "line2",
  area: "area",
  city: "city",
  state: "state",
  pincode: "pincode",
} as const satisfies Record<keyof Address, string>;

export const blankShippingAddress: Address = recordOf(ADDRESS_FIELDS, () => "");

export const blankBillParty: BillPartyForm = {
  name: "",
  phone: "",
  ...byField(BUYER_COPIES, () => ""),
  shipSameAsBilling: true,
  shipping: blankShippingAddress,
};

/**
 * Whom a bill is for: a customer of the shop, of whom his own record says everything, or somebody who is known by what was
 * typed on this bill. `isAsIssued`: an invoice that is being corrected names him so, and goes on doing so until somebody
 * types here, or picks a customer.
 */
export type Buyer =
  | {
      kind: "on file";
      record: CustomerResponse;
      /** Where the goods go, if not to him. */
      shipping: Address | null;
      /** What was typed of him before he was picked, and his record does not say. */
      leftOut?: PartyDraft;
      isAsIssued?: true;
    }
  | { kind: "typed"; party: BillPartyForm; isAsIssued?: true };

export const typedBuyer = (party: Partial<BillPartyForm> = {}): Extract<Buyer, { kind: "typed" }> => ({
  kind: "typed",
  party: { ...blankBillParty, ...party },
});

export const customerOf = (buyer: Buyer): CustomerResponse | null =>
  buyer.kind === "on file" ? buyer.record : null;

/** All that a bill says of its buyer. */
export function partyOf(buyer: Buyer): BillPartyForm & BillParty {
  // A GSTIN names the state. Erased, it gives back the one that was typed.
  if (buyer.kind === "typed") {
    const state = stateOf({ gstin: buyer.party.gstin })?.name ?? buyer.party.state;
    return { ...buyer.party, state, customerId: null };
  }
  const { record, shipping } = buyer;
  return {
    ...billPartyFromCustomer(record),
    customerId: record.id,
    shipSameAsBilling: shipping === null,
    shipping: shipping ?? blankShippingAddress,
  };
}

/** The customer whom somebody has picked. A GSTIN that was typed for him, and that he has none of, would be missed. */
export function pickedBuyer(
  before: Buyer,
  { balanceDue: _, ...record }: CustomerWithBalanceResponse,
): Extract<Buyer, { kind: "on file" }> {
  const isSame = before.kind === "on file" && before.record.id === record.id;
  const typed = before.kind === "typed" ? pickDraftFields(partyOf(before), BUYER_FIELDS) : before.leftOut;
  const isMissed = (before.kind === "typed" || isSame) && typed?.gstin && !record.gstin;
  const shipping = isSame ? before.shipping : null;
  return { kind: "on file", record, shipping, ...(isMissed && { leftOut: typed }) };
}

export const leftOutOf = (buyer: Buyer): PartyDraft | null =>
  (buyer.kind === "on file" && !buyer.record.gstin && buyer.leftOut) || null;

/** On a bill only the address of the goods can be changed for a customer on file. */
export function withParty(buyer: Buyer, change: Partial<BillPartyForm>): Buyer {
  if (buyer.kind === "typed") return typedBuyer({ ...buyer.party, ...change });
  const { shipSameAsBilling, shipping } = { ...partyOf(buyer), ...change };
  return { ...buyer, shipping: shipSameAsBilling ? null : shipping };
}

/** A customer whose record cannot be read any more stays on his bill, as it names him. */
export const customerAsNamed = (id: string, party: BillPartyForm): CustomerResponse => {
  const { name, phone, gstin, state, addressLine1: billingAddress } = party;
  const copy = { id, name, phone, gstin, state, billingAddress, updatedAt: "" };
  const { balanceDue: _, ...customer } = customerFromMirror({
    ...copy,
    duesBalance: "0.00",
    defaultPriceTierId: null,
    defaultPaymentMode: null,
  });
  return { ...customer, ...recordOf(BUYER_FIELDS, (field) => party[field]) };
};

type SavedParty = Pick<
  BillResponse,
  "customerName" | "customerPhone" | "shippingSameAsBilling" | BuyerCopy | ShippingCopy
>;

/** The party of a saved bill or estimate. */
export function billPartyForm(saved: SavedParty): BillPartyForm {
  return {
    name: saved.customerName ?? "",
    phone: saved.customerPhone ?? "",
    ...byField(BUYER_COPIES, (copy) => saved[copy] ?? ""),
    shipSameAsBilling: saved.shippingSameAsBilling ?? true,
    shipping: byField(SHIPPING_COPIES, (copy) => saved[copy] ?? ""),
  };
}

const billPartyFromCustomer = (customer: CustomerResponse): BillPartyForm => ({
  ...blankBillParty,
  ...recordOf(["name", "phone", ...BUYER_FIELDS], (field) => customer[field] ?? ""),
});

export const trimOrNull = (typed: string): string | null => typed.trim() || null;

function shippingPayload({ shipSameAsBilling, shipping: typed }: BillPartyForm) {
  const shipping = shipSameAsBilling ? blankShippingAddress : typed;
  return {
    shippingSameAsBilling: shipSameAsBilling,
    ...byCopy(SHIPPING_COPIES, (_, field) => trimOrNull(shipping[field])),
  };
}

export function billPartyPayload(form: BillPartyForm) {
  return {
    ...byCopy(BUYER_COPIES, (_, field) => trimOrNull(form[field])),
    billingState: fullStateName(form) || null,
    ...shippingPayload(form),
  };
}

/** Of a customer on file the server takes the rest from his record, unless nothing is said of him. */
export function buyerPayload(buyer: Buyer) {
  const party = partyOf(buyer);
  if (buyer.kind === "on file")
    return { ...(!buyer.isAsIssued && { customerId: buyer.record.id }), ...shippingPayload(party) };
  if (buyer.isAsIssued) return {};
  return {
    customerId: null,
    customerName: trimOrNull(party.name),
    customerPhone: trimOrNull(party.phone),
    ...billPartyPayload(party),
  };
}

const isFilled = <Field extends string>(texts: Record<Field, string>, fields: readonly Field[]) =>
  fields.some((field) => texts[field].trim() !== "");

/** Whether there is more than a name and a number. */
export function hasPartyDetails(form: BillPartyForm): boolean {
  return isFilled(form, BUYER_FIELDS) || (!form.shipSameAsBilling && isFilled(form.shipping, ADDRESS_FIELDS));
}

/** As his invoice names him, whatever his record says by now: that is for the next one. */
export function buyerAsIssued(buyer: Buyer, invoice: SavedParty): Buyer {
  if (buyer.kind === "typed") return { ...buyer, isAsIssued: true };
  const { shipSameAsBilling: _, shipping: __, ...named } = billPartyForm(invoice);
  return { ...buyer, record: { ...buyer.record, ...named }, isAsIssued: true };
}

type Picked = Pick<SavedAddressResponse, "parts">;

/** What a saved address changes in the fields of a party; `before` is the one that was picked last. */
export function changesBySavedAddress<Fields extends Address>(
  address: Picked,
  form: Fields,
  before?: Picked,
): Partial<Fields> {
  const parts = Object.entries({ ...PARTY_ADDRESS_PARTS, gstin: "gstin" }).filter(([field]) => field in form);
  const texts = new Map<string, unknown>(Object.entries(form));
  const current = Object.fromEntries(parts.map(([field, part]) => [part, String(texts.get(field))]));
  const applied = applySavedAddressParts(address, Object.keys(current), current, before);
  const changed = parts.filter(([, part]) => applied[part] !== current[part]);
  return Object.fromEntries(changed.map(([field, part]) => [field, applied[part]])) as Partial<Fields>;
}

/** The customer as the server knows him now; until it answers, as the bill keeps him. */
export function buyerNow(
  buyer: Buyer,
  read: { data: CustomerWithBalanceResponse; stale: boolean } | undefined,
): { buyer: Buyer; customer: CustomerWithBalanceResponse | null } {
  if (buyer.kind === "typed") return { buyer, customer: null };
  const { record, isAsIssued } = buyer;
  // An issued bill keeps what it says, and the counter's own copy knows less of him than the bill.
  const keeps = !read || isAsIssued || read.stale;
  const { balanceDue = "0.00", advance } = read?.data ?? {};
  const customer = keeps ? { ...record, balanceDue, advance } : read.data;
  return { buyer: { ...buyer, record: customer }, customer };
}
