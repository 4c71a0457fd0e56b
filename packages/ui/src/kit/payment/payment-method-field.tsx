import { EXPENSE_PAYMENT_METHODS, type ExpensePaymentMethod } from "#shared/accounting/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Options, SelectField } from "#ui/kit/fields/select-field.tsx";

export const PaymentMethodOptions = () => (
  <Options of={EXPENSE_PAYMENT_METHODS} text={(method) => translate(`expenses.payment.${method}`)} />
);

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
