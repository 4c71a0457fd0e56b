import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { normalizeMobileInput, PHONE_DIGITS } from "#ui/kit/fields/phone.ts";
import { latinDigits } from "#ui/kit/fields/typed.ts";

/** The box that finds a customer: a number, or a name to look for. */
interface PartySearch {
  text: string;
  /** Empty while a name is looked for. */
  phone: string;
}

const PHONE_LIKE = /^[\d\s+()-]*$/;

export function partySearch(typed: string): PartySearch {
  if (!PHONE_LIKE.test(latinDigits(typed))) return { text: typed, phone: "" };
  return { text: typed, phone: normalizeMobileInput(typed) };
}

/** The one customer whose whole number was typed; a number that two share tells neither. */
export function ownerOfPhone<Customer extends Pick<CustomerWithBalanceResponse, "phone">>(
  phone: string,
  customers: readonly Customer[],
): Customer | undefined {
  const owners =
    phone.length === PHONE_DIGITS ? customers.filter((customer) => customer.phone === phone) : [];
  return owners.length === 1 ? owners[0] : undefined;
}
