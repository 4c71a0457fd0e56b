import { useEffect, useRef, useState } from "react";
import { useStore } from "zustand";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillPaymentMode, PaymentMethod } from "#shared/commerce/fields.ts";
import { type Lookups, newLookups } from "#ui/goods/use-add-by-code.ts";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { moneyAccountField, type TenderAccounts, tenderAccountMap } from "#ui/payments/tender-accounts.ts";
import { useSplitPayment } from "#ui/payments/use-split-payment.ts";
import type { PosDocType } from "../constants.ts";
import { CheckoutModal } from "./checkout-modal.tsx";
import { useDiscardConfirm } from "./discard-confirm.tsx";

/** The payments of an issued bill that is being corrected. */
export interface EditPayments {
  /** Whether they may change. */
  allowTenders: boolean;
  tenders: readonly { method: PaymentMethod; amount: string; moneyAccountId?: string | null }[];
  note: string | null;
  /** What they have to cover, beside the money from receipts and store credit. */
  due?: string;
  /** The bill cannot be saved like this: no money may go back over the counter for it. */
  isHeld?: boolean;
}

export interface BillToPay {
  total: string;
  busy: boolean;
  /** The scanned codes that are still being looked up: a save waits for their goods. */
  lookups?: Lookups;
  creditAllowed: boolean;
  onSave: (payments: readonly PaymentInput[], options: { print: boolean; change: string }) => Promise<void>;
  onSaveDraft?: (() => void) | undefined;
  onDiscard: () => void;
  docType?: PosDocType;
  defaultFullyPaid?: boolean;
  paymentMode?: BillPaymentMode | "none";
  paymentEntry?: "inline" | "modal";
  blockedReason?: string | null;
  edit?: EditPayments | null;
  hasWork?: boolean;
}

type Wanted = "save" | "print" | "draft";

const NO_LOOKUPS = newLookups();

/** Takes the money for the bill on the screen, and saves it by key or button. */
export function useBillPayment(bill: BillToPay) {
  const { total, busy, lookups = NO_LOOKUPS, onSave, onSaveDraft, edit = null, creditAllowed } = bill;
  const { docType = "invoice", defaultFullyPaid = true, paymentMode = "cash", hasWork = true } = bill;
  const { paymentEntry = "inline", blockedReason = null } = bill;

  const isEstimate = docType === "estimate";
  const asksInDialog = paymentEntry === "modal" && !isEstimate && !edit;
  const [checkout, setCheckout] = useState<{ print: boolean } | null>(null);

  const split = useSplitPayment(edit?.due ?? total, !edit && defaultFullyPaid, paymentMode);
  const [accounts, setAccounts] = useState<TenderAccounts>({});
  const recorded = edit?.allowTenders ? edit.tenders : null;
  const latest = useRef(split);
  useEffect(() => {
    latest.current = split;
  });
  useEffect(() => latest.current.applyDefault(paymentMode), [paymentMode]);
  useEffect(() => {
    if (!recorded) return;
    latest.current.seed(recorded);
    setAccounts(tenderAccountMap(recorded));
  }, [recorded]);

  const isBlocked = busy || blockedReason !== null;
  function save(wantsPaper: boolean) {
    if (isBlocked || checkout) return;
    // An estimate is saved here and printed from its list.
    const print = wantsPaper && !isEstimate;
    if (asksInDialog) return setCheckout({ print });
    const given = edit ? (recorded ? split.payments() : []) : split.billPayments();
    void onSave(
      given.map((tender) => ({ ...tender, ...moneyAccountField(accounts, tender.method) })),
      { print, change: split.change },
    );
  }

  // A hand may be faster than the search for a scanned code: those goods belong on this bill too.
  const [waiting, setWaiting] = useState<{ wanted: Wanted; failed: number } | null>(null);
  const take = (wanted: Wanted) => (wanted === "draft" ? onSaveDraft?.() : save(wanted === "print"));
  const request = (wanted: Wanted) => {
    // What is scanned while a bill is being saved is the next one's.
    if (busy) return;
    const { open, failed } = lookups.getState();
    if (open === 0) return take(wanted);
    lookups.setState({ isClosed: true });
    setWaiting({ wanted, failed });
  };
  // Only a save that waits looks on: the scans themselves need not draw the payment.
  const isFilling = useStore(lookups, ({ open }) => waiting !== null && open > 0);
  useEffect(() => {
    if (!waiting || isFilling) return;
    setWaiting(null);
    // Goods that could not be looked up would leave the shop unpaid.
    if (lookups.getState().failed === waiting.failed) take(waiting.wanted);
    lookups.setState({ isClosed: false });
  });
  useEffect(() => () => lookups.setState({ isClosed: false }), [lookups]);

  const requestSave = (print: boolean) => request(print ? "print" : "save");
  useCompleteShortcuts(
    () => requestSave(false),
    () => requestSave(true),
  );
  const saveDraft = isEstimate || !onSaveDraft ? undefined : () => request("draft");
  useShortcut("saveDraft", () => saveDraft?.());
  const discard = useDiscardConfirm(hasWork, bill.onDiscard);

  return {
    split,
    accounts,
    setAccounts,
    /** Whether the payment is taken on the screen itself. */
    isOnScreen: edit ? edit.allowTenders : paymentEntry === "inline",
    isBlocked,
    requestSave,
    saveDraft,
    dialogs: (
      <>
        {checkout && (
          <CheckoutModal
            total={total}
            creditAllowed={creditAllowed}
            defaultFullyPaid={defaultFullyPaid}
            paymentMode={paymentMode}
            busy={busy}
            print={checkout.print}
            onConfirm={(payments, change) =>
              void onSave(payments, { ...checkout, change }).finally(() => setCheckout(null))
            }
            onClose={() => setCheckout(null)}
          />
        )}
        {discard.dialog}
      </>
    ),
  };
}

export type BillPayment = ReturnType<typeof useBillPayment>;
