/**
 * As a `ref` this runs when the element appears; after a refusal it brings the cursor back. Without a field, the first
 * button has the keys.
 */
export const focusFirstField = (around: HTMLElement | null) =>
  (around?.querySelector("input") ?? around?.querySelector("button"))?.focus();
