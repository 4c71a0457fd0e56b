/*
 * Joins an open bill, its checks and totals, and the split of its money into one way of saving. A
 * key or button calls `requestSave`, which passes through the goods entry's save request to
 * `saveAs`. A draft goes on to `save.saveDraft`; a full save goes to `saveBill`, which either
 * opens the checkout dialog or hands the payments to `save.save`. The split and the chosen
 * accounts are one state for the screen and the dialog, so both work on the same amounts.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { SaveWay } from "#ui/goods/lookups.ts";
import { useGoodsSave } from "#ui/goods/use-goods-save.ts";
import { useFocusAfter } from "#ui/kit/button/kept-focus.ts";
import { moneyAccountField, type TenderAccounts } from "#ui/kit/payment/tender-accounts.ts";
import { useSplitPayment } from "#ui/kit/payment/use-split-payment.ts";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import type { BillGoods } from "../open-bill/use-bill-goods.tsx";
import type { BillWork } from "../open-bill/use-bill-work.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";
import type { BillSave } from "../save/use-bill-save.ts";
import { CheckoutModal } from "./checkout-modal.tsx";
import { useDiscardConfirm } from "./discard-confirm.tsx";
import { useKeptPayment } from "./kept-payment.ts";

/** An open bill with all that its payment has to do with. */
export interface BillToPay {
  bill: OpenBillState;
  work: BillWork;
  /** A save waits for those that are still sought. */
  goods: BillGoods;
  save: BillSave;
  onDiscard: () => void;
}

/** Takes the money for the bill on the screen, and saves it by key or button. */
export function useBillPayment({ bill, work, goods, save, onDiscard }: BillToPay) {
  const { policy, checks } = work;
  const { total } = work.totals;
  const { busy, editPayments: edit } = save;
  const { paymentMode } = checks;
  const isEstimate = bill.docType === "estimate";
  const hasWork = bill.lines.length > 0 || bill.charges.length > 0;
  // Payments of a bill under edit are not asked for in the dialog, even where the policy says
  // "modal": `isOnScreen` then follows `allowTenders` instead.
  const asksInDialog = policy.paymentEntry === "modal" && !isEstimate && !edit;
  const [checkout, setCheckout] = useState<{ print: boolean } | null>(null);

  // Under edit the split covers what is due, otherwise the whole total. `defaultFullyPaid` counts
  // only for a bill that is not under edit.
  const split = useSplitPayment(edit?.due ?? total, !edit && policy.defaultFullyPaid, paymentMode);
  const [accounts, setAccounts] = useState<TenderAccounts>({});
  // Null for a new bill, and for an edit that may not touch the tenders. `saveBill` tells by it
  // whether an edit sends payments.
  const recorded = edit?.allowTenders ? edit.tenders : null;
  useKeptPayment(bill.id, { split, accounts, setAccounts }, recorded);
  const applyDefault = useEffectEvent(split.applyDefault);
  // Runs on mount and when the mode changes. The effect event reads the newest split, so a new
  // total alone does not apply the default again.
  useEffect(() => applyDefault(paymentMode), [paymentMode]);

  const isBlocked = busy || checks.blockedReason !== null;
  useFocusAfter(busy);
  const saveWith = (given: readonly PaymentInput[], options: { print: boolean; isUsual?: boolean }) =>
    save.save(
      given.map((tender) => ({ ...tender, ...moneyAccountField(accounts, tender.method) })),
      { ...options, change: split.change },
    );
  function saveBill(wantsPaper: boolean) {
    // A blocked bill that has lines or charges still goes on: it skips the dialog and reaches
    // `save.save`. One without either stops here, as does a second save key while the dialog is
    // open.
    if (busy || checkout || (isBlocked && !hasWork)) return;
    // An estimate is saved here and printed from its list.
    const print = wantsPaper && !isEstimate;
    // What cannot be saved is refused before any money is asked for.
    if (asksInDialog && !isBlocked) return setCheckout({ print });
    // Three cases: an edit with tenders sends the split's payments, an edit without them sends an
    // empty list, and a new bill sends `billPayments()`.
    const given = edit ? (recorded ? split.payments() : []) : split.billPayments();
    void saveWith(given, { print, isUsual: !split.isTouched });
  }
  // Runs when the dialog is closed by hand and also after a confirmed save, whether that succeeded
  // or failed.
  function closeCheckout() {
    split.leaveAmount();
    setCheckout(null);
  }

  const canBeDraft = policy.allowSaveDraft && !bill.issued && !isEstimate;
  function saveAs(way: SaveWay) {
    if (way !== "draft") saveBill(way === "print");
    else if (canBeDraft) void save.saveDraft();
  }
  const request = useGoodsSave(goods.entry, saveAs, busy);
  const requestSave = (print: boolean) => request(print ? "print" : "save");
  useCompleteShortcuts(
    () => requestSave(false),
    () => requestSave(true),
  );
  // Undefined tells the caller that there is no draft to offer; the shortcut stays registered and
  // then does nothing.
  const saveDraft = canBeDraft ? () => request("draft") : undefined;
  useShortcut("saveDraft", () => saveDraft?.());
  const discardQuestion = useDiscardConfirm(hasWork, bill.saved, onDiscard);

  return {
    isEstimate,
    hasWork,
    split,
    accounts,
    setAccounts,
    /** Whether the payment is taken on the screen itself. */
    isOnScreen: edit ? edit.allowTenders : policy.paymentEntry === "inline",
    isBlocked,
    requestSave,
    saveDraft,
    dialogs: (
      <>
        {checkout && (
          <CheckoutModal
            total={total}
            creditAllowed={checks.creditAllowed}
            split={split}
            accounts={accounts}
            onAccounts={setAccounts}
            busy={busy}
            print={checkout.print}
            onConfirm={() => void saveWith(split.billPayments(), checkout).finally(closeCheckout)}
            onClose={closeCheckout}
          />
        )}
        {discardQuestion}
      </>
    ),
  };
}

export type BillPayment = ReturnType<typeof useBillPayment>;
