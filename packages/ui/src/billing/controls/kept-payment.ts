import { useLayoutEffect, useRef } from "react";
import type { EditTender } from "#shared/commerce/bill-edits.ts";
import { type TenderAccounts, tenderAccountMap } from "#ui/kit/payment/tender-accounts.ts";
import type { SplitPayment } from "#ui/kit/payment/use-split-payment.ts";
import { openBills } from "../open-bill/store.ts";

interface Kept {
  entry: SplitPayment["entry"];
  accounts: TenderAccounts;
  /** The recorded payments that it began with. */
  begunWith: string;
}

/** How the customer of each bill pays, as somebody has entered it. */
const kept = new Map<string, Kept>();

interface PaymentEntry {
  split: SplitPayment;
  accounts: TenderAccounts;
  setAccounts: (accounts: TenderAccounts) => void;
}

/**
 * While another customer is served, a bill that waits keeps how it is paid: it would be booked as cash. The correction of an
 * issued one begins with the payments that were recorded, where they may change.
 */
export function useKeptPayment(
  billId: string,
  payment: PaymentEntry,
  recorded: readonly EditTender[] | null,
): void {
  const latest = useRef(payment);
  const begunWith = useRef("");
  useLayoutEffect(() => {
    latest.current = payment;
  });
  useLayoutEffect(() => {
    const before = kept.get(billId);
    if (before) {
      latest.current.split.putBack(before.entry);
      latest.current.setAccounts(before.accounts);
      begunWith.current = before.begunWith;
    }
    return () => {
      const { split, accounts } = latest.current;
      const entry = { ...split.entry, isTyping: false };
      if (split.isTouched) kept.set(billId, { entry, accounts, begunWith: begunWith.current });
      for (const id of kept.keys()) if (!openBills.find(id)) kept.delete(id);
    };
  }, [billId]);
  // Before they can be seen: an amount that is typed at once must not be written over.
  useLayoutEffect(() => {
    const contents = JSON.stringify(recorded);
    if (!recorded || contents === begunWith.current) return;
    begunWith.current = contents;
    latest.current.split.seed(recorded);
    latest.current.setAccounts(tenderAccountMap(recorded));
  }, [recorded]);
}
