import { useEffect, useRef, useState } from "react";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillPaymentMode } from "#shared/commerce/fields.ts";
import type { Lookups } from "#ui/goods/lookups.ts";
import { useGoodsSave } from "#ui/goods/use-goods-save.ts";
import { useFocusAfter } from "#ui/kit/button/kept-focus.ts";
import { moneyAccountField, type TenderAccounts } from "#ui/kit/payment/tender-accounts.ts";
import { useSplitPayment } from "#ui/kit/payment/use-split-payment.ts";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import type { PosDocType } from "../constants.ts";
import type { BillContent } from "../open-bill/open-bill.ts";
import { CheckoutModal } from "./checkout-modal.tsx";
import { useDiscardConfirm } from "./discard-confirm.tsx";
import { type RecordedTender, useKeptPayment } from "./kept-payment.ts";

/** The payments of an issued bill that is being corrected. */
export interface EditPayments {
  /** Whether they may change. */
  allowTenders: boolean;
  tenders: readonly RecordedTender[];
  note: string | null;
  /** What they have to cover, beside the money from receipts and store credit. */
  due?: string;
  /** The bill cannot be saved like this: no money may go back over the counter for it. */
  isHeld?: boolean;
}

export interface BillToPay {
  billId: string;
  total: string;
  busy: boolean;
  /** Of the goods that come onto it: a save waits for them. */
  lookups: Lookups;
  creditAllowed: boolean;
  onSave: (
    payments: readonly PaymentInput[],
    options: { print: boolean; change: string; isUsual?: boolean },
  ) => Promise<void>;
  onSaveDraft?: (() => void) | undefined;
  onDiscard: () => void;
  /** The document that the bill was opened from. */
  saved?: BillContent["saved"];
  docType?: PosDocType;
  defaultFullyPaid?: boolean;
  paymentMode?: BillPaymentMode | "none";
  paymentEntry?: "inline" | "modal";
  blockedReason?: string | null;
  edit?: EditPayments | null;
  hasWork?: boolean;
}

/** Takes the money for the bill on the screen, and saves it by key or button. */
export function useBillPayment(bill: BillToPay) {
  const { total, busy, lookups, onSave, onSaveDraft, edit = null, creditAllowed } = bill;
  const { docType = "invoice", defaultFullyPaid = true, paymentMode = "cash", hasWork = true } = bill;
  const { paymentEntry = "inline", blockedReason = null } = bill;

  const isEstimate = docType === "estimate";
  const asksInDialog = paymentEntry === "modal" && !isEstimate && !edit;
  const [checkout, setCheckout] = useState<{ print: boolean } | null>(null);

  const split = useSplitPayment(edit?.due ?? total, !edit && defaultFullyPaid, paymentMode);
  const [accounts, setAccounts] = useState<TenderAccounts>({});
  const recorded = edit?.allowTenders ? edit.tenders : null;
  useKeptPayment(bill.billId, { split, accounts, setAccounts }, recorded);
  const latest = useRef(split);
  useEffect(() => {
    latest.current = split;
  });
  useEffect(() => latest.current.applyDefault(paymentMode), [paymentMode]);

  const isBlocked = busy || blockedReason !== null;
  useFocusAfter(busy);
  const saveWith = (given: readonly PaymentInput[], options: { print: boolean; isUsual?: boolean }) =>
    onSave(
      given.map((tender) => ({ ...tender, ...moneyAccountField(accounts, tender.method) })),
      { ...options, change: split.change },
    );
  function save(wantsPaper: boolean) {
    if (busy || checkout || (isBlocked && !hasWork)) return;
    // An estimate is saved here and printed from its list.
    const print = wantsPaper && !isEstimate;
    // What cannot be saved is refused before any money is asked for.
    if (asksInDialog && !isBlocked) return setCheckout({ print });
    const given = edit ? (recorded ? split.payments() : []) : split.billPayments();
    void saveWith(given, { print, isUsual: !split.isTouched });
  }
  function closeCheckout() {
    split.leaveAmount();
    setCheckout(null);
  }

  const request = useGoodsSave(
    { lookups },
    (way) => (way === "draft" ? onSaveDraft?.() : save(way === "print")),
    busy,
  );
  const requestSave = (print: boolean) => request(print ? "print" : "save");
  useCompleteShortcuts(
    () => requestSave(false),
    () => requestSave(true),
  );
  const saveDraft = isEstimate || !onSaveDraft ? undefined : () => request("draft");
  useShortcut("saveDraft", () => saveDraft?.());
  const discard = useDiscardConfirm(hasWork, bill.saved, bill.onDiscard);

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
            split={split}
            accounts={accounts}
            onAccounts={setAccounts}
            busy={busy}
            print={checkout.print}
            onConfirm={() => void saveWith(split.billPayments(), checkout).finally(closeCheckout)}
            onClose={closeCheckout}
          />
        )}
        {discard.dialog}
      </>
    ),
  };
}

export type BillPayment = ReturnType<typeof useBillPayment>;
