import type { KeyboardEvent } from "react";
import { isTextKey } from "#ui/kit/shortcuts/match.ts";

const CARD = ".product-card-add";

/** The arrow keys go from card to card. Up from the first row, and with whatever is typed, it goes back to the search. */
export function moveInGrid(event: KeyboardEvent<HTMLElement>, toSearch: () => void): void {
  // Before the letter is put into the field that has the focus.
  if (isTextKey(event) && event.key !== " ") toSearch();
  const cards = [...event.currentTarget.querySelectorAll<HTMLElement>(CARD)];
  const position = cards.findIndex((card) => card.matches(":focus"));
  if (position < 0) return;
  const top = cards[0]?.getBoundingClientRect().top;
  const columns = cards.findIndex((card) => card.getBoundingClientRect().top !== top);
  const row = columns < 0 ? cards.length : columns;
  const steps: Record<string, number | undefined> = {
    ArrowRight: 1,
    ArrowLeft: -1,
    ArrowDown: row,
    ArrowUp: -row,
  };
  const step = steps[event.key];
  if (step === undefined) return;
  event.preventDefault();
  const next = position + step;
  if (event.key === "ArrowUp" && next < 0) toSearch();
  else cards[next]?.focus();
}

export const firstCardIn = (grid: HTMLElement | null) => grid?.querySelector<HTMLElement>(CARD) ?? null;
