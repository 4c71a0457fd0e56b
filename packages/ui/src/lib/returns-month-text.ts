/*
 * Sums up the returns of the current month in one line of text, leaving the caller to say which
 * amount of a return counts and which word follows it.
 */
import { RETURN_VOIDED_STATUS } from "#shared/documents/settlement.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupeesRounded, sumAmountsExact } from "./money-format.ts";

interface ReturnOfGoods {
  returnDate: string;
  status: string;
}

/** "3 this month · ₹1,240 refunded"; what was voided doesn't count. */
export function returnsMonthText<Goods extends ReturnOfGoods>(
  returns: readonly Goods[],
  today: string,
  amountOf: (goods: Goods) => string,
  amountWord: string,
): string {
  // Dates are compared as text, "2026-09" against the start of each, so both must be written year
  // first with two-digit months.
  const ofMonth = returns.filter(
    ({ returnDate, status }) => returnDate.startsWith(today.slice(0, 7)) && status !== RETURN_VOIDED_STATUS,
  );
  const amount = formatRupeesRounded(sumAmountsExact(...ofMonth.map(amountOf)));
  return `${ofMonth.length} ${translate("returns.thisMonth")} · ${amount} ${amountWord}`;
}
