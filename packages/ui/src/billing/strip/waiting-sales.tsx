import { useStore } from "zustand";
import { useShallow } from "zustand/react/shallow";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useHandedOver } from "../hand-over/hand-over.ts";
import { type BillingScreen, billLabel, isEmptyBill } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";

/** What waits on a screen without a strip, laid aside or refused: named as long as it is there, and a click opens it. */
export function WaitingSales({ screen }: { screen: BillingScreen }) {
  const beingSaved = useHandedOver();
  const waiting = useStore(
    openBills,
    useShallow(({ bills, inFront }) =>
      bills.filter((bill) => bill.screen === screen && bill.id !== inFront[screen] && !isEmptyBill(bill)),
    ),
  ).filter(({ id }) => !beingSaved.includes(id));
  return (
    <div className="flex min-w-0 gap-1 overflow-x-auto">
      {waiting.map((bill) => (
        <Button
          key={bill.id}
          size="sm"
          variant="ghost"
          icon="receipt"
          title={translate("billing.tabs.onHoldTitle")}
          className="max-w-48 min-w-20 bg-warning-soft"
          guide="billing.tabs.bill-tab"
          onClick={() => openBills.exchange(bill.id)}
        >
          <span className="truncate">{billLabel(bill, false)}</span>
        </Button>
      ))}
    </div>
  );
}
