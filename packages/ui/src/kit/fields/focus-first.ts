/** As a `ref` this runs when the element appears; after a refusal it brings the cursor back. */
export const focusFirstField = (around: HTMLElement | null) => around?.querySelector("input")?.focus();
