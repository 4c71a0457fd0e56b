/*
 * Derives one payment state from a bill's status and amounts, and draws it as a badge whose tone
 * and label both come from that state.
 */
import { toPaiseSigned } from "#shared/money/paise.ts";
import type { ListedBill } from "#ui/data/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";

type Payable = Pick<ListedBill, "status" | "total" | "amountPaid">;

export function billPaymentState({ status, total, amountPaid }: Payable) {
  // Only an issued bill is measured by its money; a draft or voided one shows its status.
  if (status !== "finalized") return status;
  const paid = toPaiseSigned(amountPaid);
  // A total of 0 counts as paid, since this test comes first. Of 500.00, a payment of 200.00 gives
  // "partial" and none gives "due".
  if (paid >= toPaiseSigned(total)) return "paid";
  return paid > 0n ? "partial" : "due";
}

const TONES = {
  paid: "success",
  partial: "warning",
  due: "error",
  draft: "neutral",
  voided: "neutral",
} as const;

/** How far a bill is paid. */
export function BillPaymentPill({ bill }: { bill: Payable }) {
  const state = billPaymentState(bill);
  return (
    <ToneBadge tone={TONES[state]} dot className={state === "voided" ? "line-through" : ""}>
      {translate(`billing.bills.pay.${state}`)}
    </ToneBadge>
  );
}
