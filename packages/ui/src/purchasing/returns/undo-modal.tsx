/*
 * Shows a small dialog that voids or deletes one purchase return after a reason is typed. The
 * parent owns the typed reason and whether the dialog is shown; the dialog owns the request and
 * its error. Confirming sends the trimmed reason, and only a success shows the toast and then
 * calls onClose and onDone. While the request runs, the fields are inert and neither Cancel nor
 * closing has an effect.
 */
import type { PurchaseReturnResponse } from "#shared/commerce/purchase-returns.ts";
import { errorText } from "#ui/api/errors.ts";
import { useDeletePurchaseReturn, useVoidPurchaseReturn } from "#ui/data/purchasing-returns.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";

const TEXTS = {
  void: {
    title: "purchaseReturns.voidTitle",
    body: "purchaseReturns.voidBody",
    confirm: "purchaseReturns.voidConfirm",
    done: "purchaseReturns.voided",
  },
  delete: {
    title: "purchaseReturns.deleteTitle",
    body: "purchaseReturns.deleteBody",
    confirm: "purchaseReturns.deleteConfirm",
    done: "purchaseReturns.deleted",
  },
} as const;

/** As the record of each has it. */
const SHORTEST_REASON = { void: 1, delete: 3 };

/**
 * The reason comes in and each change goes out through onReason, so the parent can keep the text
 * after the dialog has closed.
 */
interface UndoPurchaseReturnModalProps {
  goods: PurchaseReturnResponse;
  mode: keyof typeof TEXTS;
  reason: string;
  onReason: (typed: string) => void;
  onClose: () => void;
  /**
   * Called only after a success and after onClose; closing without an undo calls onClose alone.
   */
  onDone: () => void;
}

/** Takes a debit note back: it stays on record as voided, or leaves every list. */
export function UndoPurchaseReturnModal(props: UndoPurchaseReturnModalProps) {
  const { goods, mode, reason, onReason, onClose, onDone } = props;
  const toast = useToast();
  // Both hooks run on each render and the mode only picks a result. Calling just the one that is
  // needed would change the order of hooks when the mode changes, which React does not allow.
  const undo = { void: useVoidPurchaseReturn(), delete: useDeletePurchaseReturn() }[mode];
  const texts = TEXTS[mode];
  // Puts the number of the note into a text; title and body both need it.
  const fill = (text: string) => fillPlaceholders(text, { number: goods.returnNumber });
  // One label serves both modes, as the placeholder of the field and as its name for a screen
  // reader.
  const label = translate("purchaseReturns.voidReason");

  // Handed to mutate for this one call, so a refusal leaves the dialog open with its error and the
  // reason still in the field.
  const onSuccess = () => {
    toast({ tone: "success", message: translate(texts.done) });
    onClose();
    onDone();
  };

  return (
    <Modal
      open
      isQuestion
      size="sm"
      // Until it is known whether the note is taken back, the dialog stays.
      onClose={() => undo.isPending || onClose()}
      title={fill(translate(texts.title))}
      guide="purchase-returns.list.void-modal"
      footer={
        <>
          <Button type="button" variant="ghost" disabled={undo.isPending} onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            variant="dangerSolid"
            data-enter-submit=""
            disabled={reason.trim().length < SHORTEST_REASON[mode]}
            loading={undo.isPending}
            onClick={() => undo.mutate({ id: goods.id, reason: reason.trim() }, { onSuccess })}
            {...guideId("purchase-returns.list.void-confirm")}
          >
            {translate(texts.confirm)}
          </Button>
        </>
      }
    >
      <div className="grid gap-3" inert={undo.isPending}>
        <p className="text-read">{fill(translate(texts.body))}</p>
        <TextInput
          aria-label={label}
          placeholder={label}
          autoComplete="off"
          maxLength={200}
          value={reason}
          onChange={({ target }) => onReason(target.value)}
        />
        {undo.error && (
          <p role="alert" className="text-danger-ink">
            {errorText(undo.error, "purchaseReturns.voidError")}
          </p>
        )}
      </div>
    </Modal>
  );
}
