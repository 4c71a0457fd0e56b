import { useEffectEvent, useLayoutEffect, useState } from "react";
import { flushSync } from "react-dom";
import { toPaise, toPaiseSigned } from "#shared/money/paise.ts";
import { isFilling, type SaveWay } from "#ui/goods/lookups.ts";
import { useFocusAfter } from "#ui/kit/button/kept-focus.ts";
import { type SplitPayment, splitPayment } from "#ui/kit/payment/payment-entry.ts";
import type { Tender } from "#ui/kit/payment/split-payment.ts";
import { type TenderAccounts, tenderAccountMap } from "#ui/kit/payment/tender-accounts.ts";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { comingTo } from "../entry/coming-goods.ts";
import { isKeptAlready, leftBefore } from "../reckoning/tenders.ts";
import { saleNow, useTill } from "../reckoning/till.ts";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import { useDiscardKey } from "../sale/discard-confirm.ts";
import { openBills } from "../sale/store.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import type { BillSave } from "../save/use-bill-save.ts";
import { CheckoutModal } from "./checkout-modal.tsx";
import { useAccountNote } from "./use-account-note.ts";

/** An open bill with all that its payment has to do with. */
export interface BillToPay {
  bill: OpenBillState;
  work: BillWork;
  save: BillSave;
  onDiscard: () => void;
}

/** Takes the money for the bill on the screen, and saves it by key or button. */
export function useBillPayment({ bill, work, save, onDiscard }: BillToPay) {
  const { policy, checks, terms } = work;
  const { busy, editPayments: edit } = save;
  const { id, patch } = bill;
  const coming = comingTo(id);
  const isEstimate = bill.docType === "estimate";
  const hasWork = bill.lines.length > 0 || bill.charges.length > 0;
  const asksInDialog = policy.paymentEntry === "modal" && !isEstimate && !edit;
  const [checkout, setCheckout] = useState<{ of: string; print: boolean } | null>(null);

  const split = splitPayment(bill.payment, terms, (next) =>
    openBills.patch(id, ({ payment }) => ({ payment: next(payment) })),
  ) as SplitPayment;
  // A field that goes with its bill is not left by itself.
  const leaveAmount = useEffectEvent(split.leaveAmount);
  useLayoutEffect(() => () => void (openBills.find(id)?.payment?.isTyping && leaveAmount()), [id]);

  // Whether the payment is taken on the screen itself.
  const isOnScreen = edit ? edit.allowTenders : policy.paymentEntry === "inline";
  const rest = isEstimate || edit?.isHeld ? null : isOnScreen ? split : (edit?.rest ?? null);
  // Half an amount says nothing of the rest yet.
  const isOpen = bill.payment?.isTyping && !split.creditActive;
  const left = rest && !isOpen ? -toPaiseSigned(rest.change) : 0n;
  const owedBefore = bill.issued && work.editability ? leftBefore(bill.issued, work.editability) : 0n;
  const isKept =
    left < 0n &&
    bill.issued &&
    work.editability &&
    isKeptAlready(bill.buyer, bill.issued, work.editability, -left);
  const accountNote = useAccountNote(bill.customer, left - (owedBefore > 0n ? owedBefore : 0n));

  const isBlocked = busy || checks.blockedReason !== null;
  useFocusAfter(busy);
  const till = useTill();
  const canBeDraft = policy.allowSaveDraft && !bill.issued && !isEstimate;
  async function request(way: SaveWay) {
    if (busy || checkout?.of === id) return;
    if (way === "draft") return canBeDraft ? save.saveDraft() : undefined;
    if (!hasWork && !isFilling(coming.getState())) return;
    // An estimate is saved here and printed from its list.
    const print = way === "print" && !isEstimate;
    // Only a sale whose money is settled is handed over. What cannot be saved is refused before any is asked for; with its first
    // goods on their way nobody knows that yet, and the next keys are meant for the dialog all the same.
    const isRefused = hasWork && Boolean(saleNow(till, id)?.checks.blockedReason);
    if (asksInDialog && !isRefused) return setCheckout({ of: id, print });
    await save.save(null, { print });
  }
  function closeCheckout() {
    split.leaveAmount();
    setCheckout(null);
  }
  function saveFromCheckout(print: boolean) {
    // What comes behind this key is the next customer's, and finds no dialog in its way.
    flushSync(closeCheckout);
    void save.save(null, { print, isUsual: false });
  }

  const requestSave = (print: boolean) => void request(print ? "print" : "save");
  useCompleteShortcuts(
    () => requestSave(false),
    () => requestSave(true),
  );
  const saveDraft = canBeDraft ? () => void request("draft") : undefined;
  useShortcut("saveDraft", () => saveDraft?.());
  const accounts = bill.accounts ?? tenderAccountMap(terms.recorded ?? []);
  // Money that is on the invoice already is not moved: an account can be chosen for what is taken now.
  const isRecorded = ({ method, amount }: Tender) =>
    terms.recorded?.some((known) => known.method === method && toPaise(known.amount) === toPaise(amount));
  const setAccounts = (chosen: TenderAccounts) => patch({ accounts: chosen });
  useDiscardKey(id, hasWork, onDiscard);

  return {
    isEstimate,
    hasWork,
    split,
    accounts,
    setAccounts,
    /** What is paid by this save. */
    paidNow: split.payments().filter((tender) => !isRecorded(tender)),
    isOnScreen,
    /** What is left to pay, or goes back, where that is known on the screen. */
    rest: isKept ? { change: "0.00", creditActive: false } : rest,
    accountNote,
    isBlocked,
    requestSave,
    saveDraft,
    dialogs: checkout?.of === id && (
      <CheckoutModal
        total={work.totals.total}
        creditAllowed={checks.creditAllowed}
        accountNote={accountNote}
        split={split}
        accounts={accounts}
        onAccounts={setAccounts}
        print={checkout.print}
        onConfirm={() => saveFromCheckout(checkout.print)}
        onClose={closeCheckout}
      />
    ),
  };
}

export type BillPayment = ReturnType<typeof useBillPayment>;
