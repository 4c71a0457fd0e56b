import type { KeyboardEvent } from "react";

const editable = "input:not(:read-only, :disabled)";

const fieldIn = (row: Element | null | undefined, column: number) =>
  row?.children[column]?.querySelector<HTMLInputElement>(editable) ?? null;

/** Up and down lead through a column of the cart; above the first row is the item search. */
export function moveInColumn(event: KeyboardEvent<HTMLElement>): void {
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
  const cell = event.target instanceof HTMLInputElement && event.target.closest("td");
  if (!step || !cell || event.defaultPrevented) return;
  event.preventDefault();
  const rows = [...event.currentTarget.children];
  for (let at = rows.indexOf(cell.parentElement ?? cell) + step; at >= 0 && at < rows.length; at += step) {
    const field = fieldIn(rows[at], cell.cellIndex);
    if (field) return field.focus();
  }
  if (step < 0) focusItemSearch();
}

const QUANTITY_COLUMN = 1;

/** From the item search into the cart: to the quantity of the line in use, or of the last one. */
export function focusCart(): void {
  const rows = document.querySelector('[data-guide-id="billing.pos.cart"]')?.children ?? [];
  const current = [...rows].find((row) => row.ariaCurrent === "true") ?? [...rows].at(-1);
  fieldIn(current, QUANTITY_COLUMN)?.focus();
}

export function focusItemSearch(): void {
  document.querySelector<HTMLInputElement>('[data-guide-id="billing.pos.search-input"]')?.focus();
}

/** Enter settles what is typed in the header or the cart: the next item is due. */
export function returnOnEnter(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "Enter" || event.defaultPrevented || event.nativeEvent.isComposing) return;
  if (!(event.target instanceof HTMLInputElement) || event.target.type === "checkbox") return;
  event.preventDefault();
  focusItemSearch();
}
