import { Phone } from "#shared/commerce/fields.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { SupplierFormValues } from "./values.ts";

/** The fields that the shop's settings can ask for, in the order in which they stand. */
const SETTABLE_FIELDS = [
  "email",
  "website",
  "companyName",
  "gstin",
  "tags",
  "notes",
  "addressLine1",
  "addressLine2",
  "area",
  "city",
  "state",
  "pincode",
  "country",
] as const;
export type SettableField = (typeof SETTABLE_FIELDS)[number];

export type SupplierFormErrors = Partial<Record<SettableField | "name" | "phone", string>>;

/** What is wrong in the form, also on a tab that is not open. All of it stands on the first one. */
export function checkSupplier(values: SupplierFormValues, rules: FieldRules): SupplierFormErrors {
  const errors: SupplierFormErrors = {};
  const phone = values.phone.trim();
  if (!values.name.trim()) errors.name = translate("common.required");
  if (!phone) errors.phone = translate("common.required");
  else if (!Phone.safeParse(phone).success) errors.phone = translate("suppliers.form.phoneInvalid");
  for (const field of SETTABLE_FIELDS) {
    const verdict = !rules.isShown(field) || rules.requiredRule(field)(values[field]);
    if (typeof verdict === "string") errors[field] = verdict;
  }
  const email = values.email.trim();
  if (email && rules.isShown("email") && !/^\S+@\S+\.\S+$/.test(email)) {
    errors.email = translate("suppliers.form.emailInvalid");
  }
  return errors;
}
