import { EXPENSE_PAYMENT_METHODS, RECURRENCE_FREQUENCIES } from "#shared/accounting/expenses.ts";
import { EXPENSE_PAYMENT_LABELS } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "./labels.ts";

export const PaymentMethodOptions = () =>
  EXPENSE_PAYMENT_METHODS.map((method) => (
    <option key={method} value={method}>
      {translate(EXPENSE_PAYMENT_LABELS[method])}
    </option>
  ));

export const FrequencyOptions = () =>
  RECURRENCE_FREQUENCIES.map((frequency) => (
    <option key={frequency} value={frequency}>
      {translate(RECURRENCE_FREQUENCY_LABELS[frequency])}
    </option>
  ));
