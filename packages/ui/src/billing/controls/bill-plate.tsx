import { translate } from "#ui/i18n/translate.ts";
import { Plate } from "#ui/kit/figures/plate.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatAmount } from "#ui/lib/money-format.ts";
import type { BillPayment } from "./use-bill-payment.tsx";
import type { LastSale } from "./use-last-sale.ts";

interface BillPlateProps {
  total: string;
  /** Until the next bill is begun. */
  lastSale: LastSale | null;
  /** None where the money is not taken on the screen. */
  split: Pick<BillPayment["split"], "change" | "creditActive" | "onAccount"> | null;
  inline: boolean;
}

/** What is to pay, and below it what is still missing or goes back. */
export function BillPlate({ total, lastSale, split, inline }: BillPlateProps) {
  return (
    <Plate
      label={translate(lastSale ? "billing.pos.lastTotal" : "billing.pos.total")}
      amount={formatAmount(lastSale?.total ?? total)}
      rest={lastSale ? toReturn(lastSale.change) : split ? restOf(split) : undefined}
      inline={inline}
      className={classList(lastSale && "text-plate-ok")}
    />
  );
}

const toReturn = (change: string) => ({
  label: translate("billing.pos.changeToReturn"),
  amount: formatAmount(change),
  tone: "ok" as const,
});

function restOf({ change, creditActive, onAccount }: NonNullable<BillPlateProps["split"]>) {
  const owed = creditActive ? onAccount : change.startsWith("-") ? change.slice(1) : null;
  if (owed === null) return toReturn(change);
  const label = translate(creditActive ? "billing.pos.onAccount" : "billing.pos.stillToPay");
  return { label, amount: formatAmount(owed), tone: "due" as const };
}
