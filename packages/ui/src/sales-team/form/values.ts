/*
 * Converts a salesperson between the server's record, the form's values and the request that saves
 * it. The check runs on the same converted input that a save sends, so texts are trimmed and the
 * pincode is read before the schemas see them.
 */
import { ADDRESS_FIELDS } from "#shared/commerce/fields.ts";
import {
  type CreateSalesperson,
  CreateSalespersonSchema,
  REQUIRABLE_SALESPERSON_FIELDS,
  type SalespersonResponse,
  type SalespersonStatus,
  UpdateSalespersonSchema,
} from "#shared/commerce/salespersons.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { pincodeText } from "#ui/kit/fields/text-readers.ts";
import { partyFaults } from "#ui/parties/faults.ts";
import { textsOf, textsToSend } from "#ui/parties/record-texts.ts";

/**
 * These fields pass through the shared text helpers for defaults, loading and sending. Name and
 * phone are written out in each of the three places, so another field outside this list would need
 * the same.
 */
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

export const salespersonToValues = (person: SalespersonResponse): SalespersonFormValues => ({
  ...textsOf(TEXTS, person),
  name: person.name,
  phone: person.phone,
  status: person.status,
});

/**
 * Translation keys for faults in these three fields, handed to partyFaults with the schemas.
 */
const WORDS = {
  phone: "common.phoneInvalid",
  email: "common.emailInvalid",
  pincode: "salespersons.form.pincodeInvalid",
} as const;

/** What is wrong in the form; all of it stands on the first tab. */
export const checkSalesperson = (
  values: SalespersonFormValues,
  before: CreateSalesperson | undefined,
  rules: FieldRules,
) =>
  partyFaults(
    {
      create: CreateSalespersonSchema,
      update: UpdateSalespersonSchema,
      before,
      now: salespersonInput(values, before !== undefined),
      values: { ...values },
      settable: REQUIRABLE_SALESPERSON_FIELDS,
      words: WORDS,
    },
    rules,
  );

/** The status of a new salesperson is given. */
export const salespersonInput = (values: SalespersonFormValues, isEdit: boolean): CreateSalesperson => ({
  ...textsToSend(TEXTS, { ...values, pincode: pincodeText(values.pincode) }),
  name: values.name.trim(),
  phone: values.phone.trim(),
  ...(isEdit && { status: values.status }),
});
