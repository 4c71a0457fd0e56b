/*
 * Shows the dialog that voids or deletes a sales return, with a reason. `mode` picks both the
 * texts and the mutation, and the return's amounts decide what the body says about money. The
 * confirmed reason goes to that mutation, whose pending state and error feed back into the dialog.
 * The dialog closes itself by `onClose` once the write has succeeded.
 */
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { errorText } from "#ui/api/errors.ts";
import { useDeleteReturn, useVoidReturn } from "#ui/data/sales-returns.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ReasonDialog } from "#ui/kit/overlay/reason-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

/**
 * The keys are also the type of `mode`, so a further mode starts here. For a void, `body` gives
 * way to `voidBodySettled` when no invoice is owed again.
 */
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

/** Only what settled an invoice is owed on it again. The rest comes back from the customer, or off his credit. */
function whereMoneyWent({ refundMethod, refunded, appliedToInvoice, creditAllocations }: ReturnResponse) {
  // Either sign is enough: an amount applied to the invoice, or at least one allocation of the
  // credit.
  const isOwed = Number(appliedToInvoice) > 0 || creditAllocations.length > 0;
  const isCredit = refundMethod === "credit";
  const back = isCredit ? "returns.detail.takeCredit" : "returns.detail.takeBack";
  // Null leaves out the second paragraph: when nothing was refunded, or when it was credit and an
  // invoice is owed again. A cash refund of 200 beside 300 applied to the invoice still gives
  // `takeBack`.
  return { isOwed, back: Number(refunded) > 0 && !(isCredit && isOwed) ? back : null } as const;
}

interface VoidReturnModalProps {
  goods: ReturnResponse;
  mode: keyof typeof TEXTS;
  onClose: () => void;
  onDone?: () => void;
}

/** Reverses a return, which stays on record as cancelled or leaves every list. */
export function VoidReturnModal({ goods, mode, onClose, onDone }: VoidReturnModalProps) {
  const toast = useToast();
  const cancelled = useVoidReturn();
  const deleted = useDeleteReturn();
  // Both hooks run on every render, whatever the mode, because React needs their order unchanged;
  // just the result is chosen.
  const undo = mode === "void" ? cancelled : deleted;
  const texts = TEXTS[mode];
  const fill = (text: string) =>
    fillPlaceholders(text, { number: goods.returnNumber, amount: formatRupees(goods.refunded) });
  const given = whereMoneyWent(goods);
  const submit = (reason: string) =>
    undo.mutate(
      { id: goods.id, input: { reason } },
      {
        // A failed write runs none of this, so the dialog stays open and shows the error. `onDone`
        // comes last, after the dialog was told to close.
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
      <p>
        {fill(translate(mode === "void" && !given.isOwed ? "returns.detail.voidBodySettled" : texts.body))}
      </p>
      {given.back && <p>{fill(translate(given.back))}</p>}
    </ReasonDialog>
  );
}
