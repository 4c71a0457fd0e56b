import { useState } from "react";
import { changedFields } from "./changes.ts";

/**
 * A form over a record that may be read again at any time: what was typed stays until the record says the same, and
 * the other fields follow it.
 */
export function useTypedOver<Values extends object>(stored: Values) {
  const [typed, setTyped] = useState<Partial<Values>>({});
  const values = { ...stored, ...typed };
  const changes = changedFields(stored, values);
  if (Object.keys(changes).length < Object.keys(typed).length) setTyped(changes);
  const change = (fields: Partial<Values>) => setTyped((now) => ({ ...now, ...fields }));
  return { values, changes, change };
}
