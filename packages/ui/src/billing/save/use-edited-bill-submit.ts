import type { EditExcessAction, EditTender } from "#shared/commerce/bill-edits.ts";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { ApiError } from "#ui/api/errors.ts";
import { useBillEditability, useEditIssuedBill } from "#ui/data/bills.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { ask } from "#ui/kit/overlay/question.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { overspentPointsMessage } from "../cart/checks.ts";
import type { CartTotals } from "../cart/totals.ts";
import { BILL_EDIT_BLOCK_TEXTS } from "../handoff/edit-blocks.ts";
import type { IssuedDocument } from "../open-bill/open-bill.ts";
import { dueAtCounter, paidNote, settleEdit } from "./tenders.ts";

type EditRequest = Omit<
  Parameters<ReturnType<typeof useEditIssuedBill>["mutateAsync"]>[0]["input"],
  "tenders" | "excess"
>;

/** The payments of an issued bill that is being corrected. */
interface EditPayments {
  /** Whether they may change. */
  allowTenders: boolean;
  tenders: readonly EditTender[];
  note: string | null;
  /** What they have to cover, beside the money from receipts and store credit. */
  due?: string;
  /** The bill cannot be saved like this: no money may go back over the counter for it. */
  isHeld?: boolean;
}

/** Until the server has said what may change: no payment is asked for that the save would not send. */
const PAYMENTS_UNKNOWN: EditPayments = { allowTenders: false, tenders: [], note: null };

/** What becomes of money that an edited bill no longer needs. A walk-in has no account that could hold an advance. */
async function askOfExcess(excess: string, isWalkIn: boolean): Promise<EditExcessAction | null> {
  const withAmount = (text: string) => fillPlaceholders(text, { amount: formatRupees(excess) });
  const keep = {
    id: "advance",
    label: translate("billing.edit.keepAsAdvance"),
    guide: "billing.edit.excess-advance",
  } as const;
  const choice = await ask({
    title: translate("billing.edit.excessTitle"),
    text: withAmount(translate(isWalkIn ? "billing.edit.excessBodyWalkIn" : "billing.edit.excessBody")),
    guide: "billing.edit.excess-modal",
    choices: [
      { id: "cancel", label: translate("common.cancel"), guide: "billing.edit.excess-cancel" },
      ...(isWalkIn ? [] : [keep]),
      {
        id: "refund",
        label: withAmount(translate("billing.edit.refund")),
        guide: "billing.edit.excess-refund",
        // A scanner ends with Enter, and would hand out money.
        loses: true,
      },
    ],
  });
  return choice === "cancel" ? null : choice;
}

/** Saves an issued bill as it should stand, and asks what becomes of money that it no longer needs. */
export function useEditedBillSubmit(
  editRef: IssuedDocument | null,
  totals: Pick<CartTotals, "total" | "pointsBase">,
) {
  const { total } = totals;
  const editability = useBillEditability(editRef?.id);
  const { mutateAsync } = useEditIssuedBill();

  /** The bill as it stands now, or null when nothing was sent. */
  async function submit(
    { id }: IssuedDocument,
    request: EditRequest,
    given: readonly PaymentInput[],
  ): Promise<BillDetailResponse | null> {
    const { tenders, excess } = settleEdit(total, given, editability.data);
    const input = { ...request, ...tenders };
    if (Number(excess) === 0) return mutateAsync({ id, input });
    // Nobody hands out money for a bill that the shop will not change any more.
    const block = (await editability.refetch()).data?.blockedReason;
    if (block) throw new ApiError("CONFLICT", translate(BILL_EDIT_BLOCK_TEXTS[block]), 409);
    const action = await askOfExcess(excess, request.customerId === null);
    return action && mutateAsync({ id, input: { ...input, excess: action } });
  }

  /** Null while no issued bill is corrected. */
  const payments: EditPayments | null = editability.data
    ? {
        allowTenders: editability.data.allowTenders,
        tenders: editability.data.tenders,
        note: paidNote(editability.data),
        due: dueAtCounter(total, editability.data),
        isHeld: overspentPointsMessage(editRef, totals) !== null,
      }
    : editRef && PAYMENTS_UNKNOWN;

  return {
    submit,
    payments,
    /** The money on the bill with these payments; unknown until the server has said what it has. */
    paidWith: (given: readonly PaymentInput[]) =>
      editability.data && settleEdit(total, given, editability.data).paid,
  };
}
