import {
  type CreateCustomer,
  CreateCustomerSchema,
  REQUIRABLE_CUSTOMER_FIELDS,
  UpdateCustomerSchema,
} from "#shared/commerce/customers.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { partyFaults } from "#ui/parties/faults.ts";
import { type CustomerFormValues, customerFromForm } from "./customer-form-values.ts";

const WORDS = {
  phone: "customers.form.phoneInvalid",
  email: "customers.form.emailInvalid",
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
