import type { BuyerField } from "#shared/commerce/buyer-copies.ts";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { ADDRESS_FIELDS } from "#shared/commerce/fields.ts";
import type { SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import type { PartyDraft } from "./party-draft.ts";

/** Who a buyer is; a walk-in has no id. */
export interface BillParty {
  customerId: string | null;
  name: string;
  phone: string;
}

export type Address = Record<(typeof ADDRESS_FIELDS)[number], string>;

/** Whom a bill is for, as its details are typed. */
export interface BillPartyForm extends Record<"name" | "phone" | BuyerField, string> {
  shipSameAsBilling: boolean;
  shipping: Address;
  /** The saved addresses that were copied in last. */
  picked?: { billing?: PickedAddress; shipping?: PickedAddress };
}

type PickedAddress = Pick<SavedAddressResponse, "parts">;

/** The buyer of a bill, as its screens read and change him. */
export interface BuyerEntry {
  /** On file: his own record says who he is. */
  customer: CustomerWithBalanceResponse | null;
  party: BillPartyForm;
  /** What was typed of a customer before he was picked, and stands neither in his record nor on the bill. */
  leftOut: PartyDraft | null;
  /** What was typed to find him, and has chosen nobody yet. */
  buyerSearch: string;
  setCustomer: (customer: CustomerWithBalanceResponse | null) => void;
  setParty: (change: Partial<BillPartyForm>) => void;
  setBuyerSearch: (text: string) => void;
}
