/*
 * Turns the figures of a bill into short texts, without markup or state. Amounts come in as
 * decimal strings; isAboveZero compares them in whole paise and decides which parts settlementNote
 * mentions.
 */
import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { ReturnsSettlement } from "#shared/documents/settlement.ts";
import { toPaiseSigned } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";

export const isAboveZero = (amount: string) => toPaiseSigned(amount) > 0n;

/** "12.5%", of the price before the discount. */
export function lineDiscountPercent(
  line: Pick<BillItemResponse, "quantity" | "unitPrice" | "discountAmount">,
): string {
  // Floating point will do here, as the result is a text and no sum of money. 50 off 120 gives
  // 416.67, rounded to 417, so 41.7%. A gross of zero would divide by zero, hence the guard.
  const gross = Number(line.quantity) * Number(line.unitPrice);
  return gross > 0 ? `${Math.round((Number(line.discountAmount) / gross) * 1000) / 10}%` : "0%";
}

/** "2.5" for 5: what each of the two GST heads takes. */
export const halfRateText = (rate: string) => formatQty(Number(rate) / 2);

/** Whether the prices of a bill include their GST. */
export function gstModeText(lines: readonly Pick<BillItemResponse, "gstType">[]): string | null {
  // The first line is the yardstick: one line that differs from it makes the bill mixed. Without
  // lines there is no mode to name.
  const [first] = lines;
  if (!first) return null;
  if (lines.some(({ gstType }) => gstType !== first.gstType)) return translate("billing.bills.gstModeMixed");
  return translate(
    first.gstType === "inclusive"
      ? "billing.invoiceEdit.gstModeInclusive"
      : "billing.invoiceEdit.gstModeExclusive",
  );
}

/** "Of ₹500.00 returned, ₹300.00 cleared what was still owed and ₹200.00 was refunded." */
export function settlementNote(settlement: ReturnsSettlement): string | null {
  const parts = (
    [
      ["billing.bills.settle.noteCleared", settlement.cleared],
      ["billing.bills.settle.noteRefunded", settlement.refunded],
      ["billing.bills.settle.noteKept", settlement.toAccount],
    ] as const
  )
    .filter(([, amount]) => isAboveZero(amount))
    .map(([key, amount]) => translate(key, { amount: formatRupees(amount) }));
  // Taken off so that "and" stands before it: three parts read "a, b and c", one part stands
  // alone. With no part above zero there is no sentence.
  const last = parts.pop();
  if (!last) return null;
  const start = translate("billing.bills.settle.noteOf", { amount: formatRupees(settlement.returned) });
  const list =
    parts.length > 0 ? `${parts.join(", ")} ${translate("billing.bills.settle.and")} ${last}` : last;
  return `${start} ${list}.`;
}
