import { useQueryClient } from "@tanstack/react-query";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { nameSought } from "#ui/customers/party-search.ts";
import { counterCustomerQuery } from "#ui/data/customers.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { PHONE_DIGITS } from "#ui/kit/fields/phone.ts";
import { rowNamed } from "#ui/kit/popover/named-row.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { focusCustomer } from "../controls/cart-keys.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";
import { otherTotalText } from "./agreement.ts";
import { refusedContents } from "./use-refusal-afresh.ts";
import type { TotalAfter } from "./use-total-after.ts";

/**
 * A hand may be faster than the search for the customer whose name or number it has typed last. He is attached before the
 * bill is saved: it would else be a stranger's. Answers why the bill has to be looked at again, where he pays another sum.
 */
export function useOwnerFirst(bill: OpenBillState, before: string, totalAfter: TotalAfter) {
  const { db } = usePlatform();
  const queryClient = useQueryClient();

  return async (): Promise<string | null> => {
    const { phone, name } = bill.party;
    if (bill.customer) return null;
    const sought = nameSought(bill.buyerSearch);
    // A name that stands on the bill already is the buyer's, though he shares a number; a saved document goes on as it was.
    const isKnown = name.trim() || bill.saved || bill.sent;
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
    const total = (await totalAfter(attachOwner())) ?? before;
    isAwaited = false;
    if (!owner && sought) {
      focusCustomer();
      throw refusedContents(fillPlaceholders(translate("common.unchosen"), { text }));
    }
    if (!owner || total === before) return null;
    const change = fillPlaceholders(translate("billing.agree.customer"), { name: owner.name });
    return otherTotalText(change, { total, before });
  };
}
