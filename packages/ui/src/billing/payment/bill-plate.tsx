import { translate } from "#ui/i18n/translate.ts";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatAmount, isZeroAmount } from "#ui/lib/money-format.ts";
import type { BillPayment } from "./use-bill-payment.tsx";
import type { LastSale } from "./use-last-sale.ts";

interface BillPlateProps {
  total: string;
  /** Until the next bill is begun. */
  lastSale: LastSale | null;
  rest: BillPayment["rest"];
  accountNote: string | null;
  inline: boolean;
}

/** What is to pay, and below it what is still missing or goes back. */
export function BillPlate({ total, lastSale, rest, accountNote, inline }: BillPlateProps) {
  return (
    <Plate
      label={translate(lastSale ? "billing.pos.lastTotal" : "billing.pos.total")}
      amount={formatAmount(lastSale?.total ?? total)}
      // What a saved sale left unpaid is on account.
      rest={
        lastSale
          ? restOf(lastSale.change, true)
          : rest
            ? restOf(rest.change, rest.creditActive, accountNote)
            : undefined
      }
      inline={inline}
      className={classList(lastSale && "text-plate-ok")}
    />
  );
}

/** What is still missing, or goes back, in words. */
export function restOf(change: string, isOnAccount: boolean, note: string | null = null) {
  if (isZeroAmount(change)) return null;
  if (!change.startsWith("-")) {
    return {
      label: translate("billing.pos.changeToReturn"),
      amount: formatAmount(change),
      tone: "ok" as const,
      note: null,
    };
  }
  const label = translate(isOnAccount ? "billing.pos.onAccount" : "billing.pos.stillToPay");
  return { label, amount: formatAmount(change.slice(1)), tone: "due" as const, note };
}
