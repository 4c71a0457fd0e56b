import { CreateSupplierSchema } from "#shared/commerce/suppliers.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { fieldsOf, type RecordForm } from "#ui/kit/record/fields.tsx";
import type { SupplierFormValues } from "./values.ts";

export type SupplierFormControl = RecordForm<SupplierFormValues>;

const GUIDES: Partial<Record<string, string>> = {
  name: "name-input",
  code: "code-input",
  phone: "phone-input",
  email: "email-input",
  website: "website-input",
  companyName: "company-input",
  gstin: "gstin-input",
  tags: "tags-input",
  notes: "notes-input",
  addressLine1: "address1-input",
  area: "area-input",
  city: "city-input",
  state: "state-select",
  bankName: "bank-name-input",
  accountNumber: "account-number-input",
  ifscCode: "ifsc-input",
  upiId: "upi-input",
  creditDays: "credit-days-input",
  defaultPaymentMode: "payment-mode-select",
  minimumOrderValue: "min-order-input",
};

/** The supplier's fields by their names; with `rules`, those that the shop can switch off or ask for. */
export const supplierFields = (form: SupplierFormControl, rules?: FieldRules) =>
  fieldsOf({
    form,
    ...(rules && { rules }),
    record: CreateSupplierSchema,
    textsOf: (name: string) => ({
      label: translate(`suppliers.form.${name}`),
      placeholder: findText(`suppliers.form.${name}Placeholder`),
      guide: GUIDES[name] && `suppliers.supplier-form.${GUIDES[name]}`,
    }),
  });
