import { isPlainRecord } from "./stored-json.ts";

/**
 * Puts newly read values under an open form: what was changed since `baseline` stays as typed, each entry of a
 * record by itself, and everything else becomes `fresh`.
 */
export function keepTyped<Values extends object>(typed: Values, baseline: Values, fresh: Values): Values {
  const kept = { ...fresh };
  for (const field of fieldsOf(typed)) {
    const value = typed[field];
    const before = baseline[field];
    if (isSameValue(value, before)) continue;
    const now = fresh[field];
    kept[field] =
      isPlainRecord(value) && isPlainRecord(before) && isPlainRecord(now)
        ? keepTyped(value, before, now)
        : value;
  }
  return kept;
}

/** For the plain data that forms hold. */
export const isSameValue = (a: unknown, b: unknown) => a === b || JSON.stringify(a) === JSON.stringify(b);

const fieldsOf = <Values extends object>(values: Values) => Object.keys(values) as (keyof Values)[];
