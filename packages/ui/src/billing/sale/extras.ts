import { DISPATCH_FIELDS, type DispatchField, type PaperDetails } from "#shared/commerce/document-fields.ts";
import { recordOf } from "#shared/rules/record-of.ts";
import { trimOrNull } from "./buyer.ts";
import { type FieldValue, type FieldValues, hasFieldValue } from "./field-values.ts";

/** What a bill tells of the transport of the goods, and the shop's own fields. */
export interface BillExtrasForm {
  dispatch: Readonly<Record<DispatchField, string>>;
  custom: FieldValues;
}

export const blankBillExtras: BillExtrasForm = { dispatch: recordOf(DISPATCH_FIELDS, () => ""), custom: {} };

export function billExtrasForm(saved: Pick<PaperDetails, DispatchField | "customFields">): BillExtrasForm {
  const custom = saved.customFields.map(({ key, value }): [string, FieldValue] => {
    if (Array.isArray(value)) return [key, Object.fromEntries(value.map((part) => [part.key, part.value]))];
    return [key, typeof value === "boolean" ? value : String(value)];
  });
  return {
    dispatch: recordOf(DISPATCH_FIELDS, (field) => saved[field] ?? ""),
    custom: Object.fromEntries(custom),
  };
}

/** The custom fields go as a whole: the server keeps none that is left out. */
export function billExtrasPayload({ dispatch, custom }: BillExtrasForm) {
  const filled = Object.entries(custom).filter(([, value]) => hasFieldValue(value));
  return {
    ...recordOf(DISPATCH_FIELDS, (field) => trimOrNull(dispatch[field])),
    customFields: Object.fromEntries(
      filled.map(([key, value]) => [key, typeof value === "string" ? value.trim() : value]),
    ),
  };
}
