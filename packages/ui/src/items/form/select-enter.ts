import type { KeyboardEvent } from "react";
import { ENTER_FIELD_SELECTOR } from "#ui/kit/fields/enter-order.ts";

/** From a closed select Enter goes on, as it does from an input; the platform would open a list of its own. */
export function passSelectOnEnter(event: KeyboardEvent<HTMLFormElement>): void {
  const { target, currentTarget: form } = event;
  if (event.key !== "Enter" || !(target instanceof HTMLSelectElement)) return;
  event.preventDefault();
  const fields = [...form.querySelectorAll<HTMLElement>(ENTER_FIELD_SELECTOR)].filter(
    (field) =>
      field.tabIndex >= 0 && !field.matches(":disabled, :read-only:is(input)") && field.checkVisibility(),
  );
  const next = fields[fields.indexOf(target) + 1] ?? form.querySelector<HTMLElement>('[type="submit"]');
  next?.focus();
}
