import { translate } from "#ui/i18n/translate.ts";
import { Plate } from "#ui/kit/figures/plate.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatAmount, isZeroAmount } from "#ui/lib/money-format.ts";
import type { BillPayment } from "./use-bill-payment.tsx";
import type { LastSale } from "./use-last-sale.ts";

interface BillPlateProps {
  total: string;
  /** Until the next bill is begun. */
  lastSale: LastSale | null;
  /** None where the money is not taken on the screen. */
  split: Pick<BillPayment["split"], "change" | "creditActive"> | null;
  inline: boolean;
}

/** What is to pay, and below it what is still missing or goes back. */
export function BillPlate({ total, lastSale, split, inline }: BillPlateProps) {
  return (
    <Plate
      label={translate(lastSale ? "billing.pos.lastTotal" : "billing.pos.total")}
      amount={formatAmount(lastSale?.total ?? total)}
      // What a saved sale left unpaid is on account.
      rest={
        lastSale
          ? restOf(lastSale.change, true)
          : split
            ? restOf(split.change, split.creditActive)
            : undefined
      }
      inline={inline}
      className={classList(lastSale && "text-plate-ok")}
    />
  );
}

function restOf(change: string, isOnAccount: boolean) {
  if (isZeroAmount(change)) return null;
  if (!change.startsWith("-")) {
    return {
      label: translate("billing.pos.changeToReturn"),
      amount: formatAmount(change),
      tone: "ok" as const,
    };
  }
  const label = translate(isOnAccount ? "billing.pos.onAccount" : "billing.pos.stillToPay");
  return { label, amount: formatAmount(change.slice(1)), tone: "due" as const };
}
