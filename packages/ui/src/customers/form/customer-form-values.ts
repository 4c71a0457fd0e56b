import { BUYER_FIELDS } from "#shared/commerce/buyer-copies.ts";
import {
  type CreateCustomer,
  CreateCustomerSchema,
  type CustomerResponse,
  REQUIRABLE_CUSTOMER_FIELDS,
  UpdateCustomerSchema,
} from "#shared/commerce/customers.ts";
import { BILL_PAYMENT_MODES } from "#shared/commerce/fields.ts";
import { stateOf } from "#shared/documents/gst-states.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { pincodeText } from "#ui/kit/fields/text-readers.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { partyFaults } from "#ui/parties/faults.ts";
import { textsOf, textsToSend } from "#ui/parties/record-texts.ts";

const WORDS = {
  phone: "common.phoneInvalid",
  email: "common.emailInvalid",
  gstin: "customers.form.gstinInvalid",
  pincode: "customers.form.pincodeInvalid",
  creditLimit: "customers.form.moneyInvalid",
  openingBalance: "customers.form.moneyInvalid",
} as const satisfies Partial<Record<keyof CustomerFormValues, TextKey>>;

/** What is wrong with a new customer, or with what was changed of a stored one. */
export const checkCustomer = (
  values: CustomerFormValues,
  before: CreateCustomer | undefined,
  rules: FieldRules,
  hasTiers: boolean,
) =>
  partyFaults(
    {
      create: CreateCustomerSchema,
      update: UpdateCustomerSchema,
      before,
      now: customerFromForm(values),
      values: { ...values },
      settable: REQUIRABLE_CUSTOMER_FIELDS.filter((field) => hasTiers || field !== "defaultPriceTierId"),
      words: WORDS,
    },
    rules,
  );

const TEXTS = [
  ...BUYER_FIELDS,
  "companyName",
  "defaultPriceTierId",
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

/** Tax goes by the state that a GSTIN names, also where the shop has switched that field off. */
export const customerState = ({ gstin, state }: Pick<CustomerFormValues, "gstin" | "state">) =>
  stateOf({ gstin })?.name ?? state;

export const customerFromForm = (values: CustomerFormValues): CreateCustomer => ({
  ...textsToSend(TEXTS, {
    ...values,
    state: customerState(values),
    pincode: pincodeText(values.pincode),
  }),
  name: values.name.trim(),
  phone: values.phone.trim(),
  defaultPaymentMode: BILL_PAYMENT_MODES.find((mode) => mode === values.defaultPaymentMode) ?? null,
  tags: values.tags,
});
