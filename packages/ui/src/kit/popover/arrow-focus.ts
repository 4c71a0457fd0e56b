import type { KeyboardEvent } from "react";

/** By key: how many places to the right, how many rows down. */
const STEPS: Record<string, readonly [number, number]> = {
  ArrowRight: [1, 0],
  ArrowLeft: [-1, 0],
  ArrowDown: [0, 1],
  ArrowUp: [0, -1],
};

/** The arrow keys go through the buttons of a group; what is chosen changes only with Space or Enter. */
export function moveFocusByArrows(event: KeyboardEvent<HTMLElement>, columns = 1): void {
  const step = STEPS[event.key];
  if (!step) return;
  const buttons = [...event.currentTarget.querySelectorAll("button")].filter((button) => !button.disabled);
  const focused = buttons.findIndex((button) => button.matches(":focus"));
  if (focused === -1) return;
  event.preventDefault();
  const next = focused + step[0] + step[1] * columns;
  buttons[(next + buttons.length) % buttons.length]?.focus();
}
