import type { KeyboardEvent } from "react";
import { focusAnew } from "#ui/kit/fields/focus-first.ts";
import { readNumber } from "#ui/kit/fields/text-readers.ts";

const editable = "input:not(:read-only, :disabled)";

const fieldIn = (row: Element | null | undefined, column: number) =>
  row?.children[column]?.querySelector<HTMLInputElement>(editable) ?? null;

function firstFieldIn(rows: readonly Element[], column: number): HTMLInputElement | null {
  for (const row of rows) {
    const field = fieldIn(row, column);
    if (field) return field;
  }
  return null;
}

/** Its row may be far from what is in sight, and not drawn. */
function enter(field: HTMLElement | null | undefined): void {
  const row = field?.closest<HTMLElement>("[data-far]");
  if (row) row.dataset.far = "false";
  field?.focus();
}

/** Up and down lead through a column of the cart; above the first row is the item search. */
export function moveInColumn(event: KeyboardEvent<HTMLElement>): void {
  const cell = event.target instanceof HTMLInputElement && event.target.closest("td");
  const isDown = event.key === "ArrowDown";
  if (!cell || (!isDown && event.key !== "ArrowUp")) return;
  event.preventDefault();
  const rows = [...event.currentTarget.children];
  const position = rows.indexOf(cell.parentElement ?? cell);
  const ahead = isDown ? rows.slice(position + 1) : rows.slice(0, position).reverse();
  const field = firstFieldIn(ahead, cell.cellIndex);
  if (field) enter(field);
  else if (!isDown) focusItemSearch();
}

/** From the item search into the cart: to the quantity of the line in use, or of the last one. */
export function focusCart(): void {
  const fields = [...document.querySelectorAll<HTMLInputElement>('.cart-table [data-sale-field="quantity"]')];
  const current = fields.find((field) => field.closest("tr")?.ariaCurrent === "true") ?? fields.at(-1);
  enter(current);
}

export function focusItemSearch(): void {
  document.querySelector<HTMLInputElement>("[data-page-search]")?.focus();
}

export function focusCustomer(): void {
  focusAnew(document.querySelector<HTMLInputElement>('[data-sale-field="customer"]'));
}

const NAMES = { line: '[data-sale-field="name"]', charge: '[data-sale-field="charge"]' };
const QUANTITIES = '[data-sale-field="quantity"]';
const PRICES = '[data-sale-field="price"]';

/** What a row still lacks that no catalogue knows, from its name to its amount. */
function missingIn(row: Element | null | undefined): HTMLInputElement[] {
  const name = row?.querySelector<HTMLInputElement>(`${NAMES.line}, ${NAMES.charge}`);
  const amount = row?.querySelector<HTMLInputElement>(PRICES);
  return [
    ...(name && !name.value.trim() ? [name] : []),
    ...(name && amount && !(Number(amount.value.replaceAll(",", "")) > 0) ? [amount] : []),
  ];
}

const rowsOf = (kind: keyof typeof NAMES) =>
  [...document.querySelectorAll(NAMES[kind])].map((name) => name.closest("tr"));

/** A new row begins with what it lacks. */
export function focusNewRow(kind: keyof typeof NAMES): void {
  const [missing] = missingIn(rowsOf(kind).at(-1));
  if (missing) enter(missing);
  else focusItemSearch();
}

/** To what the first unfinished row lacks; one that was begun comes before one in which nothing stands. */
export function focusIncompleteRow(kind: keyof typeof NAMES): void {
  const missing = rowsOf(kind).map(missingIn);
  const begun = missing.find(({ length }) => length === 1);
  enter((begun ?? missing.find(({ length }) => length > 1))?.[0]);
}

const isSold = (quantity: string) => {
  const typed = readNumber(quantity);
  return typed.is === "value" && Number(typed.value) > 0;
};

/** To the first line of which nothing is sold, or that has no price. */
export function focusUnsoldRow(): void {
  const fields = [
    ...document.querySelectorAll<HTMLInputElement>(`.cart-table :is(${QUANTITIES}, ${PRICES})`),
  ];
  const field = fields.find((one) => (one.matches(PRICES) ? one.value === "" : !isSold(one.value)));
  // Beside the cards a cart has buttons for its quantities.
  if (field) enter(field);
  else document.querySelector<HTMLElement>("[data-unsold] .step-button:last-child")?.focus();
}

/** To the goods that are no longer sold in their unit. */
export const focusGoneUnit = (): void =>
  enter(document.querySelector<HTMLElement>('[data-sale-field="unit"] button'));

const TAKES_FOCUS = ":is(input, textarea, button):not(:disabled, [type=checkbox])";
/** The details may have to be fetched first. */
const FETCH_MS = 5_000;

/** To a field that the shop asks for. One that the screen has no room for opens what it stands in. */
export function focusAskedField(key: string): void {
  const place = `[data-bill-field="${CSS.escape(key)}"]`;
  function enterField(): boolean {
    const field = document.querySelector<HTMLElement>(`${place}${TAKES_FOCUS}, ${place} ${TAKES_FOCUS}`);
    focusAnew(field);
    return field !== null;
  }
  if (enterField()) return;
  const opening = new MutationObserver(() => enterField() && opening.disconnect());
  opening.observe(document.body, { childList: true, subtree: true });
  setTimeout(() => opening.disconnect(), FETCH_MS);
  document.querySelector<HTMLElement>('[data-sale-field="details"]')?.click();
}

const isLineText = (target: EventTarget) =>
  target instanceof HTMLTextAreaElement && target.dataset.saleField === "description";

/** Enter settles what is typed in the header or the cart: the next item is due, once the row has all that it needs. */
export function returnOnEnter(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "Enter" || event.shiftKey || event.defaultPrevented) return;
  const { target } = event;
  const isField = target instanceof HTMLInputElement && target.type !== "checkbox";
  if (!(target instanceof HTMLElement) || !(isField || isLineText(target))) return;
  // React also tells of the keys in dialogs that were opened from here.
  if (!event.currentTarget.contains(target)) return;
  event.preventDefault();
  const missing = missingIn(target.closest("tr"));
  if (missing.length) enter(missing.find((field) => field !== target));
  else focusItemSearch();
}
