import type { EditExcessAction } from "#shared/commerce/bill-edits.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";

interface ExcessDialogProps {
  amount: string;
  /** A walk-in has no account that could hold an advance. */
  isWalkIn: boolean;
  onAnswer: (answer: EditExcessAction | null) => void;
}

/** Asks what becomes of money that an edited bill no longer needs. */
export function ExcessDialog({ amount, isWalkIn, onAnswer }: ExcessDialogProps) {
  const withAmount = (text: string) => fillPlaceholders(text, { amount: formatRupees(amount) });
  return (
    <Modal
      open
      isQuestion
      size="form"
      onClose={() => onAnswer(null)}
      title={translate("billing.edit.excessTitle")}
      guide="billing.edit.excess-modal"
      footer={
        <>
          <Button variant="ghost" onClick={() => onAnswer(null)} {...guideId("billing.edit.excess-cancel")}>
            {translate("common.cancel")}
          </Button>
          {!isWalkIn && (
            <Button
              variant="ghost"
              onClick={() => onAnswer("advance")}
              {...guideId("billing.edit.excess-advance")}
            >
              {translate("billing.edit.keepAsAdvance")}
            </Button>
          )}
          <Button onClick={() => onAnswer("refund")} {...guideId("billing.edit.excess-refund")}>
            {withAmount(translate("billing.edit.refund"))}
          </Button>
        </>
      }
    >
      <p>{withAmount(translate(isWalkIn ? "billing.edit.excessBodyWalkIn" : "billing.edit.excessBody"))}</p>
    </Modal>
  );
}
