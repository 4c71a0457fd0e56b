import type { CustomerFinancials } from "#shared/commerce/customer-financials.ts";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";

interface CreditStanding {
  limit: string;
  /** What may still go on credit; never below zero. */
  available: string;
  /** By how much the limit is passed. */
  over: string | null;
}

/** How much of a credit limit is left; null without one. An advance does not raise it. */
export function creditStanding(
  { creditLimit, balanceDue }: Pick<CustomerWithBalanceResponse, "creditLimit" | "balanceDue">,
  { wholeOutstanding }: Pick<CustomerFinancials, "wholeOutstanding">,
): CreditStanding | null {
  if (creditLimit === null) return null;
  const owed = toPaiseSigned(wholeOutstanding ?? balanceDue);
  const left = toPaiseSigned(creditLimit) - (owed > 0n ? owed : 0n);
  return {
    limit: creditLimit,
    available: toRupees(left > 0n ? left : 0n),
    over: left < 0n ? toRupees(-left) : null,
  };
}
