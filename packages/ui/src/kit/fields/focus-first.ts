import { isTextEntry } from "./enter-order.ts";

/**
 * As a `ref` this runs when the element appears; after a refusal it brings the cursor back. Without a field, the first
 * button has the keys.
 */
export const focusFirstField = (around: HTMLElement | null) =>
  focusAnew(around?.querySelector("input") ?? around?.querySelector("button"));

/** What is typed next takes the place of what stands there: nobody could mend a password that they cannot see. */
export function focusAnew(field: HTMLElement | null | undefined): void {
  field?.focus();
  if (field && isTextEntry(field)) field.select();
}
