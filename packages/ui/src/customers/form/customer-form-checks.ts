import {
  type CreateCustomer,
  CreateCustomerSchema,
  REQUIRABLE_CUSTOMER_FIELDS,
  UpdateCustomerSchema,
} from "#shared/commerce/customers.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { changedFields } from "#ui/kit/record/changes.ts";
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
export function checkCustomer(
  values: CustomerFormValues,
  before: CreateCustomer | undefined,
  rules: FieldRules,
  hasTiers: boolean,
) {
  const now = customerFromForm(values);
  const request = {
    schema: before ? UpdateCustomerSchema : CreateCustomerSchema,
    request: before ? changedFields(before, now) : now,
    values: { ...values },
    settable: REQUIRABLE_CUSTOMER_FIELDS.filter((field) => hasTiers || field !== "defaultPriceTierId"),
    words: WORDS,
  };
  return partyFaults(request, rules);
}
