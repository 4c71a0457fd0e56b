import { ADDRESS_FIELDS, Phone } from "#shared/commerce/fields.ts";
import type {
  CreateSalesperson,
  SalespersonResponse,
  SalespersonStatus,
} from "#shared/commerce/salespersons.ts";
import { REQUIRABLE_SALESPERSON_FIELDS } from "#shared/commerce/salespersons.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { PARTY_DRAFT_FIELDS } from "#ui/data/party-draft.ts";
import { translate } from "#ui/i18n/translate.ts";
import { isEmailAddress, pincodeText } from "#ui/kit/fields/typed.ts";
import { textsOf, textsToSend } from "#ui/parties/record-texts.ts";

const TEXTS = ["code", "email", "joiningDate", ...ADDRESS_FIELDS, "notes", "commissionPlanId"] as const;
type TextField = (typeof TEXTS)[number] | "name" | "phone";

export interface SalespersonFormValues extends Record<TextField, string> {
  status: SalespersonStatus;
}

export const SALESPERSON_FORM_DEFAULTS: SalespersonFormValues = {
  ...textsOf(TEXTS),
  name: "",
  phone: "",
  status: "active",
};

/** What another party's form can hand on. */
export const SALESPERSON_DRAFT_KEYS = PARTY_DRAFT_FIELDS.filter((field) => field !== "gstin");

export const salespersonToValues = (person: SalespersonResponse): SalespersonFormValues => ({
  ...textsOf(TEXTS, person),
  name: person.name,
  phone: person.phone,
  status: person.status,
});

type SalespersonFormErrors = Partial<Record<TextField, string>>;

const FORMS = {
  email: [isEmailAddress, "salespersons.form.emailInvalid"],
  pincode: [(text: string) => /^\d{6}$/.test(pincodeText(text)), "salespersons.form.pincodeInvalid"],
} as const;

/** What is wrong in the form; all of it stands on the first tab. */
export function checkSalesperson(values: SalespersonFormValues, rules: FieldRules): SalespersonFormErrors {
  const errors: SalespersonFormErrors = {};
  const phone = values.phone.trim();
  if (!values.name.trim()) errors.name = translate("common.required");
  if (!phone) errors.phone = translate("common.required");
  else if (!Phone.safeParse(phone).success) errors.phone = translate("customers.form.phoneInvalid");
  for (const field of REQUIRABLE_SALESPERSON_FIELDS) {
    if (!rules.isShown(field)) continue;
    const verdict = rules.requiredRule(field)(values[field]);
    if (typeof verdict === "string") errors[field] = verdict;
  }
  for (const field of ["email", "pincode"] as const) {
    const [isWhole, message] = FORMS[field];
    const typed = values[field].trim();
    if (typed && rules.isShown(field) && !isWhole(typed)) errors[field] = translate(message);
  }
  return errors;
}

/** The status of a new salesperson is given. */
export const salespersonInput = (values: SalespersonFormValues, isEdit: boolean): CreateSalesperson => ({
  ...textsToSend(TEXTS, { ...values, pincode: pincodeText(values.pincode) }),
  name: values.name.trim(),
  phone: values.phone.trim(),
  ...(isEdit && { status: values.status }),
});
