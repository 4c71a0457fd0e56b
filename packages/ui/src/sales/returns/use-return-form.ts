import { useState } from "react";
import { useNavigate } from "react-router";
import {
  CreateReturnSchema,
  type RETURN_REASON_OPTIONS,
  type ReturnableBill,
  type ReturnableLine,
  type ReturnReason,
  type ReturnResponse,
} from "#shared/commerce/sales-returns.ts";
import { toMilli } from "#shared/money/paise.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError, errorText } from "#ui/api/errors.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { failedWriteText, wasNotDone } from "#ui/data/once-write.ts";
import { useCreateReturn, useEditReturn } from "#ui/data/sales-returns.ts";
import type { SaveWay } from "#ui/goods/lookups.ts";
import { fullName } from "#ui/goods/names-of.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { translate } from "#ui/i18n/translate.ts";
import { missingFault } from "#ui/kit/fields/faults.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useBookedAccount } from "#ui/kit/payment/booked-account.ts";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { fieldsOf } from "#ui/kit/record/fields.tsx";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatQty, formatRupeesTrim } from "#ui/lib/money-format.ts";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";
import { paiseText, type ReturningQuantities, returnFigures, stillPossible } from "./figures.ts";
import { invoiceAge, isPastWindow, type RefundChoice, refundFields, refundInForce } from "./refund.ts";

type ReasonOption = (typeof RETURN_REASON_OPTIONS)[number];

const isReasonOption = (reason: ReturnReason): reason is ReasonOption => reason !== "amend";

interface ReturnValues {
  /** As texts: what is kept of a half-done return holds no other numbers. */
  quantities: Readonly<Record<string, string>>;
  reason: ReasonOption | "";
  note: string;
  refund: RefundChoice | null;
  moneyAccountId: string | null;
}

const mapped = <From, To>(record: Readonly<Record<string, From>>, change: (value: From) => To) =>
  Object.fromEntries(Object.entries(record).map(([id, value]) => [id, change(value)]));

const valuesOf = (edited: ReturnResponse | undefined): ReturnValues => ({
  quantities: Object.fromEntries(
    edited?.lines.map((line) => [line.billItemId, formatQty(line.quantity)]) ?? [],
  ),
  reason: edited && isReasonOption(edited.reason) ? edited.reason : "",
  note: edited?.note ?? "",
  refund: null,
  moneyAccountId: null,
});

export type ReturnForm = ReturnType<typeof useReturnForm>;

/** A return while it is put together, or while an issued one is `edited`. */
export function useReturnForm(read: ReturnableBill, edited?: ReturnResponse) {
  const navigate = useNavigate();
  const toast = useToast();
  const policy = useBillingPolicy();
  // After a lost answer a later reading may count the very goods that are about to go out again.
  const [sent, setSent] = useState<ReturnableBill | null>(null);
  const bill = sent ?? read;

  const [opened] = useState({ values: valuesOf(edited), edited });
  const draft = useDraft(opened.values, {
    isWorth: ({ quantities, reason, note }) =>
      bill.hasReturnableLines && (Object.keys(quantities).length > 0 || reason !== "" || note !== ""),
    keeps: { as: `return-${edited?.id ?? bill.billId}` },
  });
  const { values, kept } = draft;
  const accountOf = useBookedAccount("out");
  const create = useCreateReturn(agreeOnRefund, kept.tryOf("return"));
  const edit = useEditReturn(agreeOnRefund);

  const modelOf = useModels(bill.lines);
  const quantities = stillPossible(bill.lines, mapped(values.quantities, toMilli));
  const figures = returnFigures(bill, quantities, edited);
  const age = invoiceAge(bill.invoiceDate, businessToday());
  const isTooLate = !edited && isPastWindow(age, policy.returnWindowDays);
  const creditOffered = policy.allowStoreCreditOnReturn && bill.customerId !== null;
  const refund = refundInForce(values.refund, { creditOffered, hasOtherDues: Number(bill.otherDues) > 0 });
  const isCredit = edited ? edited.refundMethod === "credit" : refund !== "cash";
  const reasonFault = policy.requireReasonOnReturn ? missingFault(values.reason) : undefined;

  /** Another counter may have taken money for the invoice since it was read here: no other sum than the one shown is booked. */
  async function agreeOnRefund(): Promise<void> {
    if (sent) return;
    const now = returnFigures(await api.returns.returnable(bill.billId, edited?.id), quantities, edited);
    if (now.toCustomer !== figures.toCustomer) {
      const label = translate(isCredit ? "returns.compose.creditToAccount" : "returns.compose.cashToReturn");
      const sums = { now: paiseText(now.toCustomer), before: paiseText(figures.toCustomer) };
      const text = translate("returns.compose.otherRefund", { label, ...sums });
      throw new ApiError("CONFLICT", text, 409);
    }
    setSent(bill);
  }

  const form = useEditing<ReturnValues, ReturnResponse, SaveWay>(draft, {
    missing() {
      if (figures.lines.length === 0) return { text: translate("returns.compose.noneSelected") };
      return isTooLate ? {} : undefined;
    },
    check: () => ({ reason: reasonFault }),
    async send({ reason, note, moneyAccountId }) {
      const goods = {
        lines: figures.lines.map(({ line, quantity }) => ({ billItemId: line.billItemId, quantity })),
        reason: reason || ("other" as const),
      };
      const noteText = note.trim();
      const write = opened.edited
        ? edit.mutateAsync({ before: opened.edited, now: { ...goods, note: noteText || null } })
        : create.mutateAsync({
            ...goods,
            billId: bill.billId,
            ...refundFields(refund, accountOf("cash", moneyAccountId) ?? null),
            ...(noteText && { note: noteText }),
          });
      return write.catch((failure) => {
        if (wasNotDone(failure)) setSent(null);
        throw failure;
      });
    },
    failure: (failure) => (edited ? errorText : failedWriteText)(failure, "returns.compose.failed"),
    done(made) {
      // The cashier now counts out what is paid back, which is no longer on the screen.
      const what = edited ? translate("returns.compose.updated") : settledText(made);
      toast({ tone: "success", message: `${made.returnNumber} · ${what}` });
      return edited ? RETURN_ROUTES.detailFor(made.id) : RETURN_ROUTES.list;
    },
  });

  return {
    ...form,
    bill,
    edited,
    quantities,
    nameOf: (line: ReturnableLine) => fullName({ name: line.itemName, model: modelOf(line) }),
    /** While the return is being saved, the screen shows what is booked: the cashier counts out the money by it. */
    setQuantities: (changed: ReturningQuantities) =>
      form.isBusy || form.change({ quantities: mapped(changed, quantityText) }),
    field: fieldsOf({
      form,
      record: CreateReturnSchema,
      textsOf: (name) => ({
        label: translate("returns.compose.reason"),
        guide: `returns.return-composer.${name}`,
      }),
    }),
    refund,
    figures,
    creditOffered,
    isCredit,
    isReasonRequired: policy.requireReasonOnReturn,
    /** Set when the shop takes back nothing of an invoice this old. */
    lateBy: isTooLate ? { days: policy.returnWindowDays, age: age ?? 0 } : null,
    /** The key, which finds the button off, leads to what is missing. */
    canSave: form.canSave && !reasonFault,
    close: () => void navigate(edited ? RETURN_ROUTES.detailFor(edited.id) : RETURN_ROUTES.list),
  };
}

/** "Cash to return ₹7.37", or what the return came to when it only lowers what is owed. */
function settledText({ total, refunded, refundMethod }: ReturnResponse): string {
  if (Number(refunded) === 0) return formatRupeesTrim(total);
  const words =
    refundMethod === "credit" ? "returns.compose.creditToAccount" : "returns.compose.cashToReturn";
  return `${translate(words)} ${formatRupeesTrim(refunded)}`;
}
