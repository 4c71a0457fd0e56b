import { useCallback, useEffect, useRef, useState } from "react";
import { type Location, useLocation, useNavigate } from "react-router";
import { useStore } from "zustand";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useMe } from "#ui/session/me.ts";
import { billTabsStore } from "../tabs/store.ts";
import { type BillHandoff, handoffOf, newBillStamp, stateWithoutHandoff, tabFieldsOf } from "./handoff.ts";

/** The bill that the screen was opened with. */
export function useBillHandoff(): BillHandoff | null {
  const { state } = useLocation();
  const [bill] = useState(() => handoffOf(state));
  return bill;
}

/** Takes the handed-over bill out of the history entry, so that Back or a reload does not bring it again. */
export function useForgetHandoff(): () => void {
  const location = useLocation();
  const navigate = useNavigate();
  const latest = useRef<Location | null>(location);
  useEffect(() => {
    latest.current = location;
    // A save may end after its screen was left: nobody is taken back to it.
    return () => {
      latest.current = null;
    };
  });
  return useCallback(() => {
    if (!latest.current) return;
    const { pathname, search, state } = latest.current;
    if (handoffOf(state)) {
      void navigate({ pathname, search }, { replace: true, state: stateWithoutHandoff(state) });
    }
  }, [navigate]);
}

/**
 * For the quick grid and the invoice editor: call the answer when the bill was saved or discarded there. It
 * then leaves its tab of the point of sale, and the history.
 */
export function useReleaseHandoff(bill: BillHandoff | null): () => void {
  const forget = useForgetHandoff();
  const tabId = bill?.tabId;
  return useCallback(() => {
    if (tabId) billTabsStore.clearTab(tabId);
    forget();
  }, [tabId, forget]);
}

/** Whether the store holds the bills of the shop that is signed in. Before that, none may be added. */
export function useBillTabsReady(): boolean {
  const tenantId = useMe().data?.tenantId;
  const held = useStore(billTabsStore, (state) => state.tenantId);
  return Boolean(tenantId) && tenantId === held;
}

// A reload repeats the request for a new bill that opened the page's last screen.
let lastStamp = performance.timeOrigin;

/**
 * For the point of sale: opens what the screen was opened for, a fresh bill or one handed over. While too many
 * bills are open, the handed-over one waits until one of them is closed.
 */
export function usePosArrival(): void {
  const { state } = useLocation();
  const ready = useBillTabsReady();
  const forget = useForgetHandoff();
  const toast = useToast();
  const waiting = useRef(handoffOf(state));
  const openBills = useStore(billTabsStore, ({ tabs }) => tabs.length);
  const stamp = newBillStamp(state);

  useEffect(() => {
    if (!ready || stamp === null) return;
    billTabsStore.dropEdits();
    if (stamp <= lastStamp) return;
    lastStamp = stamp;
    billTabsStore.openFreshBill();
  }, [ready, stamp]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: a closed bill makes room for the one that waits.
  useEffect(() => {
    const bill = waiting.current;
    if (!ready || !bill) return;
    const passedOn = { note: bill.note ?? "", document: bill.document ?? null };
    if (billTabsStore.openBill({ ...tabFieldsOf(bill), passedOn }, bill.tabId)) {
      waiting.current = null;
      forget();
    } else {
      toast({ tone: "error", message: translate("billing.tabs.tabLimit") });
    }
  }, [ready, openBills, forget, toast]);
}
