import { withSetChanges } from "#ui/kit/record/changes.ts";
import { isSameValue } from "./same-value.ts";
import { isPlainRecord } from "./stored-json.ts";

const areNames = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((name) => typeof name === "string");

/**
 * Puts newly read values under an open form: what was changed since `baseline` stays as typed, each entry of a
 * record and each name in a list by itself, and everything else becomes `fresh`.
 */
export function mergeEdits<Values extends object>(typed: Values, baseline: Values, fresh: Values): Values {
  const kept = { ...fresh };
  for (const field of fieldsOf(typed)) {
    const value = typed[field];
    const before = baseline[field];
    if (isSameValue(value, before)) continue;
    const now = fresh[field];
    if (isPlainRecord(value) && isPlainRecord(before) && isPlainRecord(now))
      kept[field] = mergeEdits(value, before, now);
    else if (areNames(value) && areNames(before) && areNames(now))
      kept[field] = withSetChanges(now, before, value) as typeof value;
    else kept[field] = value;
  }
  return kept;
}

const fieldsOf = <Values extends object>(values: Values) => Object.keys(values) as (keyof Values)[];
