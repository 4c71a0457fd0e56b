/*
 * Picks at most one note for a plan, where an advance to a supplier comes before tax.
 */
import { paiseOrZero, toPaiseSigned } from "#shared/money/paise.ts";
import { useSupplierSummary } from "#ui/data/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { VoucherChart } from "./lines.ts";
import type { VoucherPlan } from "./plan.ts";

/** What a voucher does beyond its lines, for the one who posts it to know. */
export function useVoucherNote(plan: VoucherPlan | null, { chart }: VoucherChart): string | null {
  const payment = plan?.kind === "supplierPayment" ? plan : null;
  const payable = useSupplierSummary(payment?.supplierId).data?.payable;
  // Until the payable is known, no advance is claimed.
  if (payment && payable !== undefined) {
    const owed = toPaiseSigned(payable);
    // A negative payable counts as nothing owed: paying 500 against 300 is an advance, and against
    // -100 so is any amount above zero.
    const isAdvance = paiseOrZero(payment.input.amount) > (owed > 0n ? owed : 0n);
    if (isAdvance) return translate("accounting.voucher.advanceNote");
  }
  const lines = plan?.kind === "voucher" ? plan.lines : [];
  const isTaxed = lines.some(({ accountId }) => chart.find(({ id }) => id === accountId)?.taxHead);
  return isTaxed ? translate("accounting.voucher.gstNote") : null;
}
