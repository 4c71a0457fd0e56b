import { useState } from "react";
import { isSameValue, keepTyped } from "#ui/lib/keep-typed.ts";
import { changedFields } from "./changes.ts";

/**
 * A form over a record that may be read again at any time: what was typed stays until the record says the same, and
 * the other fields follow it. `layOver` gives null while what was typed would mean something else in the record as it
 * is by now: then the form stays as it is.
 */
export function useTypedOver<Values extends object>(
  stored: Values,
  layOver: (typed: Values, begun: Values, stored: Values) => Values | null = keepTyped,
) {
  const [{ values, begun }, setForm] = useState({ values: stored, begun: stored });
  const laid = isSameValue(stored, begun) ? null : layOver(values, begun, stored);
  if (laid) setForm({ values: laid, begun: stored });
  const change = (fields: Partial<Values> | ((values: Values) => Partial<Values>)) =>
    setForm((form) => ({
      ...form,
      values: { ...form.values, ...(typeof fields === "function" ? fields(form.values) : fields) },
    }));
  return { values, begun, changes: changedFields(begun, values), change };
}
