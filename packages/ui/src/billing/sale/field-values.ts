import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import { addressFieldParts, type CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { toFiniteNumber } from "#shared/rules/formula.ts";

/** A custom field's value while it is edited: an address holds its parts by name. */
export type FieldValue = string | boolean | Readonly<Record<string, string>>;
export type FieldValues = Readonly<Record<string, FieldValue>>;

export function hasFieldValue(value: FieldValue | null | undefined): boolean {
  if (typeof value === "boolean") return true;
  if (typeof value === "string") return value.trim() !== "";
  return Object.values(value ?? {}).some((part) => part.trim() !== "");
}

export type MissingField = Pick<CustomFieldDefResponse, "key" | "label">;

export const missingRequiredFields = (
  definitions: readonly (MissingField & Pick<CustomFieldDefResponse, "isRequired" | "fieldType">)[],
  values: FieldValues,
): MissingField[] =>
  definitions.filter(
    ({ key, isRequired, fieldType }) => isRequired && fieldType !== "boolean" && !hasFieldValue(values[key]),
  );

/** What was typed into fields whose definitions nobody knows here, by their keys: it belongs to the document all the same. */
export const undefinedFields = (values: FieldValues): DocumentCustomField[] =>
  Object.entries(values).flatMap(([key, value]): DocumentCustomField[] => {
    if (!hasFieldValue(value)) return [];
    if (typeof value === "boolean") return [{ key, label: key, fieldType: "boolean", value }];
    if (typeof value === "string") return [{ key, label: key, fieldType: "text", value: value.trim() }];
    const parts = Object.entries(value).map(([part, text]) => ({ key: part, label: part, value: text }));
    return [{ key, label: key, fieldType: "address", value: parts }];
  });

/** The value as a document keeps it, with the field's label of today; null when there is none. */
export function documentField(
  definition: CustomFieldDefResponse,
  given: FieldValue | undefined,
): DocumentCustomField | null {
  if (given === undefined || !hasFieldValue(given)) return null;
  const { key, label, fieldType, options } = definition;
  if (typeof given === "object") {
    const value = addressFieldParts(options ?? [], given);
    return value && { key, label, fieldType, value };
  }
  const value = fieldType === "number" ? (toFiniteNumber(given) ?? given) : given;
  return { key, label, fieldType, value };
}
