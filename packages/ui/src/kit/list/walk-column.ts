import type { KeyboardEvent } from "react";

const STEPS: Readonly<Record<string, "nextElementSibling" | "previousElementSibling">> = {
  Enter: "nextElementSibling",
  ArrowDown: "nextElementSibling",
  ArrowUp: "previousElementSibling",
};

const FIELD = "input:enabled:not([type=checkbox])";

/**
 * For a table whose columns are typed from top to bottom: Enter and the arrow keys lead to the same field of the next line.
 * `onLastEnter` goes on from the last one: left there, the digits of the next name would be typed on its number.
 */
export function walkColumn(event: KeyboardEvent<HTMLElement>, onLastEnter: () => void): void {
  const { key, target, currentTarget } = event;
  const step = STEPS[key];
  // What a cell has opened elsewhere on the page hands its keys up to here too.
  if (!step || event.defaultPrevented || !(target instanceof Element) || !currentTarget.contains(target))
    return;
  const cell = target.matches(FIELD) && target.closest("td");
  if (!cell) return;
  event.preventDefault();
  let row = cell.parentElement?.[step];
  while (row) {
    const field = row.children[cell.cellIndex]?.querySelector<HTMLInputElement>(FIELD);
    if (field) {
      field.focus();
      field.select();
      return;
    }
    row = row[step];
  }
  if (key === "Enter") onLastEnter();
}
