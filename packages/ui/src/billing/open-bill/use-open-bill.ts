import { useCallback, useMemo, useState } from "react";
import { useSearchParams } from "react-router";
import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import type { CustomerWithBalanceResponse } from "#shared/commerce/customers.ts";
import type { PosDocType } from "../constants.ts";
import { useBillHandoff, useReleaseHandoff } from "../handoff/use-handoff.ts";
import { useCustomerNow } from "../tabs/use-active-bill-tab.ts";
import { type OpenBill, openBillFrom } from "./open-bill.ts";

type Change = Partial<OpenBill> | ((bill: OpenBill) => Partial<OpenBill>);

/** Takes a function of the value there is, as the cart's own functions do. */
const changer =
  <Field extends "lines" | "charges" | "details">(field: Field, patch: (change: Change) => void) =>
  (change: (value: OpenBill[Field]) => OpenBill[Field]) =>
    patch((bill) => ({ [field]: change(bill[field]) }));

/** Holds the one bill of a screen: the one it was opened with, else an empty one. */
export function useOpenBill() {
  const handed = useBillHandoff();
  const release = useReleaseHandoff(handed);
  const [params] = useSearchParams();
  // A store, as the tabs have one: its changes and those of the open lookups are drawn in their order.
  const [store] = useState(() =>
    createStore(() => openBillFrom(handed, params.get("type") === "estimate" ? "estimate" : "invoice")),
  );
  const bill = useStore(store);
  const [round, setRound] = useState(0);
  const patch = useCallback((change: Change) => store.setState(change), [store]);

  const setters = useMemo(
    () => ({
      patch,
      setLines: changer("lines", patch),
      setCharges: changer("charges", patch),
      setDetails: changer("details", patch),
      setRedeemPoints: (redeemPoints: number) => patch({ redeemPoints }),
      setDocType: (docType: PosDocType) => patch({ docType }),
      /** Points belong to the customer they were chosen for. */
      setCustomer: (customer: CustomerWithBalanceResponse | null) =>
        patch((now) => ({ customer, ...(customer?.id !== now.customer?.id && { redeemPoints: 0 }) })),
      /** The lines as they stand now: several goods may arrive before the screen is drawn again. */
      linesNow: () => store.getState().lines,
    }),
    [store, patch],
  );

  /** Puts the next bill in its place: an empty one, but for what is kept. */
  const startNext = useCallback(
    (kept: (bill: OpenBill) => Partial<OpenBill> = () => ({})) => {
      patch((now) => ({ ...openBillFrom(null, now.docType), ...kept(now) }));
      setRound((count) => count + 1);
    },
    [patch],
  );

  return {
    ...bill,
    ...setters,
    customer: useCustomerNow(bill.customer),
    bill,
    /** Another number for each bill that the screen has held. */
    round,
    startNext,
    /** Takes a bill that was saved or thrown away out of its tab and of the history. */
    release,
  };
}

export type OpenBillState = ReturnType<typeof useOpenBill>;
