/*
 * Records the payment of a pending expense: the day, the method, the account and an optional
 * reference. The fields start from what the expense already holds, and the amount is shown but
 * can't be changed. Submitting checks the date, works out the account and sends one mutation; the
 * same mutation object goes to the dialog as its booking. The dialog closes itself only after a
 * success.
 */
import { useState } from "react";
import type { ExpenseResponse } from "#shared/accounting/expenses.ts";
import { useDay } from "#ui/data/day.ts";
import { useSettleExpense } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DateField } from "#ui/kit/dates/date-field.tsx";
import { missingFault, useFaults } from "#ui/kit/fields/faults.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useBookedAccount } from "#ui/kit/payment/booked-account.ts";
import { BookingDialog, ReferenceField } from "#ui/kit/payment/booking-dialog.tsx";
import { MoneyAccountSelect } from "#ui/kit/payment/money-account-select.tsx";
import { PaymentAmountHeader } from "#ui/kit/payment/payment-dialog-parts.tsx";
import { PaymentMethodField } from "#ui/kit/payment/payment-method-field.tsx";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";

/**
 * Stem of the guide ids: the date, method and account add a suffix with a hyphen, while the dialog
 * and reference field get it as it is.
 */
const GUIDE = "expenses.expense-list.pay-modal";

/** Settles an expense that was booked as owed. */
export function PayExpenseDialog({ expense, onClose }: { expense: ExpenseResponse; onClose: () => void }) {
  const { shown: date, choose: setDate } = useDay();
  const [method, setMethod] = useState(expense.paymentMethod);
  // May be null. What is finally sent comes from `accountOf`, not straight from this state.
  const [accountId, setAccountId] = useState(expense.paidFromAccountId);
  const [reference, setReference] = useState(expense.referenceNumber ?? "");
  // Settles at submit time which account goes with the method and the choice made. If it gives
  // none, null is sent in place of undefined, so the key stays in the request.
  const accountOf = useBookedAccount("out");
  const settle = useSettleExpense();
  const toast = useToast();

  // Only the date can hold up the payment here; a reference of nothing but spaces is simply sent
  // as null.
  const faults = useFaults({ date: missingFault(date) });
  // `canSave` comes first, and when it returns false the mutation isn't started.
  const submit = () =>
    faults.canSave() &&
    settle.mutate(
      {
        id: expense.id,
        input: {
          paymentDate: date,
          paymentMethod: method,
          paidFromAccountId: accountOf(method, accountId) ?? null,
          referenceNumber: reference.trim() || null,
        },
      },
      {
        // Skipped when the call fails, so the dialog stays open with the entries still in place.
        onSuccess: () => {
          toast({ tone: "success", message: translate("expenses.payModal.done") });
          onClose();
        },
      },
    );

  return (
    <BookingDialog
      title={translate("expenses.payModal.title")}
      header={
        <PaymentAmountHeader
          label={translate("expenses.payModal.payingLabel")}
          mono
          title={expense.reference}
          subtitle={expense.description}
          amount={formatRupeesTrim(expense.totalAmount)}
          caption={translate("words.amount")}
        />
      }
      posting={translate("expenses.payModal.posting")}
      submitLabel={translate("expenses.payModal.submit")}
      booking={settle}
      errorKey="expenses.payModal.error"
      guide={GUIDE}
      onSubmit={submit}
      onClose={onClose}
    >
      <div ref={faults.fieldsRef} className="grid grid-cols-2 items-start gap-3">
        <DateField
          required
          label={translate("expenses.payModal.date")}
          error={faults.shown.date}
          books
          value={date}
          onChange={setDate}
          guide={`${GUIDE}-date`}
        />
        <PaymentMethodField
          label={translate("expenses.payModal.method")}
          value={method}
          onChange={(chosen) => {
            // The account is cleared along with the method, since the one chosen before was picked
            // for another method. Changing from one method to another and back doesn't restore it.
            setMethod(chosen);
            setAccountId(null);
          }}
          guide={`${GUIDE}-method`}
        />
      </div>
      <MoneyAccountSelect
        direction="out"
        method={method}
        value={accountId}
        onChange={setAccountId}
        guide={`${GUIDE}-paid-from`}
      />
      <ReferenceField value={reference} onChange={setReference} guide={GUIDE} />
    </BookingDialog>
  );
}
