import { useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { api } from "#ui/api/endpoints.ts";
import { errorText, isRefusal } from "#ui/api/errors.ts";
import { useCancelPurchaseOrder } from "#ui/data/purchasing.ts";
import { readAgain } from "#ui/data/read-again.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

const MAX_REASON_LENGTH = 300;

interface CancelModalProps {
  title: string;
  confirmLabel: string;
  isBusy: boolean;
  onConfirm: (reason: { reason?: string }) => void;
  onClose: () => void;
  /** "purchasing.cancel-modal": the ids of its controls begin with it. */
  guide: string;
  /** What is cancelled, and why it could not be. */
  children: ReactNode;
}

/** Until it is known whether the orders are cancelled, the dialog stays. */
function CancelModal({ title, confirmLabel, isBusy, onConfirm, onClose, guide, children }: CancelModalProps) {
  const [reason, setReason] = useState("");
  const close = () => {
    if (!isBusy) onClose();
  };
  return (
    <Modal
      open
      isQuestion
      size="form"
      onClose={close}
      title={title}
      footer={
        <>
          <Button
            type="button"
            variant="ghost"
            disabled={isBusy}
            onClick={close}
            {...guideId(`${guide}.keep-btn`)}
          >
            {translate("purchasing.cancel.keep")}
          </Button>
          <Button
            type="button"
            variant="dangerSolid"
            loading={isBusy}
            onClick={() => onConfirm(reason.trim() ? { reason: reason.trim() } : {})}
            {...guideId(`${guide}.confirm-btn`)}
          >
            {confirmLabel}
          </Button>
        </>
      }
    >
      <div className="grid gap-3">
        {children}
        <FormField
          label={translate("purchasing.cancel.reason")}
          optionalNote={translate("common.optionalNote")}
        >
          {(field) => (
            <TextArea
              {...field}
              minHeight={60}
              maxLength={MAX_REASON_LENGTH}
              placeholder={translate("purchasing.cancel.reasonPlaceholder")}
              value={reason}
              onChange={({ target }) => setReason(target.value)}
              {...guideId(`${guide}.reason`)}
            />
          )}
        </FormField>
      </div>
    </Modal>
  );
}

interface PoCancelDialogProps {
  order: PurchaseOrderResponse;
  onClose: () => void;
  onCancelled: () => void;
}

/** Draw it while it is open. */
export function PoCancelDialog({ order, onClose, onCancelled }: PoCancelDialogProps) {
  const cancel = useCancelPurchaseOrder();
  return (
    <CancelModal
      title={translate("purchasing.cancel.title")}
      confirmLabel={translate("purchasing.cancel.confirm")}
      isBusy={cancel.isPending}
      onConfirm={(input) => cancel.mutate({ id: order.id, input }, { onSuccess: onCancelled })}
      onClose={onClose}
      guide="purchasing.cancel-modal"
    >
      <p className="text-read">
        {fillPlaceholders(translate("purchasing.cancel.body"), { poNumber: order.poNumber })}
      </p>
      {order.status === "partial" && <Note tone="warning">{translate("purchasing.cancel.partial")}</Note>}
      {cancel.error && <Note tone="danger">{errorText(cancel.error, "purchasing.cancel.error")}</Note>}
    </CancelModal>
  );
}

/** A refused order is unchanged; one without an answer may be cancelled. */
const NONE_FAILED: { refused: readonly string[]; unanswered: readonly string[] } = {
  refused: [],
  unanswered: [],
};

interface PoBulkCancelDialogProps {
  /** Those that can be cancelled. */
  orders: readonly PurchaseOrderResponse[];
  onClose: () => void;
  onDone: () => void;
}

/** Draw it while it is open. */
export function PoBulkCancelDialog({ orders, onClose, onDone }: PoBulkCancelDialogProps) {
  const [{ refused, unanswered }, setFailed] = useState(NONE_FAILED);
  const [isBusy, setIsBusy] = useState(false);
  const queryClient = useQueryClient();
  const toast = useToast();
  const counted = (one: TextKey, many: TextKey) =>
    fillPlaceholders(translate(orders.length === 1 ? one : many), { n: orders.length });

  /** One after another, so that a refusal stops none of the others. */
  async function cancelAll(input: { reason?: string }) {
    setIsBusy(true);
    setFailed(NONE_FAILED);
    const failed = { refused: [] as string[], unanswered: [] as string[] };
    for (const order of orders) {
      try {
        await api.purchasing.cancel(order.id, input);
      } catch (error) {
        failed[isRefusal(error) ? "refused" : "unanswered"].push(order.poNumber);
      }
    }
    void readAgain(queryClient);
    setIsBusy(false);
    setFailed(failed);
    const failures = failed.refused.length + failed.unanswered.length;
    const done = `${orders.length - failures} ${translate("purchasing.list.bulkCancelled")}`;
    if (failures > 0) {
      const told = [
        failed.refused.length && `${failed.refused.length} ${translate("purchasing.list.bulkRefusedCount")}`,
        failed.unanswered.length &&
          `${failed.unanswered.length} ${translate("purchasing.list.bulkUnansweredCount")}`,
      ];
      const message = [done, ...told.filter(Boolean)].join(" · ");
      toast({ tone: "error", message });
      return;
    }
    toast({ tone: "success", message: done });
    onDone();
  }

  return (
    <CancelModal
      title={translate("purchasing.list.bulkCancelTitle")}
      confirmLabel={counted("purchasing.list.bulkConfirmOne", "purchasing.list.bulkConfirm")}
      isBusy={isBusy}
      onConfirm={(input) => void cancelAll(input)}
      onClose={onClose}
      guide="purchasing.bulk-cancel-modal"
    >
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
      {orders.some(({ status }) => status === "partial") && (
        <Note tone="warning">{translate("purchasing.cancel.partial")}</Note>
      )}
      {refused.length > 0 && (
        <Note tone="danger">
          {fillPlaceholders(translate("purchasing.list.bulkRefused"), { list: refused.join(", ") })}
        </Note>
      )}
      {unanswered.length > 0 && (
        <Note tone="warning">
          {fillPlaceholders(translate("purchasing.list.bulkUnanswered"), { list: unanswered.join(", ") })}
        </Note>
      )}
    </CancelModal>
  );
}
