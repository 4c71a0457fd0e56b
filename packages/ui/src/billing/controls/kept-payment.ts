import { useLayoutEffect, useRef } from "react";
import type { TenderAccounts } from "#ui/kit/payment/tender-accounts.ts";
import type { SplitPayment } from "#ui/kit/payment/use-split-payment.ts";
import { openBills } from "../open-bill/store.ts";

/** How the customer of each bill pays, as somebody has entered it. */
const kept = new Map<string, { entry: SplitPayment["entry"]; accounts: TenderAccounts }>();

interface PaymentEntry {
  split: SplitPayment;
  accounts: TenderAccounts;
  setAccounts: (accounts: TenderAccounts) => void;
}

/** While another customer is served, a bill that waits keeps how it is paid: it would be booked as cash. */
export function useKeptPayment(billId: string, payment: PaymentEntry): void {
  const latest = useRef(payment);
  useLayoutEffect(() => {
    latest.current = payment;
  });
  useLayoutEffect(() => {
    const before = kept.get(billId);
    if (before) {
      latest.current.split.putBack(before.entry);
      latest.current.setAccounts(before.accounts);
    }
    return () => {
      const { split, accounts } = latest.current;
      if (split.isTouched) kept.set(billId, { entry: { ...split.entry, isTyping: false }, accounts });
      for (const id of kept.keys()) if (!openBills.find(id)) kept.delete(id);
    };
  }, [billId]);
}
