import { useQueryClient } from "@tanstack/react-query";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { nameSought } from "#ui/customers/party-search.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { counterCustomerQuery } from "#ui/data/customers.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { PHONE_DIGITS } from "#ui/kit/fields/phone.ts";
import { rowNamed } from "#ui/kit/popover/named-row.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { customerOf, partyOf } from "../cart/party.ts";
import { focusCustomer } from "../controls/cart-keys.ts";
import { openBills } from "../open-bill/store.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";
import { otherTotalText } from "./agreement.ts";
import { makeRoom } from "./in-flight.ts";
import { refusedContents } from "./use-refusal-afresh.ts";
import type { TotalAfter } from "./use-total-after.ts";

/** A stranger's bill would miss his dues and points; whoever comes next is served meanwhile. */
const PATIENCE_MS = 8_000;

/**
 * A hand may be faster than the search for the customer whose name or number it has typed last. He is attached before the
 * bill is saved: it would else be a stranger's. Answers why the bill has to be looked at again, where he pays another sum, or
 * in another way than the screen has asked for and nobody has chosen.
 */
export function useOwnerFirst(bill: OpenBillState, before: string, totalAfter: TotalAfter) {
  const { db } = usePlatform();
  const queryClient = useQueryClient();
  const { defaultPaymentMode } = useBillingPolicy();

  return async (isPaymentUsual = false): Promise<string | null> => {
    // He may have been typed since the screen was drawn.
    const { buyer, buyerSearch, saved, sent } = openBills.find(bill.id) ?? bill.bill;
    const { phone, name } = partyOf(buyer);
    if (customerOf(buyer)) return null;
    const sought = nameSought(buyerSearch);
    // A name that stands on the bill already is the buyer's, though he shares a number; a saved document goes on as it was.
    const isKnown = name.trim() || saved || sent;
    const text = sought || (isKnown || phone.length !== PHONE_DIGITS ? "" : phone);
    if (!text) return null;
    let owner: CustomerResponse | undefined;
    let isAwaited = true;
    async function attachOwner() {
      const { data } = await readForWork(queryClient, counterCustomerQuery(db, text));
      const found = isAwaited ? rowNamed(data, text) : undefined;
      if (found) bill.setCustomer(found);
      owner = found;
    }
    const total = (await totalAfter(attachOwner(), PATIENCE_MS)) ?? before;
    isAwaited = false;
    if (!owner && sought) {
      // The next customer's keys go on where they are.
      makeRoom(bill.id);
      if (openBills.isInFront(bill.id)) focusCustomer();
      throw refusedContents(fillPlaceholders(translate("common.unchosen"), { text }));
    }
    if (!owner) return null;
    if (total === before) {
      const way = owner.defaultPaymentMode;
      if (!isPaymentUsual || !way || way === defaultPaymentMode) return null;
      const method = translate(`billing.pos.method.${way}`);
      return fillPlaceholders(translate("billing.agree.paysOtherwise"), { name: owner.name, method });
    }
    const change = fillPlaceholders(translate("billing.agree.customer"), { name: owner.name });
    return otherTotalText(change, { total, before });
  };
}
