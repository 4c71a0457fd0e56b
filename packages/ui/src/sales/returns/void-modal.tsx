import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { errorText } from "#ui/api/errors.ts";
import { useDeleteReturn, useVoidReturn } from "#ui/data/sales-returns.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ReasonDialog } from "#ui/kit/overlay/reason-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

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
  const toast = useToast();
  const cancelled = useVoidReturn();
  const deleted = useDeleteReturn();
  const undo = mode === "void" ? cancelled : deleted;
  const texts = TEXTS[mode];
  const fill = (text: string) => fillPlaceholders(text, { number: goods.returnNumber });
  const submit = (reason: string) =>
    undo.mutate(
      { id: goods.id, input: { reason } },
      {
        onSuccess: () => {
          toast({ tone: "success", message: translate(texts.done) });
          onClose();
          onDone?.();
        },
      },
    );

  return (
    <ReasonDialog
      title={fill(translate(texts.title))}
      reasonLabel={translate("returns.detail.voidReason")}
      confirmLabel={translate(texts.confirm)}
      busy={undo.isPending}
      failure={undo.error && errorText(undo.error)}
      onConfirm={submit}
      onClose={onClose}
      guides={{
        modal: "returns.return-detail.void-modal",
        reason: "returns.return-detail.void-reason",
        confirm: `returns.return-detail.${mode}-confirm`,
      }}
    >
      <p>{fill(translate(texts.body))}</p>
    </ReasonDialog>
  );
}
