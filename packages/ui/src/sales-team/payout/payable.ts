import type { CommissionBalance } from "#shared/commerce/commission.ts";
import { paiseOrZero, toPaiseSigned, toRupees } from "#shared/money/paise.ts";

/** What the amount field of a payout holds and allows; until something is typed, it holds all that is owed. */
export function payable(balance: CommissionBalance | null | undefined, typed: string | null) {
  const outstanding = balance?.outstanding ?? "0.00";
  const owed = toPaiseSigned(outstanding);
  const text = typed ?? (owed > 0n ? outstanding : "");
  const paise = paiseOrZero(text);
  const isOverLimit = owed > 0n && paise > owed;
  return {
    text,
    isOwed: owed > 0n,
    isFull: text === outstanding,
    isOverLimit,
    limit: outstanding,
    /** Null while it cannot be paid. */
    amount: owed > 0n && paise > 0n && !isOverLimit ? toRupees(paise) : null,
  };
}
