/*
 * Turns saved custom fields into rows that can be edited, and edited rows back into the smallest
 * set of deletes, updates and creates. The functions hold no state: customFieldToEditorRow makes
 * the rows, checkCustomFields names the first fault and diffCustomFields compares the rows with
 * the saved fields. When the saved fields have changed in the meantime, withGainedFields brings
 * the rows up to date, and its result is to be compared with those newer fields. A null id marks a
 * row as not yet saved all the way through.
 */
import {
  type CustomFieldDefResponse,
  type CustomFieldEntity,
  type CustomFieldInput,
  type CustomFieldType,
  type CustomFieldUpdate,
  CustomFieldUpdateSchema,
  FIELD_KEY_MAX_LENGTH,
  hasFieldOptions,
} from "#shared/rules/custom-fields.ts";
import { checkFormulaRefs, FORMULA_REFS_BY_ENTITY } from "#shared/rules/formula.ts";
import { withSetChanges } from "#ui/kit/record/changes.ts";
import { mergeEdits } from "#ui/lib/merged-edits.ts";
import { isSameValue } from "#ui/lib/same-value.ts";
import type { FieldState } from "../form-fields/field-state.ts";

/** A custom field while it is edited. */
export interface CustomFieldRow {
  /** Null until it is saved. */
  id: string | null;
  /**
   * Names the row on the screen and in problems and creates. For a row made from a saved field it
   * equals the id; a new row keeps its own even after withGainedFields has given it an id.
   */
  rowId: string;
  /** Empty until it is saved. */
  key: string;
  label: string;
  fieldType: CustomFieldType;
  /** The choices of a list, or the parts of an address. */
  options: readonly string[];
  formula: string;
  /**
   * Folds isActive and isRequired into one value. "off" wins, so a field that is inactive and
   * required at once reads as "off".
   */
  state: FieldState;
}

export const customFieldToEditorRow = (field: CustomFieldDefResponse): CustomFieldRow => ({
  id: field.id,
  rowId: field.id,
  key: field.key,
  label: field.label,
  fieldType: field.fieldType,
  options: field.options ?? [],
  formula: field.formula ?? "",
  state: !field.isActive ? "off" : field.isRequired ? "required" : "optional",
});

export const newCustomFieldRow = (rowId: string): CustomFieldRow => ({
  id: null,
  rowId,
  key: "",
  label: "",
  fieldType: "text",
  options: [],
  formula: "",
  state: "optional",
});

/** "Size (cm)" becomes "size_cm"; a label without such letters, as in "रंग", is known by a number made of it. */
export function fieldKeyFromLabel(label: string): string {
  const text = label.trim().toLowerCase();
  // Each run of other characters becomes one underscore, so taking one off either end is enough:
  // "size (cm)" gives "size_cm_" and then "size_cm". If nothing is left, the number steps in.
  const key = text.replace(/[^a-z0-9]+/g, "_").replace(/^_|_$/g, "") || numberOf(text);
  // A key does not begin with a digit: "2nd phone" becomes "f2nd_phone". The cut comes last, so
  // the "f" counts towards the limit.
  return (/^\d/.test(key) ? `f${key}` : key).slice(0, FIELD_KEY_MAX_LENGTH);
}

/**
 * The shift by zero keeps the sum between 0 and 4294967295, so no minus sign gets into a key. "र"
 * alone is 2352 and gives the key "f2352"; an empty text stays empty.
 */
const numberOf = (text: string) =>
  text &&
  String([...text].reduce((sum, letter) => (Math.imul(sum, 31) + (letter.codePointAt(0) ?? 0)) >>> 0, 0));

/**
 * A saved key wins over the label, so renaming a saved field does not break formulas that refer to
 * it.
 */
export const keyOf = (row: CustomFieldRow) => row.key || fieldKeyFromLabel(row.label);

/** The fields that a formula can count with. */
export const numberRows = (rows: readonly CustomFieldRow[]) =>
  rows.filter((row) => row.fieldType === "number" && row.label.trim() !== "");

/**
 * The edited rows, made from `known`, beside what the shop has by now. A field that it gained from a row is that row, other
 * new ones join them, and what was not touched here is as somebody else left it.
 */
export function withGainedFields(
  rows: readonly CustomFieldRow[],
  known: readonly CustomFieldDefResponse[],
  current: readonly CustomFieldDefResponse[],
): CustomFieldRow[] {
  const has = (fields: readonly { id: string | null }[], id: string) =>
    fields.some((field) => field.id === id);
  const rowIn = (fields: readonly CustomFieldDefResponse[], { id }: CustomFieldRow) =>
    fields.filter((field) => field.id === id).map(customFieldToEditorRow)[0];
  // New to the shop since `known` was read, and not yet taken over by a row.
  const gained = current.filter(({ id }) => !has(known, id) && !has(rows, id));
  const settled = rows.map((row) => {
    const made = gained.find(({ key, fieldType }) => key === keyOf(row) && fieldType === row.fieldType);
    // An unsaved row with the same key and type takes over the id, so diffCustomFields sends at
    // most an update and does not create the field twice.
    if (made && row.id === null) return { ...row, id: made.id, key: made.key };
    const [before, now] = [rowIn(known, row), rowIn(current, row)];
    // Either a new row, or a field that is gone by now. The latter keeps its id, so against
    // `current` it leads to neither an update nor a create.
    if (!before || !now) return row;
    const kept = mergeEdits(row, before, now);
    if (isSameValue(row.options, before.options)) return kept;
    // Their order may be what was changed.
    return { ...kept, options: withSetChanges(row.options, before.options, now.options) };
  });
  // Looks through `settled`, where adopted rows have their ids already, so a field that became a
  // row is not added again.
  return [...settled, ...gained.filter(({ id }) => !has(settled, id)).map(customFieldToEditorRow)];
}

type CustomFieldProblem = "formula" | "name" | "options" | "parts" | "tooManyOptions" | "duplicate";

/** The first thing that keeps the fields from being saved. */
export function checkCustomFields(
  rows: readonly CustomFieldRow[],
  entity: CustomFieldEntity = "item",
): { rowId: string; reason: CustomFieldProblem } | null {
  // Collected before the loop, so a formula may refer to a number field further down. Fields that
  // are switched off count too.
  const numberKeys = numberRows(rows).map(keyOf);
  const newKeys = new Set<string>();
  for (const row of rows) {
    const reason = problemOf(row, numberKeys, entity);
    if (reason) return { rowId: row.rowId, reason };
    if (row.id !== null) continue;
    // "Bag size" and "bag-size" both give "bag_size"; the second row is the one reported. Saved
    // rows are skipped above, so new keys are compared among themselves only.
    const key = fieldKeyFromLabel(row.label);
    if (newKeys.has(key)) return { rowId: row.rowId, reason: "duplicate" };
    newKeys.add(key);
  }
  return null;
}

const OptionsSchema = CustomFieldUpdateSchema.shape.options;

function problemOf(
  { fieldType, formula, label, options }: CustomFieldRow,
  numberKeys: readonly string[],
  entity: CustomFieldEntity,
): CustomFieldProblem | null {
  const isBrokenFormula =
    fieldType === "formula" && checkFormulaRefs(formula, numberKeys, FORMULA_REFS_BY_ENTITY[entity]) !== null;
  if (isBrokenFormula) return "formula";
  if (label.trim() === "") return "name";
  if (hasFieldOptions(fieldType) && !OptionsSchema.safeParse(options).success) return "tooManyOptions";
  // From here on the list is empty, which matters only to the two types that cannot do without
  // one.
  if (options.length > 0) return null;
  if (fieldType === "select") return "options";
  return fieldType === "address" ? "parts" : null;
}

export interface CustomFieldChanges {
  deletes: string[];
  updates: { id: string; input: CustomFieldUpdate }[];
  creates: { rowId: string; input: CustomFieldInput }[];
}

/** What leads from the saved fields to the edited ones. */
export const diffCustomFields = (
  saved: readonly CustomFieldDefResponse[],
  rows: readonly CustomFieldRow[],
): CustomFieldChanges => ({
  deletes: saved.filter(({ id }) => !rows.some((row) => row.id === id)).map(({ id }) => id),
  updates: saved.flatMap((field) => {
    const row = rows.find(({ id }) => id === field.id);
    // An untouched row gives an empty object and is left out; a field without a row gives
    // undefined here and stands under `deletes` instead.
    const input = row && updateFrom(customFieldToEditorRow(field), row);
    return input && Object.keys(input).length > 0 ? [{ id: field.id, input }] : [];
  }),
  creates: rows.filter(({ id }) => id === null).map((row) => ({ rowId: row.rowId, input: inputFrom(row) })),
});

export const hasCustomFieldChanges = ({ deletes, updates, creates }: CustomFieldChanges) =>
  deletes.length + updates.length + creates.length > 0;

const stateFlags = (state: FieldState) => ({ isActive: state !== "off", isRequired: state === "required" });

function updateFrom(before: CustomFieldRow, row: CustomFieldRow): CustomFieldUpdate {
  const label = row.label.trim();
  const changesType = row.fieldType !== before.fieldType;
  // The order counts: Red, Blue turned into Blue, Red is a change.
  const changesOptions = row.options.join("\n") !== before.options.join("\n");
  const isFormula = row.fieldType === "formula";
  return {
    ...(label !== before.label && { label }),
    ...(changesType && { fieldType: row.fieldType }),
    ...(hasFieldOptions(row.fieldType) && changesOptions && { options: [...row.options] }),
    ...(isFormula && (changesType || row.formula !== before.formula) && { formula: row.formula.trim() }),
    ...(row.state !== before.state && stateFlags(row.state)),
  };
}

/**
 * The key is made here, once, from the label; updateFrom does not send one. Options left over from
 * another type are not sent either.
 */
const inputFrom = (row: CustomFieldRow): CustomFieldInput => ({
  key: fieldKeyFromLabel(row.label),
  label: row.label.trim(),
  fieldType: row.fieldType,
  ...stateFlags(row.state),
  ...(hasFieldOptions(row.fieldType) && { options: [...row.options] }),
  ...(row.fieldType === "formula" && { formula: row.formula.trim() }),
});
