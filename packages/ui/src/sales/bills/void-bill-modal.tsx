import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { useVoidBill } from "#ui/data/bills.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { BillInQuestion, type QuestionedBill } from "./bill-in-question.tsx";

const MIN_REASON_LENGTH = 3;
const MAX_REASON_LENGTH = 500;

interface VoidBillModalProps {
  bill: QuestionedBill;
  onClose: () => void;
  onDone: () => void;
}

/** Cancels an issued bill. It keeps its number and says why. */
export function VoidBillModal({ bill, onClose, onDone }: VoidBillModalProps) {
  const [typed, setTyped] = useState("");
  const toast = useToast();
  const cancelBill = useVoidBill();
  const reason = typed.trim();

  const submit = () =>
    cancelBill.mutate(
      { id: bill.id, input: { reason } },
      {
        onSuccess: onDone,
        onError: (error) => toast({ tone: "error", message: errorText(error) }),
      },
    );

  return (
    <Modal
      open
      onClose={onClose}
      size="form"
      title={translate("billing.bills.voidTitle")}
      footer={
        <>
          <Button type="button" variant="ghost" disabled={cancelBill.isPending} onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            variant="dangerSolid"
            disabled={reason.length < MIN_REASON_LENGTH}
            loading={cancelBill.isPending}
            onClick={submit}
            {...guideId("billing.bills.void-confirm")}
          >
            {translate("billing.bills.voidConfirm")}
          </Button>
        </>
      }
    >
      <div className="grid gap-3 text-read">
        <BillInQuestion bill={bill} />
        <p>{translate("billing.bills.voidBody")}</p>
        <FormField label={translate("billing.bills.voidReasonLabel")}>
          {(field) => (
            <TextArea
              {...field}
              rows={3}
              maxLength={MAX_REASON_LENGTH}
              value={typed}
              placeholder={translate("billing.bills.voidReasonPlaceholder")}
              onChange={(event) => setTyped(event.target.value)}
            />
          )}
        </FormField>
      </div>
    </Modal>
  );
}
