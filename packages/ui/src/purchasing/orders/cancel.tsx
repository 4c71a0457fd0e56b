/*
 * Cancels purchase orders in two ways: one order through the shared deed question, or several
 * through a dialog that sends one request per order. Both take an optional reason of at most 300
 * characters and leave it out of the request when it is empty. The dialog sorts its failures with
 * `isRefusal` into refused and unanswered, lists their numbers, and calls `onDone` only when
 * nothing failed. After a run it has the data read again, whatever the outcome.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { api } from "#ui/api/endpoints.ts";
import { isRefusal } from "#ui/api/errors.ts";
import { readAgain } from "#ui/data/read-again.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

/**
 * Shared by the single question and the bulk dialog, so that a reason has the same limit in both.
 */
const MAX_REASON_LENGTH = 300;

/** What an order that is cancelled after its first delivery keeps. */
const PartialNote = ({ orders }: { orders: readonly PurchaseOrderResponse[] }) =>
  orders.some(({ status }) => status === "partial") && (
    <Note tone="warning">{translate("purchasing.cancel.partial")}</Note>
  );

/**
 * Nothing is sent by the call itself: the request sits in `run`, which the question calls with the
 * typed reason. The note on partial delivery gets a list of one here, because the bulk dialog uses
 * the same component for many orders.
 */
export const cancelOrder = (order: PurchaseOrderResponse) =>
  askDeed({
    title: translate("purchasing.cancel.title"),
    text: (
      <>
        <p>{translate("purchasing.cancel.body", { poNumber: order.poNumber })}</p>
        <PartialNote orders={[order]} />
      </>
    ),
    confirmLabel: translate("purchasing.list.cancelOrder"),
    keepLabel: translate("purchasing.cancel.keep"),
    asksReason: {
      label: translate("words.reason"),
      placeholder: translate("purchasing.cancel.reasonPlaceholder"),
      shortest: 0,
      longest: MAX_REASON_LENGTH,
      guide: "purchasing.cancel-modal.reason",
    },
    // An empty reason is falsy, so the body is then `{}` and not `{ reason: "" }`.
    run: (reason) => api.purchasing.cancel(order.id, reason ? { reason } : {}),
    failed: "purchasing.cancel.error",
    guide: "purchasing.cancel-modal.confirm-btn",
    cancelGuide: "purchasing.cancel-modal.keep-btn",
  });

/** A refused order is unchanged; one without an answer may be cancelled. */
const NONE_FAILED: { refused: readonly string[]; unanswered: readonly string[] } = {
  refused: [],
  unanswered: [],
};

/**
 * The dialog keeps no selection of its own. It works through exactly the orders it is given, and
 * the wording, the list and the requests all follow from them.
 */
interface PoBulkCancelDialogProps {
  /** Those that can be cancelled. */
  orders: readonly PurchaseOrderResponse[];
  /**
   * Called when the user backs out, but not during a run.
   */
  onClose: () => void;
  /**
   * Called only after a run in which every order was cancelled.
   */
  onDone: () => void;
}

/**
 * Draw it while it is open. A dialog of its own: it says which orders are left, and until it is known whether they are
 * cancelled, it stays.
 */
export function PoBulkCancelDialog({ orders, onClose, onDone }: PoBulkCancelDialogProps) {
  // Holds order numbers and not ids, since the lists serve only for the two notes in the dialog.
  const [{ refused, unanswered }, setFailed] = useState(NONE_FAILED);
  const [isBusy, setIsBusy] = useState(false);
  // The text as typed. It is trimmed only when sent, because trimming on each key press would
  // swallow the space between two words.
  const [typed, setTyped] = useState("");
  const queryClient = useQueryClient();
  const toast = useToast();
  // Picks the singular or plural text. `n` counts all the orders handed in, not those that failed
  // in an earlier run.
  const counted = (one: TextKey, many: TextKey) =>
    translate(orders.length === 1 ? one : many, { n: orders.length });

  /** One after another, so that a refusal stops none of the others. */
  async function cancelAll() {
    // Read once before the loop, so each order gets the same reason. "  late  " is sent as "late",
    // while a reason of spaces alone becomes empty and is left out.
    const reason = typed.trim();
    setIsBusy(true);
    // Takes away the notes of an earlier attempt, so that they do not stand there while a new one
    // runs.
    setFailed(NONE_FAILED);
    // Collected in a local object because the state seen by this call does not change while it
    // runs, and the counts below need the result at once. The arrays are new for each run, which
    // keeps `NONE_FAILED` empty.
    const failed = { refused: [] as string[], unanswered: [] as string[] };
    // Goes over the list as it was when the run began, even if the dialog is drawn again with
    // other orders meanwhile.
    for (const order of orders) {
      try {
        // The `await` has to stand inside the `try`: without it a rejected request would escape
        // the `catch`, and the order would count as cancelled.
        await api.purchasing.cancel(order.id, reason ? { reason } : {});
      } catch (error) {
        // Whatever `isRefusal` does not recognise counts as unanswered, so an order is called
        // refused only on a clear answer.
        failed[isRefusal(error) ? "refused" : "unanswered"].push(order.poNumber);
      }
    }
    // Not awaited, so the dialog is free again without waiting for the lists. It also runs after
    // failures, since the other orders may have been cancelled.
    void readAgain(queryClient);
    setIsBusy(false);
    setFailed(failed);
    // With five orders, one refused and one unanswered, this is 2, and the text below starts with
    // 3.
    const failures = failed.refused.length + failed.unanswered.length;
    const done = `${orders.length - failures} ${translate("purchasing.list.bulkCancelled")}`;
    if (failures > 0) {
      // A count of zero leaves a plain 0 in the array, which `filter(Boolean)` drops. With two
      // refused and none unanswered the message has two parts, the cancelled count and the refused
      // count.
      const told = [
        failed.refused.length && `${failed.refused.length} ${translate("purchasing.list.bulkRefusedCount")}`,
        failed.unanswered.length &&
          `${failed.unanswered.length} ${translate("purchasing.list.bulkUnansweredCount")}`,
      ];
      const message = [done, ...told.filter(Boolean)].join(" · ");
      toast({ tone: "error", message });
      // Leaves before `onDone`, so the dialog stays and its notes name the orders concerned.
      return;
    }
    toast({ tone: "success", message: done });
    onDone();
  }

  // While busy the left side is true and `onClose` is not reached. The modal's own closing and the
  // keep button share this function, so neither can take the dialog away in the middle of a run.
  const close = () => isBusy || onClose();
  return (
    <Modal
      isQuestion
      isWeighty
      size="form"
      onClose={close}
      title={translate("purchasing.list.bulkCancelTitle")}
      footer={
        <>
          <Button
            variant="ghost"
            disabled={isBusy}
            onClick={close}
            guide="purchasing.bulk-cancel-modal.keep-btn"
          >
            {translate("purchasing.cancel.keep")}
          </Button>
          <Button
            variant="dangerSolid"
            loading={isBusy}
            onClick={() => void cancelAll()}
            guide="purchasing.bulk-cancel-modal.confirm-btn"
          >
            {counted("purchasing.list.bulkConfirmOne", "purchasing.list.bulkConfirm")}
          </Button>
        </>
      }
    >
      <div className="grid gap-3">
        <p className="text-read">
          {counted("purchasing.list.bulkCancelBodyOne", "purchasing.list.bulkCancelBody")}
        </p>
        <ul className="max-h-30 overflow-y-auto border-y border-line py-1">
          {orders.map((order) => (
            <li key={order.id} className="flex h-6.5 items-center gap-3">
              <span className="input-mono flex-none font-medium">{order.poNumber}</span>
              <span className="truncate text-ink-2">{order.supplierName}</span>
            </li>
          ))}
        </ul>
        <PartialNote orders={orders} />
        {refused.length > 0 && (
          <Note tone="danger">{translate("purchasing.list.bulkRefused", { list: refused.join(", ") })}</Note>
        )}
        {unanswered.length > 0 && (
          <Note tone="warning">
            {translate("purchasing.list.bulkUnanswered", { list: unanswered.join(", ") })}
          </Note>
        )}
        <FormField label={translate("words.reason")} optionalNote={translate("common.optionalNote")}>
          {(field) => (
            <TextArea
              {...field}
              minHeight={60}
              maxLength={MAX_REASON_LENGTH}
              placeholder={translate("purchasing.cancel.reasonPlaceholder")}
              value={typed}
              onChange={({ target }) => setTyped(target.value)}
              guide="purchasing.bulk-cancel-modal.reason"
            />
          )}
        </FormField>
      </div>
    </Modal>
  );
}
