import {
  type CreateSupplier,
  CreateSupplierSchema,
  REQUIRABLE_SUPPLIER_FIELDS,
  UpdateSupplierSchema,
} from "#shared/commerce/suppliers.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { partyFaults } from "#ui/parties/faults.ts";
import { isTyped, type SupplierFormValues, supplierFormToInput } from "./values.ts";

/** The form has no category, and its contact persons are no single field. */
const SETTABLE_FIELDS = REQUIRABLE_SUPPLIER_FIELDS.filter(
  (field) => field !== "category" && field !== "contactPersons",
);
export type SettableField = (typeof SETTABLE_FIELDS)[number];

const WORDS = { phone: "suppliers.form.phoneInvalid", email: "suppliers.form.emailInvalid" } as const;

/** What is wrong with a new supplier, or with what was changed of a stored one. */
export function checkSupplier(
  values: SupplierFormValues,
  before: CreateSupplier | undefined,
  rules: FieldRules,
): Record<string, string> {
  const request = {
    create: CreateSupplierSchema,
    update: UpdateSupplierSchema,
    before,
    now: supplierFormToInput(values, before !== undefined),
    values: { ...values },
    settable: SETTABLE_FIELDS,
    words: WORDS,
  };
  const faults = Object.entries(partyFaults(request, rules));
  return Object.fromEntries(faults.map(([field, fault]) => [placeInForm(field, values), fault]));
}

/** Empty rows are not sent: the request counts without them. */
function placeInForm(field: string, values: SupplierFormValues): string {
  const [list, row, part] = field.split(".");
  if (part === undefined || (list !== "contactPersons" && list !== "customFields")) return field;
  const sent = [...values[list].entries()].filter(([, typed]) => isTyped({ ...typed }));
  return `${list}.${sent[Number(row)]?.[0]}.${part}`;
}
