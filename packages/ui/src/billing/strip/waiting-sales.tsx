import { useStore } from "zustand";
import { useShallow } from "zustand/react/shallow";
import { Button } from "#ui/kit/button/button.tsx";
import { useHandedOver } from "../hand-over/hand-over.ts";
import { type BillingScreen, billLabel, billName, isEmptyBill } from "../sale/open-bill.ts";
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
    <div className="flex min-w-0 shrink-[999] gap-1 overflow-x-auto [scrollbar-width:none]">
      {waiting.map((bill) => (
        <Button
          key={bill.id}
          aria-label={billLabel(bill, false)}
          size="sm"
          variant="ghost"
          icon="receipt"
          title={billLabel(bill, false)}
          className="max-w-48 min-w-20 shrink bg-warning-soft"
          guide="billing.tabs.bill-tab"
          onClick={() => openBills.exchange(bill.id)}
        >
          {/* There is little room, and the name tells them apart. */}
          <span className="truncate">{billName(bill)}</span>
        </Button>
      ))}
    </div>
  );
}
