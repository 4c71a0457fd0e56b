import { useState } from "react";
import type {
  RETURN_REASON_OPTIONS,
  ReturnableBill,
  ReturnReason,
  ReturnResponse,
} from "#shared/commerce/sales-returns.ts";
import { toMilli } from "#shared/money/paise.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError, errorText } from "#ui/api/errors.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { failedWriteText, wasNotDone } from "#ui/data/once.ts";
import { useCreateReturn, useEditReturn } from "#ui/data/sales-returns.ts";
import { isSavedOrSaving } from "#ui/data/writes.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { missingFault, useFaults } from "#ui/kit/fields/faults.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";
import { paiseText, type ReturningQuantities, returnFigures, stillPossible } from "./figures.ts";
import { invoiceAge, isPastWindow, type RefundChoice, refundFields, refundInForce } from "./refund.ts";

type ReasonOption = (typeof RETURN_REASON_OPTIONS)[number];

const isReasonOption = (reason: ReturnReason): reason is ReasonOption => reason !== "amend";

const returnedQuantities = (goods: Pick<ReturnResponse, "lines">): ReturningQuantities =>
  Object.fromEntries(goods.lines.map((line) => [line.billItemId, toMilli(line.quantity)]));

export type ReturnDraft = ReturnType<typeof useReturnDraft>;

/** A return while it is put together, or while an issued one is `edited`. */
export function useReturnDraft(read: ReturnableBill, edited?: ReturnResponse) {
  const toast = useToast();
  const policy = useBillingPolicy();
  const create = useCreateReturn(agreeOnRefund);
  const edit = useEditReturn(agreeOnRefund);
  // After a lost answer a later reading may count the very goods that are about to go out again.
  const [sent, setSent] = useState<ReturnableBill | null>(null);
  const bill = sent ?? read;

  const [chosen, setQuantities] = useState(() => (edited ? returnedQuantities(edited) : {}));
  const [reason, setReason] = useState<ReasonOption | "">(
    edited && isReasonOption(edited.reason) ? edited.reason : "",
  );
  const [note, setNote] = useState(edited?.note ?? "");
  const [picked, setPicked] = useState<RefundChoice | null>(null);
  const [moneyAccountId, setMoneyAccountId] = useState<string | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [opened] = useState({ chosen, reason, note, edited });
  const leaveTo = useAskedDeparture(
    chosen !== opened.chosen || reason !== opened.reason || note !== opened.note,
  );

  const quantities = stillPossible(bill.lines, chosen);
  const figures = returnFigures(bill, quantities, edited);
  const age = invoiceAge(bill.invoiceDate, businessToday());
  const isTooLate = !edited && isPastWindow(age, policy.returnWindowDays);
  const creditOffered = policy.allowStoreCreditOnReturn && bill.customerId !== null;
  const refund = refundInForce(picked, { creditOffered, hasOtherDues: Number(bill.otherDues) > 0 });
  const isCredit = edited ? edited.refundMethod === "credit" : refund !== "cash";
  const isBusy = isSavedOrSaving(create, edit);
  const missing = { reason: policy.requireReasonOnReturn ? missingFault(reason) : undefined };
  const faults = useFaults(missing);
  const hasGoods = figures.lines.length > 0 && !isTooLate && !isBusy;
  /** While the return is being saved, the screen shows what is booked: the cashier counts out the money by it. */
  const unlessBusy =
    <Value>(set: (value: Value) => void) =>
    (value: Value) => {
      if (!isBusy) set(value);
    };

  /** Another counter may have taken money for the invoice since it was read here: no other sum than the one shown is booked. */
  async function agreeOnRefund(): Promise<void> {
    if (sent) return;
    const now = returnFigures(await api.returns.returnable(bill.billId, edited?.id), quantities, edited);
    if (now.toCustomer !== figures.toCustomer) {
      const label = translate(isCredit ? "returns.compose.creditToAccount" : "returns.compose.cashToReturn");
      const sums = { now: paiseText(now.toCustomer), before: paiseText(figures.toCustomer) };
      const text = fillPlaceholders(translate("returns.compose.otherRefund"), { label, ...sums });
      throw new ApiError("CONFLICT", text, 409);
    }
    setSent(bill);
  }

  function submit(): void {
    if (!hasGoods || !faults.canSave()) return;
    setError(null);
    const lines = figures.lines.map(({ line, quantity }) => ({ billItemId: line.billItemId, quantity }));
    const goods = { lines, reason: reason || ("other" as const) };
    const noteText = note.trim();
    const onError = (failure: unknown) => {
      if (wasNotDone(failure)) setSent(null);
      setError((edited ? errorText : failedWriteText)(failure, "returns.compose.failed"));
    };
    const done = (message: string, path: string) => {
      toast({ tone: "success", message });
      leaveTo(path);
    };

    if (opened.edited) {
      edit.mutate(
        { before: opened.edited, now: { ...goods, note: noteText || null } },
        {
          onSuccess: ({ id, returnNumber }) =>
            done(`${returnNumber} · ${translate("returns.compose.updated")}`, RETURN_ROUTES.detailFor(id)),
          onError,
        },
      );
      return;
    }
    const creditNote = {
      ...goods,
      billId: bill.billId,
      ...refundFields(refund, moneyAccountId),
      ...(noteText && { note: noteText }),
    };
    create.mutate(creditNote, {
      // The cashier now counts out what is paid back, which is no longer on the screen.
      onSuccess: (made) => done(`${made.returnNumber} · ${settledText(made)}`, RETURN_ROUTES.list),
      onError,
    });
  }

  return {
    bill,
    edited,
    quantities,
    setQuantities: unlessBusy(setQuantities),
    reason,
    setReason: unlessBusy(setReason),
    note,
    setNote: unlessBusy(setNote),
    refund,
    pickRefund: unlessBusy(setPicked),
    moneyAccountId,
    setMoneyAccountId: unlessBusy(setMoneyAccountId),
    figures,
    creditOffered,
    isCredit,
    isReasonRequired: policy.requireReasonOnReturn,
    /** Set when the shop takes back nothing of an invoice this old. */
    lateBy: isTooLate ? { days: policy.returnWindowDays, age: age ?? 0 } : null,
    error,
    isBusy,
    canSubmit: hasGoods && !missing.reason,
    /** The key, which finds the button off, leads to what is missing. */
    faults,
    submit,
  };
}

/** "Cash to return ₹7.37", or what the return came to when it only lowers what is owed. */
function settledText({ total, refunded, refundMethod }: ReturnResponse): string {
  if (Number(refunded) === 0) return formatRupeesTrim(total);
  const words =
    refundMethod === "credit" ? "returns.compose.creditToAccount" : "returns.compose.cashToReturn";
  return `${translate(words)} ${formatRupeesTrim(refunded)}`;
}
