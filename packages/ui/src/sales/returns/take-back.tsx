/*
 * Asks for confirmation and a reason, then voids or deletes a sales return. The return's own
 * amounts decide the wording: whether an invoice is owed again, and whether money or credit has to
 * come back. The answer goes to the API together with the return's id.
 */
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { api } from "#ui/api/endpoints.ts";
import { EarlierMonthNote } from "#ui/data/earlier-month.tsx";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

/** Only what settled an invoice is owed on it again. The rest comes back from the customer, or off his credit. */
function whereMoneyWent({ refundMethod, refunded, appliedToInvoice, creditAllocations }: ReturnResponse) {
  // Amounts are compared as numbers, since a text such as "0.00" would count as true.
  const isOwed = Number(appliedToInvoice) > 0 || creditAllocations.length > 0;
  const isCredit = refundMethod === "credit";
  const back = isCredit ? "returns.detail.takeCredit" : "returns.detail.takeBack";
  // With 500 refunded as credit and nothing settled, `back` is `takeCredit`; one credit allocation
  // makes it null. Refunded in cash, the same 500 gives `takeBack` either way.
  return { isOwed, back: Number(refunded) > 0 && !(isCredit && isOwed) ? back : null } as const;
}

/** Reverses a return, which stays on record as cancelled or leaves every list. */
export function takeBackReturn(goods: ReturnResponse, mode: "void" | "delete") {
  const fill = (text: string) =>
    fillPlaceholders(text, { number: goods.returnNumber, amount: formatRupees(goods.refunded) });
  const given = whereMoneyWent(goods);
  return askDeed({
    title: fill(translate(`returns.detail.${mode}Title`)),
    text: (
      <>
        <p>
          {fill(
            translate(
              mode === "void" && !given.isOwed
                ? "returns.detail.voidBodySettled"
                : `returns.detail.${mode}Body`,
            ),
          )}
        </p>
        {given.back && <p>{fill(translate(given.back))}</p>}
        <EarlierMonthNote date={goods.returnDate} />
      </>
    ),
    confirmLabel: translate(`returns.detail.${mode}`),
    asksReason: { label: translate("returns.detail.voidReason"), guide: "returns.return-detail.void-reason" },
    // The mode "delete" goes to the endpoint called `remove`.
    run: (reason) => api.returns[mode === "void" ? "void" : "remove"](goods.id, { reason }),
    done: translate(`returns.detail.${mode}Done`),
    guide: `returns.return-detail.${mode}-confirm`,
    dialogGuide: "returns.return-detail.void-modal",
  });
}
