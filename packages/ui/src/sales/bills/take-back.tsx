/*
 * Opens the dialogs that void a bill, restore it or delete a draft. Each is a plain function that
 * hands askDeed its texts, a run that does the write and a done text, so a caller keeps no dialog
 * state. Void and restore wrap their request in movingWrite with the query cache and the bill's
 * id, and add to their done text what the answer lists as moved. The small components at the end
 * fill the dialog's body.
 */
import type { QueryClient } from "@tanstack/react-query";
import type { BillResponse } from "#shared/commerce/bills.ts";
import { api } from "#ui/api/endpoints.ts";
import { movingWrite } from "#ui/data/bills.ts";
import { EarlierMonthNote, isOfEarlierMonth } from "#ui/data/earlier-month.tsx";
import { keptMoney, paidBy } from "#ui/data/moved-money.ts";
import { useRead } from "#ui/data/reads.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { billDate } from "./bill-day.ts";

/**
 * Cancels an issued bill. It keeps its number and says why. What an earlier month has declared can also be taken back by a
 * return, whose credit note counts today.
 */
export function voidBill(cache: QueryClient, bill: BillResponse, onReturn: (() => void) | undefined) {
  // The reason that asksReason has the dialog ask for arrives here as the argument and is sent
  // with the request.
  const run = movingWrite(cache, bill.id, (reason: string) => api.bills.void(bill.id, { reason }));
  // The way out through a return needs both an onReturn and a bill of an earlier month. If either
  // is missing, the spread of undefined or false adds no key, and the dialog gets no "instead".
  return askDeed({
    title: translate("billing.bills.voidTitle"),
    text: (
      <>
        <BillInQuestion bill={bill} />
        <PaidOnBill id={bill.id} />
        <p>{translate("billing.bills.voidBody")}</p>
        <EarlierMonthNote date={billDate(bill)} />
      </>
    ),
    confirmLabel: translate("billing.bills.voidAction"),
    ...(onReturn &&
      isOfEarlierMonth(billDate(bill)) && {
        instead: { label: translate("billing.bills.returnInstead"), act: onReturn },
      }),
    asksReason: {
      label: translate("words.reason"),
      placeholder: translate("billing.bills.voidReasonPlaceholder"),
    },
    run,
    // Uses the bill as the answer returns it, not the one passed in, to tell which money was kept.
    // Empty lists add no separator.
    done: ({ bill: voided, moved }) =>
      [translate("billing.bills.voided"), ...moved, ...keptMoney(voided)].join(" · "),
    guide: "billing.bills.void-confirm",
  });
}

/** Brings a cancelled bill back under its own number. */
export function restoreBill(cache: QueryClient, bill: BillResponse) {
  const run = movingWrite(cache, bill.id, () => api.bills.restore(bill.id));
  return askDeed({
    title: translate("billing.bills.restoreTitle"),
    text: (
      <>
        <BillInQuestion bill={bill} />
        <p>{translate("billing.bills.restoreBody")}</p>
        <p className="flex gap-2 text-body text-ink-2">
          <Icon name="infoCircle" className="mt-0.5" />
          {translate("billing.bills.restoreKeepsTrail")}
        </p>
      </>
    ),
    confirmLabel: translate("billing.bills.restoreConfirm"),
    tone: "primary",
    run,
    // With nothing moved, the notice is the first text alone.
    done: ({ moved }) => [translate("billing.bills.actRestored"), ...moved].join(" · "),
    guide: "billing.bills.restore-confirm",
  });
}

export function deleteDraft({ id, draftNumber }: BillResponse, onDeleted: () => void) {
  // Fills the number into the question and the notice alike. Both are built before the deletion,
  // and a draft without a number gets an empty string.
  const fill = (text: string) => fillPlaceholders(text, { number: draftNumber ?? "" });
  return askDeed({
    title: translate("billing.draft.deleteTitle"),
    text: fill(translate("billing.draft.deleteBody")),
    confirmLabel: translate("billing.draft.deleteAction"),
    // onDeleted runs only once the request has succeeded; a failed one skips it and makes run
    // reject.
    run: () => api.bills.deleteDraft(id).then(onDeleted),
    done: fill(translate("billing.draft.deleted")),
    guide: "billing.bills.delete-draft-confirm",
  });
}

type QuestionedBill = Pick<BillResponse, "id" | "billNumber" | "total">;

/** Which bill a dialog asks about. */
function BillInQuestion({ bill: { billNumber, total } }: { bill: QuestionedBill }) {
  return (
    <p>
      <b className="font-semibold">{billNumber}</b> · {formatRupees(total)}
    </p>
  );
}

/** "Paid: Cash ₹298.00": the money that somebody has to give back, unless it stays on an account. */
function PaidOnBill({ id }: Pick<BillResponse, "id">) {
  // Reads the bill by its id when the dialog is drawn. Until there is data an empty list of
  // payments stands in, and an empty text draws no paragraph.
  const paid = paidBy(useRead(api.bills.get, id).data?.payments ?? []);
  return paid && <p>{`${translate("words.paid")}: ${paid}`}</p>;
}
