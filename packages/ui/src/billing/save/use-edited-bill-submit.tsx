import { type ReactNode, useEffect, useRef, useState } from "react";
import type { EditExcessAction } from "#shared/commerce/bill-edits.ts";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { ApiError } from "#ui/api/errors.ts";
import { useBillEditability, useEditIssuedBill } from "#ui/data/bills.ts";
import { translate } from "#ui/i18n/translate.ts";
import { overspentPointsMessage } from "../cart/checks.ts";
import type { CartTotals } from "../cart/totals.ts";
import { BILL_EDIT_BLOCK_TEXTS } from "../handoff/edit-blocks.ts";
import type { IssuedDocument } from "../open-bill/open-bill.ts";
import { ExcessDialog } from "./excess-dialog.tsx";
import { dueAtCounter, paidNote, settleEdit } from "./tenders.ts";

type EditRequest = Omit<
  Parameters<ReturnType<typeof useEditIssuedBill>["mutateAsync"]>[0]["input"],
  "tenders" | "excess"
>;

interface Question {
  amount: string;
  isWalkIn: boolean;
  answer: (answer: EditExcessAction | null) => void;
}

/** Until the server has said what may change: no payment is asked for that the save would not send. */
const PAYMENTS_UNKNOWN = { allowTenders: false, tenders: [], note: null };

/** Saves an issued bill as it should stand, and asks what becomes of money that it no longer needs. */
export function useEditedBillSubmit(
  editRef: IssuedDocument | null,
  totals: Pick<CartTotals, "total" | "pointsBase">,
) {
  const { total } = totals;
  const editability = useBillEditability(editRef?.id);
  const { mutateAsync } = useEditIssuedBill();
  const [question, setQuestion] = useState<Question | null>(null);

  // Whoever leaves the screen has not answered: the save that waits must end all the same.
  const open = useRef<Question | null>(null);
  useEffect(() => () => open.current?.answer(null), []);

  function ask(amount: string, isWalkIn: boolean): Promise<EditExcessAction | null> {
    return new Promise((resolve) => {
      const answer = (given: EditExcessAction | null) => {
        open.current = null;
        setQuestion(null);
        resolve(given);
      };
      open.current = { amount, isWalkIn, answer };
      setQuestion(open.current);
    });
  }

  /** The bill as it stands now, or null when nothing was sent. */
  async function submit(
    request: EditRequest,
    payments: readonly PaymentInput[] | null,
  ): Promise<BillDetailResponse | null> {
    if (!editRef) return null;
    const { tenders, excess } = settleEdit(total, payments, editability.data);
    const input = { ...request, ...tenders };
    if (Number(excess) === 0) return mutateAsync({ id: editRef.id, input });
    // Nobody hands out money for a bill that the shop will not change any more.
    const block = (await editability.refetch()).data?.blockedReason;
    if (block) throw new ApiError("CONFLICT", translate(BILL_EDIT_BLOCK_TEXTS[block]), 409);
    const action = await ask(excess, request.customerId === null);
    return action && mutateAsync({ id: editRef.id, input: { ...input, excess: action } });
  }

  const modal: ReactNode = question && (
    <ExcessDialog amount={question.amount} isWalkIn={question.isWalkIn} onAnswer={question.answer} />
  );
  return {
    submit,
    modal,
    /** The money on the bill with these payments; unknown until the server has said what it has. */
    paidWith: (payments: readonly PaymentInput[]) =>
      editability.data && settleEdit(total, payments, editability.data).paid,
    /** What the payment of the bill may become; null while no issued bill is corrected. */
    payments: editability.data
      ? {
          allowTenders: editability.data.allowTenders,
          tenders: editability.data.tenders,
          note: paidNote(editability.data),
          due: dueAtCounter(total, editability.data),
          isHeld: overspentPointsMessage(editRef, totals) !== null,
        }
      : editRef && PAYMENTS_UNKNOWN,
  };
}
