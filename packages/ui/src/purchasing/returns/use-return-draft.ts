/*
 * Holds the state of a purchase return while it is written or edited, and sends it. The
 * quantities, date, reason and note start from the edited note, or empty, and the chosen lines are
 * worked out anew from the quantities on each render. Submitting builds one input from them and
 * hands it to the edit or the create mutation. Both end in the same steps: a toast, a comparison
 * of the booked total with the one shown, and the move to the saved note.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import type { PurchaseReturnResponse, ReturnableReceipt } from "#shared/commerce/purchase-returns.ts";
import { lineGrossPaise, sumPaise, toRupees } from "#shared/money/paise.ts";
import { errorText } from "#ui/api/errors.ts";
import { useWritesToAnotherBranch } from "#ui/data/branch-view.ts";
import { useDay, useToday } from "#ui/data/day.ts";
import { editOf, useCreatePurchaseReturn, useEditPurchaseReturn } from "#ui/data/purchasing-returns.ts";
import { isSavedOrSaving } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { milliOrZero } from "../lines.ts";
import { useTellOtherTotal } from "../use-tell-other-total.ts";
import { chosenLines, type ReturnQuantities } from "./quantities.ts";

export type PurchaseReturnDraft = ReturnType<typeof usePurchaseReturnDraft>;

/** What goes back of a delivery and why, until it is issued. */
export function usePurchaseReturnDraft(
  receipt: ReturnableReceipt,
  edited: PurchaseReturnResponse | undefined,
) {
  const navigate = useNavigate();
  const toast = useToast();
  const tellOtherTotal = useTellOtherTotal();
  // Taken once, at the first render. It is sent along with an edit as the state the changes
  // started from, so a newer `edited` must not replace it halfway.
  const [before] = useState(() => edited && editOf(edited));
  // Keyed by the line of the delivery, not of the note, because chosenLines matches quantities to
  // the receipt. A new return starts with an empty object.
  const [opened] = useState<ReturnQuantities>(() =>
    Object.fromEntries(
      edited?.lines.map((line) => [line.purchaseReceiptLineId, milliOrZero(line.quantity)]) ?? [],
    ),
  );
  // Starts as the very same object as `opened`, which hasTyped relies on.
  const [quantities, setQuantities] = useState(opened);
  const [openedDate] = useState(edited?.returnDate ?? null);
  const { shown: returnDate, chosen: chosenDate, choose: setReturnDate } = useDay(openedDate);
  const today = useToday();
  const [reason, setReason] = useState(edited?.reason ?? "");
  const [note, setNote] = useState(edited?.note ?? "");
  const create = useCreatePurchaseReturn();
  const edit = useEditPurchaseReturn();
  const chosen = chosenLines(receipt, quantities);
  const isBusy = isSavedOrSaving(create, edit);
  // Quantities are compared by identity: any new object counts as typed, even if a number was
  // changed and then changed back. The other fields are compared by value.
  const hasTyped =
    quantities !== opened ||
    chosenDate !== openedDate ||
    reason !== (edited?.reason ?? "") ||
    note !== (edited?.note ?? "");
  // Nothing is left to lose once the note is being saved or is saved, so the departure after a
  // success is not questioned.
  const leaveTo = useAskedDeparture(hasTyped && !isBusy);
  // An edit stays in the branch of its debit note.
  const isElsewhere = useWritesToAnotherBranch() && !edited;
  // A reason of spaces alone does not count, since submit trims it to nothing.
  const canSubmit = !isElsewhere && chosen.length > 0 && reason.trim() !== "" && !isBusy;
  // Only one of the two mutations is ever started here, as `edited` decides which.
  const error = create.error ?? edit.error;

  /** Only where it can be submitted. */
  function submit(): void {
    // An emptied date falls back to the date the note was opened with, and for a new return to
    // today.
    const input = {
      // Emptied, it is the one that stood there.
      returnDate: returnDate || (openedDate ?? today),
      reason: reason.trim(),
      lines: chosen.map(({ line, quantity }) => ({
        purchaseReceiptLineId: line.purchaseReceiptLineId,
        quantity: quantityText(quantity),
      })),
    };
    const typedNote = note.trim();
    // Builds the callbacks for either mutation; only the message differs.
    const done = (message: string) => ({
      onSuccess({ id, returnNumber, lines }: PurchaseReturnResponse) {
        toast({ tone: "success", message });
        // Adds up the lines as the server returned them, while `shown` below adds up what the
        // screen had. Both are in paise and become rupees only for the message.
        const booked = sumPaise(lines.map((line) => lineGrossPaise(line.quantity, line.unitCost)));
        const shown = sumPaise(chosen.map(({ value }) => value));
        tellOtherTotal(returnNumber, toRupees(booked), toRupees(shown));
        leaveTo(PURCHASE_RETURN_ROUTES.open(id));
      },
    });
    // `before` exists exactly when the hook started with an edited note; testing both also narrows
    // both types.
    if (edited && before) {
      // Empty, it takes the stored note away.
      const now = { ...input, note: typedNote };
      edit.mutate({ id: edited.id, before, now }, done(translate("purchaseReturns.updated")));
    } else {
      // An empty typedNote spreads to nothing, so a new return is sent without a note field
      // instead of with an empty one.
      const { purchaseReceiptId } = receipt;
      create.mutate(
        { ...input, ...(typedNote && { note: typedNote }), purchaseReceiptId },
        done(translate("purchaseReturns.saved")),
      );
    }
  }

  return {
    receipt,
    isEdit: edited !== undefined,
    quantities,
    /** While the note is being issued, the screen shows what is in it. */
    setQuantities: (changed: ReturnQuantities) => isBusy || setQuantities(changed),
    chosen,
    returnDate,
    setReturnDate,
    reason,
    setReason,
    note,
    setNote,
    isBusy,
    canSubmit,
    error: isElsewhere
      ? translate("purchasing.otherBranch.return")
      : error && errorText(error, "purchaseReturns.saveError"),
    submit,
    leave: () => void navigate(PURCHASE_RETURN_ROUTES.list),
  };
}
