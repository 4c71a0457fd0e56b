/*
 * Takes the details of a commission payout and books it. The chosen payee decides which balance is
 * read, payable turns that balance and the typed text into the amount that may be paid, and submit
 * sends the result. Changing the payee drops the typed amount, and changing the method drops the
 * chosen account. When the answer to a payout was lost, the same payout may be sent again even
 * though the balance no longer allows it.
 */
import { useState } from "react";
import type { ExpensePaymentMethod } from "#shared/accounting/expenses.ts";
import { paiseOrZero, toPaise } from "#shared/money/paise.ts";
import { api } from "#ui/api/endpoints.ts";
import { type CommissionPayout, useCommissionBalance, usePayCommission } from "#ui/data/commission.ts";
import { useDay } from "#ui/data/day.ts";
import { wasNotDone } from "#ui/data/once-write.ts";
import { useReadNow } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { aheadNote, missingFault, useFaults } from "#ui/kit/fields/faults.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useBookedAccount } from "#ui/kit/payment/booked-account.ts";
import { BookingDialog } from "#ui/kit/payment/booking-dialog.tsx";
import { MoneyAccountSelect } from "#ui/kit/payment/money-account-select.tsx";
import { PaymentMethodField } from "#ui/kit/payment/payment-method-field.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { CommissionBalanceBox } from "./balance-box.tsx";
import { payable } from "./payable.ts";
import { SalespersonSelect } from "./salesperson-select.tsx";

const GUIDE = "commission.pay-modal";

interface CommissionPayDialogProps {
  /** Null to be chosen in the dialog. */
  salespersonId: string | null;
  /**
   * Called after a successful payout as well as when the dialog is dismissed.
   */
  onClose: () => void;
}

/** Pays a salesperson up to what they have earned. */
export function CommissionPayDialog({ salespersonId, onClose }: CommissionPayDialogProps) {
  // The empty string stands for nobody, as in SalespersonSelect. The prop sets only the first
  // value; a later change of it would not reach an open dialog.
  const [payee, setPayee] = useState(salespersonId ?? "");
  // Null means untouched, and the field then shows the whole sum owed. An emptied field is "" and
  // not null, so it stays empty instead of filling up again under the user's hands.
  const [typed, setTyped] = useState<string | null>(null);
  const [method, setMethod] = useState<ExpensePaymentMethod>("cash");
  // Null until an account is picked; submit hands it to accountOf together with the method.
  const [accountId, setAccountId] = useState<string | null>(null);
  const { shown: date, choose: setDate } = useDay();
  const accountOf = useBookedAccount("out");
  const [memo, setMemo] = useState("");
  const owed = useCommissionBalance(payee);
  // Undefined while there is no answer. payable treats that as "0.00", so nothing is owed, the
  // amount field is switched off and a first payout cannot be submitted.
  const balance = owed.data;
  // The choice of people says so itself.
  const isListMissing = useReadNow(api.commission.balances).isLoadingError;
  // With 234.50 owed and nothing typed, the amount is "234.50". Typing "300" makes the amount null
  // and sets isOverLimit.
  const { text, isOwed, isFull, isOverLimit, limit, amount } = payable(balance, typed);
  const pay = usePayCommission();
  // Its answer was lost, and what is owed now knows it already: sent again as it stands, it says that it was paid.
  const unheard = pay.isError && !wasNotDone(pay.error) ? pay.variables : undefined;
  // True while the form still holds the payout whose answer was lost. The payee must be the same,
  // and the amounts are compared in paise, so "234.5" matches "234.50". When nothing is owed any
  // more the field is switched off, so the amount is not compared. Without a lost answer the left
  // side is undefined, which never equals the payee's string.
  const isAsSent =
    unheard?.salespersonId === payee && (!isOwed || paiseOrZero(text) === toPaise(unheard.amount));
  // Say 500.00 was owed, 300.00 was sent and the answer was lost. If the balance has since fallen
  // to 200.00, payable finds the typed 300 over the limit and gives null. The amount is then taken
  // from the payout that was sent, so that the repeat is the same as the first.
  const paid = isAsSent ? unheard.amount : amount;
  const toast = useToast();
  // A null amount counts as a fault. For the date, a missing one is reported first, and only a
  // date that is there is checked for lying ahead.
  const faults = useFaults({
    amount: paid === null ? translate("expenses.form.amountInvalid") : undefined,
    date: missingFault(date) ?? aheadNote(date),
  });

  // The test of paid against null also narrows its type, as the payout needs a string.
  function submit() {
    if (!faults.canSave() || paid === null) return;
    // When this comes out empty, the payout carries no paidFromAccountId at all. The memo is
    // treated alike: one made up of spaces is left out, and any other is sent trimmed.
    const paidFromAccountId = accountOf(method, accountId);
    const payout: CommissionPayout = {
      salespersonId: payee,
      amount: paid,
      paymentMethod: method,
      paidAt: date,
      ...(paidFromAccountId && { paidFromAccountId }),
      ...(memo.trim() && { memo: memo.trim() }),
    };
    // The dialog closes on success only. After a failure it stays open with its fields as they
    // were, and the error and variables kept in pay are what the check for a lost answer reads.
    pay.mutate(payout, {
      onSuccess: () => {
        toast({ tone: "success", message: translate("commission.payModal.done") });
        onClose();
      },
    });
  }

  return (
    <BookingDialog
      title={translate("commission.ledger.payCommission")}
      header={
        <>
          <FormField required label={translate("words.salesperson")}>
            {(field) => (
              <SalespersonSelect
                {...field}
                value={payee}
                onChange={(chosen) => {
                  setPayee(chosen);
                  // The typed amount was meant for the previous payee. Back at null, the field
                  // offers what the new one is owed.
                  setTyped(null);
                }}
                guide={`${GUIDE}.salesperson`}
              />
            )}
          </FormField>
          {balance && <CommissionBalanceBox balance={balance} />}
          {owed.isLoadingError && !isListMissing && <LoadFailed error={owed.error} refetch={owed.refetch} />}
        </>
      }
      posting={translate("commission.payModal.posting")}
      submitLabel={translate("commission.ledger.pay")}
      canSubmit={isAsSent || (isOwed && !isOverLimit)}
      booking={pay}
      errorKey="commission.payModal.error"
      guide={{ cancel: `${GUIDE}.cancel`, submit: `${GUIDE}.submit` }}
      onSubmit={submit}
      onClose={onClose}
    >
      <div ref={faults.fieldsRef} className="contents">
        <FormField
          required
          label={translate("words.amount")}
          error={
            isOverLimit && !isAsSent
              ? translate("commission.payModal.overLimit", { amount: formatRupees(limit) })
              : faults.shown.amount
          }
        >
          {(field) => (
            <div className="flex items-center gap-2">
              <RupeeInput
                // Mounted anew once something is owed: switched off, it could not take the focus.
                key={String(isOwed)}
                // A field in which somebody types keeps the cursor.
                autoFocus={isOwed && !document.activeElement?.matches("[aria-modal] :is(input, textarea)")}
                {...field}
                className="text-right"
                disabled={!isOwed}
                value={text}
                onFocus={(event) => event.target.select()}
                onChange={(event) => setTyped(event.target.value)}
                guide={`${GUIDE}.amount`}
              />
              <Button
                variant="ghost"
                disabled={!isOwed || isFull}
                onClick={() => setTyped(limit)}
                guide={`${GUIDE}.pay-full`}
              >
                {translate("commission.payModal.payFull")}
              </Button>
            </div>
          )}
        </FormField>
        <div className="grid grid-cols-2 items-start gap-3">
          <PaymentMethodField
            label={translate("commission.payModal.method")}
            value={method}
            onChange={(chosen) => {
              setMethod(chosen);
              // The account was picked under the previous method, and the choice of accounts
              // depends on the method, so the pick does not carry over.
              setAccountId(null);
            }}
            guide={`${GUIDE}.method`}
          />
          <FormField required label={translate("commission.payModal.date")} error={faults.shown.date}>
            {(field) => (
              <DateInput {...field} books value={date} onChange={setDate} guide={`${GUIDE}.date`} />
            )}
          </FormField>
        </div>
      </div>
      <MoneyAccountSelect
        direction="out"
        method={method}
        value={accountId}
        onChange={setAccountId}
        guide={`${GUIDE}.paid-from`}
      />
      <TextField
        label={translate("commission.payModal.memo")}
        optionalNote={translate("common.optionalNote")}
        maxLength={500}
        value={memo}
        placeholder={translate("commission.payModal.memoPlaceholder")}
        onChange={setMemo}
        guide={`${GUIDE}.memo`}
      />
    </BookingDialog>
  );
}
