import type { DocumentExtrasResponse } from "#shared/commerce/document-fields.ts";
import type { DispatchField } from "#ui/documents/bill-details.ts";
import { type FieldValue, type FieldValues, hasFieldValue } from "./field-values.ts";
import { trimOrNull } from "./party.ts";

/** What a bill tells of the transport of the goods, and the shop's own fields. */
export interface BillExtrasForm {
  dispatch: Readonly<Record<DispatchField, string>>;
  custom: FieldValues;
}

const dispatchFields = <Value>(value: (field: DispatchField) => Value) => ({
  ewayBillNumber: value("ewayBillNumber"),
  transporterName: value("transporterName"),
  vehicleNumber: value("vehicleNumber"),
  lrNumber: value("lrNumber"),
});

export const blankBillExtras: BillExtrasForm = { dispatch: dispatchFields(() => ""), custom: {} };

export function billExtrasForm(
  saved: Pick<DocumentExtrasResponse, DispatchField | "customFields">,
): BillExtrasForm {
  const custom = saved.customFields.map(({ key, value }): [string, FieldValue] => {
    if (Array.isArray(value)) return [key, Object.fromEntries(value.map((part) => [part.key, part.value]))];
    return [key, typeof value === "boolean" ? value : String(value)];
  });
  return { dispatch: dispatchFields((field) => saved[field] ?? ""), custom: Object.fromEntries(custom) };
}

/** The custom fields go as a whole: the server keeps none that is left out. */
export function billExtrasPayload({ dispatch, custom }: BillExtrasForm) {
  const filled = Object.entries(custom).filter(([, value]) => hasFieldValue(value));
  return {
    ...dispatchFields((field) => trimOrNull(dispatch[field])),
    customFields: Object.fromEntries(
      filled.map(([key, value]) => [key, typeof value === "string" ? value.trim() : value]),
    ),
  };
}
