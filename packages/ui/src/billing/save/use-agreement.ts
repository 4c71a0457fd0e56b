import { useQueryClient } from "@tanstack/react-query";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { CUSTOMER_QUERY_KEYS } from "#ui/data/customers.ts";
import type { OfflineRead } from "#ui/data/offline-read.ts";
import { readAgain } from "#ui/data/read-again.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { customerOf } from "../cart/party.ts";
import type { OpenBill } from "../open-bill/open-bill.ts";
import { openBills } from "../open-bill/store.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";
import {
  type Agreed,
  agreedOnScreen,
  asReckoned,
  changeIn,
  isAsOnScreen,
  type OnScreen,
  otherTotalText,
  paidOver,
  type Reckoning,
} from "./agreement.ts";
import type { TotalAfter } from "./use-total-after.ts";

/** Asked where reading everything anew has not helped: the till must not stand still over a paisa. */
async function isIssuedOver(total: string, change: string): Promise<boolean> {
  const choice = await ask({
    title: fillPlaceholders(translate("billing.agree.comesTo"), { total: formatRupees(total) }),
    text: change,
    // A scanner ends with Enter, and would issue it unread.
    choices: [
      { id: "issue", label: translate("billing.agree.issue") },
      { id: "back", label: translate("billing.agree.back") },
    ],
  });
  return choice === "issue";
}

export interface BillToAgree {
  /** As it stands in its store. */
  bill: OpenBill;
  totalAfter: TotalAfter;
  setCustomer: OpenBillState["setCustomer"];
}

/**
 * No invoice gets a number over another sum than the one that was asked for. The first time the cashier reads what has
 * changed, and finds it on the screen; a second time he may issue the bill all the same.
 */
export function useAgreement() {
  const queryClient = useQueryClient();

  async function readAnew({ bill, setCustomer }: BillToAgree, isOtherState: boolean) {
    await readAgain(queryClient, "settings");
    const customer = customerOf(bill.buyer);
    if (!customer || !isOtherState) return;
    const key = CUSTOMER_QUERY_KEYS.view(customer.id);
    const moved = queryClient.getQueryData<OfflineRead<CustomerWithBalanceResponse>>(key);
    if (moved) setCustomer(moved.data);
  }

  return async (
    order: BillToAgree,
    screen: OnScreen & Pick<Agreed, "payments">,
    shop: Reckoning,
  ): Promise<Agreed | { reason: string }> => {
    if (isAsOnScreen(shop, screen)) return agreedOnScreen(screen);
    const { bill, totalAfter } = order;
    const change = changeIn(shop, screen);
    const { total } = shop;
    const before = screen.totals.total;
    if (bill.isTold && (await isIssuedOver(total, otherTotalText(change, { total, before })))) {
      return { total, payments: paidOver(screen.payments, { before, total }) };
    }
    openBills.patch(bill.id, ({ lines }) => ({ isTold: true, lines: asReckoned(lines, shop) }));
    const shown = (await totalAfter(readAnew(order, shop.supplyKind !== screen.totals.supplyKind))) ?? total;
    const reason =
      shown === before
        ? fillPlaceholders(translate("billing.agree.saveAgain"), { change })
        : otherTotalText(change, { total: shown, before });
    return { reason };
  };
}
