import type { CreateCustomer, CustomerResponse } from "#shared/commerce/customers.ts";
import { ADDRESS_FIELDS, BILL_PAYMENT_MODES } from "#shared/commerce/fields.ts";
import { pincodeText } from "#ui/kit/fields/text-readers.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { textsOf, textsToSend } from "#ui/parties/record-texts.ts";

const TEXTS = [
  "email",
  "companyName",
  "gstin",
  "defaultPriceTierId",
  ...ADDRESS_FIELDS,
  "openingBalance",
  "creditLimit",
  "notes",
] as const;

type Text = (typeof TEXTS)[number] | "name" | "phone" | "defaultPaymentMode";

/** What the form holds, as typed. */
export interface CustomerFormValues extends Record<Text, string> {
  tags: string[];
}

export const CUSTOMER_FORM_DEFAULTS: CustomerFormValues = {
  ...textsOf(TEXTS),
  name: "",
  phone: "",
  defaultPaymentMode: "",
  tags: [],
};

export const customerFormValues = (customer: CustomerResponse): CustomerFormValues => ({
  ...textsOf(TEXTS, customer),
  name: customer.name,
  phone: customer.phone ?? "",
  defaultPaymentMode: customer.defaultPaymentMode ?? "",
  openingBalance: tidyAmountText(customer.openingBalance),
  creditLimit: tidyAmountText(customer.creditLimit),
  tags: customer.tags.map(({ name }) => name),
});

export const customerFromForm = (values: CustomerFormValues): CreateCustomer => ({
  ...textsToSend(TEXTS, { ...values, pincode: pincodeText(values.pincode) }),
  name: values.name.trim(),
  phone: values.phone.trim(),
  defaultPaymentMode: BILL_PAYMENT_MODES.find((mode) => mode === values.defaultPaymentMode) ?? null,
  tags: values.tags,
});
