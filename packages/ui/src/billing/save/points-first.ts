import { loyaltyQuoteQuery } from "#ui/data/loyalty.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { translate } from "#ui/i18n/translate.ts";
import { saleNow, type Till } from "../reckoning/till.ts";
import { totalAfter } from "../reckoning/total-after.ts";
import { otherTotalText } from "./agreement.ts";

/**
 * The goods may have changed just now, and the shop has not said yet how many points the bill bears. Answers why it has to be
 * looked at again, where it comes to another sum.
 */
export async function pointsFirst(till: Till, id: string): Promise<string | null> {
  const now = saleNow(till, id);
  if (!now?.quoted) return null;
  const before = now.totals.total;
  const reading = readForWork(till.queryClient, loyaltyQuoteQuery(now.quoted));
  const total = (await totalAfter(till, id, reading)) ?? before;
  return total === before ? null : otherTotalText(translate("billing.agree.points"), { total, before });
}
