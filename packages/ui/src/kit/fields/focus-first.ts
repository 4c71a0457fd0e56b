import { isUnderDialog } from "#ui/kit/overlay/top-dialog.ts";
import { isTextEntry } from "./enter-order.ts";

/**
 * As a `ref` this runs when the element appears; after a refusal it brings the cursor back. Without a field, the first
 * button has the keys.
 */
export function focusFirstField(around: HTMLElement | null): void {
  // A search or a question that lies over the form keeps the cursor.
  if (!isUnderDialog(around)) focusAnew(around?.querySelector("input") ?? around?.querySelector("button"));
}

/** Sends a form, and brings the cursor back after a refusal. Whoever types the next try by then keeps it. */
export async function sendForm(
  form: HTMLFormElement,
  send: () => unknown,
  focus: (form: HTMLFormElement) => void = focusFirstField,
): Promise<void> {
  const typed = () => [...form.querySelectorAll("input")].map(({ value }) => value).join("\n");
  const sent = typed();
  await send();
  // The busy button has lost it.
  if (typed() === sent || !form.contains(document.activeElement)) focus(form);
}

/** What is typed next takes the place of what stands there: nobody could mend a password that they cannot see. */
export function focusAnew(field: HTMLElement | null | undefined): void {
  field?.focus();
  if (field && isTextEntry(field)) field.select();
}
