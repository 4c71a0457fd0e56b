import { useState } from "react";
import { isSameValue, keepTyped } from "#ui/lib/keep-typed.ts";
import { changedFields } from "./changes.ts";

/**
 * A form over a record that may be read again at any time: what was typed stays until the record says the same, and
 * the other fields follow it.
 */
export function useTypedOver<Values extends object>(stored: Values) {
  const [{ values, begun }, setForm] = useState({ values: stored, begun: stored });
  if (!isSameValue(stored, begun)) setForm({ values: keepTyped(values, begun, stored), begun: stored });
  const change = (fields: Partial<Values> | ((values: Values) => Partial<Values>)) =>
    setForm((form) => ({
      ...form,
      values: { ...form.values, ...(typeof fields === "function" ? fields(form.values) : fields) },
    }));
  return { values, begun, changes: changedFields(begun, values), change };
}
