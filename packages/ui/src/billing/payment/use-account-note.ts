import { type Paise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { api } from "#ui/api/endpoints.ts";
import { creditStanding } from "#ui/data/credit-standing.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";

/**
 * What to know of the customer's account before more is put on it: what the shop holds for him, and whether he then owes
 * more than he may. `more`: what this sale adds to what he owes.
 */
export function useAccountNote(customer: OpenBillState["customer"], more: Paise): string | null {
  const isMore = more > 0n;
  const hasLimit = isMore && customer?.creditLimit != null;
  const { data: financials } = useRead(api.customers.financials, hasLimit ? customer.id : null);
  if (!customer || !isMore) return null;
  const { creditLimit, balanceDue, advance = "0" } = customer;
  const owed = financials?.wholeOutstanding ?? balanceDue;
  const after = toRupees(toPaiseSigned(owed) + more);
  const over = creditStanding({ creditLimit, balanceDue: after }, {})?.over;
  const notes = [
    !isZeroAmount(advance) && `${translate("billing.pos.advance")} ${formatRupees(advance)}`,
    over && translate("customers.financials.overLimit", { amount: formatRupees(over) }),
  ];
  return notes.filter(Boolean).join(" · ") || null;
}
