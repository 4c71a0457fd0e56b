/*
 * Offers, checks and labels the columns that a formula refers to by names in braces. Built-in and
 * own columns take the same shape of ref and label, so the buttons and the readable text agree.
 * What is offered is narrower than what is accepted, because older formulas may name columns that
 * are now off or hidden.
 */
import type { CustomFieldEntity } from "#shared/rules/custom-fields.ts";
import {
  checkFormulaRefs,
  FORMULA_CUSTOM_PREFIX,
  FORMULA_REFS_BY_ENTITY,
  visibleItemFormulaRefs,
} from "#shared/rules/formula.ts";
import { translateAny } from "#ui/i18n/translate-any.ts";
import { type CustomFieldRow, keyOf } from "./custom-field-rows.ts";

const builtinColumn = (entity: CustomFieldEntity) => (ref: string) => ({
  ref,
  label: translateAny(`settings.itemFields.formulaRefs.${entity}.${ref}`),
});
/**
 * The prefix has to match the one that checkFormulaRefs expects for own keys.
 */
const ownColumn = (row: CustomFieldRow) => ({
  ref: FORMULA_CUSTOM_PREFIX + keyOf(row),
  label: row.label.trim(),
});

/** What a formula is offered: neither fields that are off nor built-in ones that the item form hides. */
export function formulaColumns(
  entity: CustomFieldEntity,
  numbers: readonly CustomFieldRow[],
  hiddenFields: readonly string[],
): { ref: string; label: string }[] {
  const refs = entity === "item" ? visibleItemFormulaRefs(hiddenFields) : FORMULA_REFS_BY_ENTITY[entity];
  return [...refs.map(builtinColumn(entity)), ...numbers.filter((row) => row.state !== "off").map(ownColumn)];
}

/** A formula is "still empty" rather than wrong until something is in it. */
export const formulaProblem = (
  formula: string,
  entity: CustomFieldEntity,
  numbers: readonly CustomFieldRow[],
) =>
  formula.trim() === ""
    ? null
    : checkFormulaRefs(formula, numbers.map(keyOf), FORMULA_REFS_BY_ENTITY[entity]);

/**
 * Keeps one space between tokens: "{mrp}  " with "-" gives "{mrp} -", and an empty formula gives
 * "-" alone.
 */
export const withToken = (formula: string, token: string) => `${formula.trimEnd()} ${token}`.trimStart();

/** "{mrp} - {custom.cost}" as "[MRP] - [Cost]". */
export function readableFormula(
  formula: string,
  entity: CustomFieldEntity,
  numbers: readonly CustomFieldRow[],
): string {
  const columns = [...FORMULA_REFS_BY_ENTITY[entity].map(builtinColumn(entity)), ...numbers.map(ownColumn)];
  return formula.replace(/\{([^{}]*)\}/g, (reference, name: string) => {
    // Spaces inside the braces are ignored, and an unknown name stays as typed.
    const column = columns.find(({ ref }) => ref === name.trim());
    return column ? `[${column.label}]` : reference;
  });
}
