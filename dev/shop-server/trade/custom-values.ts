/*
 * Works with the shop's own fields on a record: it computes the formula fields from the record's
 * figures and typed values, strips formula keys from typed input, and refuses a record that lacks
 * a required value. The evaluation and the check both read only active definitions, so a field
 * that is switched off is neither worked out nor demanded.
 */
import type { DocumentCustomField } from "#shared/commerce/bill-lines.ts";
import type { CustomFieldEntity } from "#shared/rules/custom-fields.ts";
import { evaluateFormulaFields } from "#shared/rules/formula.ts";
import { invalid } from "../refusal.ts";
import type { Shop } from "../store.ts";

const definitionsOf = (shop: Shop, entity: CustomFieldEntity) =>
  shop.customFields.all().filter((field) => field.entity === entity && field.isActive);

type Values = Readonly<Record<string, unknown>>;

/** What a record's formula fields come to, by their keys. */
export const formulaValues = (shop: Shop, entity: CustomFieldEntity, figures: Values, typed: Values) =>
  evaluateFormulaFields(definitionsOf(shop, entity), figures, typed);

/** What somebody typed; a record's formulas are worked out whenever it is read. */
export const typedValues = (shop: Shop, entity: CustomFieldEntity, values: Values): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries(values).filter(
      ([key]) =>
        !shop.customFields
          .all()
          .some((field) => field.entity === entity && field.key === key && field.fieldType === "formula"),
    ),
  );

/** A document keeps its formulas as they came out on its day. */
export function withFormulas(
  shop: Shop,
  entity: CustomFieldEntity,
  fields: DocumentCustomField[],
  figures: Values,
): DocumentCustomField[] {
  // Earlier results are dropped before the formulas run, so that a saved document passed through
  // again gets them replaced and not listed twice.
  const typed = fields.filter((field) => field.fieldType !== "formula");
  const values = Object.fromEntries(typed.map(({ key, value }) => [key, value]));
  return [...typed, ...formulaValues(shop, entity, figures, values)];
}

export function refuseMissing(shop: Shop, entity: CustomFieldEntity, values: Values): void {
  // 0 and false count as filled in; only undefined, null and "" are missing.
  const isEmpty = (value: unknown) => value === undefined || value === null || value === "";
  // Formula fields are passed over, since nobody types them. The first gap found is the one
  // reported.
  const missing = definitionsOf(shop, entity).find(
    ({ key, isRequired, fieldType }) => isRequired && fieldType !== "formula" && isEmpty(values[key]),
  );
  if (missing) throw invalid(`${missing.label} is required`);
}
