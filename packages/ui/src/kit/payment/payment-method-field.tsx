import { EXPENSE_PAYMENT_METHODS, type ExpensePaymentMethod } from "#shared/accounting/expenses.ts";
import { EXPENSE_PAYMENT_LABELS } from "#ui/data/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectField } from "#ui/kit/fields/select-field.tsx";

export const PaymentMethodOptions = () =>
  EXPENSE_PAYMENT_METHODS.map((method) => (
    <option key={method} value={method}>
      {translate(EXPENSE_PAYMENT_LABELS[method])}
    </option>
  ));

interface PaymentMethodFieldProps {
  label: string;
  value: ExpensePaymentMethod;
  /** Another method has another usual account. */
  onChange: (method: ExpensePaymentMethod) => void;
  guide?: string;
}

/** How the shop pays what it owes. */
export const PaymentMethodField = ({ label, value, onChange, guide }: PaymentMethodFieldProps) => (
  <SelectField
    required
    label={label}
    value={value}
    onChange={(chosen) => onChange(EXPENSE_PAYMENT_METHODS.find((known) => known === chosen) ?? value)}
    guide={guide}
  >
    <PaymentMethodOptions />
  </SelectField>
);
