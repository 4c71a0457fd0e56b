import { useState } from "react";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { errorText } from "#ui/api/errors.ts";
import { useDeleteReturn, useVoidReturn } from "#ui/data/sales-returns.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

const MIN_REASON_LENGTH = 3;
const MAX_REASON_LENGTH = 500;

const TEXTS = {
  void: {
    title: "returns.detail.voidTitle",
    body: "returns.detail.voidBody",
    confirm: "returns.detail.void",
    done: "returns.detail.voided",
  },
  delete: {
    title: "returns.detail.deleteTitle",
    body: "returns.detail.deleteBody",
    confirm: "returns.detail.delete",
    done: "returns.detail.deleted",
  },
} as const;

interface VoidReturnModalProps {
  goods: ReturnResponse;
  mode?: keyof typeof TEXTS;
  onClose: () => void;
  onDone?: () => void;
}

/** Reverses a return, which stays on record as cancelled or leaves every list. */
export function VoidReturnModal({ goods, mode = "void", onClose, onDone }: VoidReturnModalProps) {
  const [typed, setTyped] = useState("");
  const toast = useToast();
  const cancelled = useVoidReturn();
  const deleted = useDeleteReturn();
  const undo = mode === "void" ? cancelled : deleted;
  const reason = typed.trim();
  const texts = TEXTS[mode];
  const fill = (text: string) => fillPlaceholders(text, { number: goods.returnNumber });
  // Closed in the middle, the dialog could not say how it went.
  const close = () => {
    if (!undo.isPending) onClose();
  };

  const submit = () =>
    undo.mutate(
      { id: goods.id, input: { reason } },
      {
        onSuccess: () => {
          toast({ tone: "success", message: translate(texts.done) });
          onClose();
          onDone?.();
        },
        onError: (error) => toast({ tone: "error", message: errorText(error, "common.errorGeneric") }),
      },
    );

  return (
    <Modal
      open
      onClose={close}
      size="form"
      title={fill(translate(texts.title))}
      guide="returns.return-detail.void-modal"
      footer={
        <>
          <Button type="button" variant="ghost" disabled={undo.isPending} onClick={close}>
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            variant="dangerSolid"
            disabled={reason.length < MIN_REASON_LENGTH}
            loading={undo.isPending}
            onClick={submit}
            {...guideId(`returns.return-detail.${mode}-confirm`)}
          >
            {translate(texts.confirm)}
          </Button>
        </>
      }
    >
      <div className="grid gap-3 text-read">
        <p>{fill(translate(texts.body))}</p>
        <TextArea
          rows={3}
          maxLength={MAX_REASON_LENGTH}
          aria-label={translate("returns.detail.voidReason")}
          placeholder={translate("returns.detail.voidReason")}
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
          {...guideId("returns.return-detail.void-reason")}
        />
      </div>
    </Modal>
  );
}
