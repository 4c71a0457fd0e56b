import { topDialog } from "./top-dialog.ts";

/** What may stand at the right edge of the window: the total and Save of a document, or a record. */
const SIDES = "aside, .bill-rail, [role=dialog]";
const CONTROLS = "button, a, input, select, textarea, label, h1, h2, [role=option], [role=menuitem]";
/** A row or a tile waits until the notices are gone; a field in it does not. */
const ROWS = "tbody, ul, article";
const FIELDS = "input, select, textarea";
/** No control is smaller. */
const STEP_PX = 16;

function elementBelow(notices: Element, x: number, y: number): Element | undefined {
  return document.elementsFromPoint(x, y).find((element) => !notices.contains(element));
}

/** From one edge to the other, both included. */
function steps(from: number, to: number): number[] {
  const count = Math.ceil((to - from) / STEP_PX);
  return Array.from({ length: count + 1 }, (_, step) => from + ((to - from) * step) / count);
}

/**
 * How much of the notices lies over something that is pressed or typed into, or over a title. Fields of rows count as one,
 * and less than a control: in a grid full of them no place is better than the lowest.
 */
function coveredBy(notices: Element): number {
  const { left, top, right, bottom } = notices.getBoundingClientRect();
  let covered = 0;
  let fields = 0;
  for (const y of steps(top + 1, bottom - 1)) {
    for (const x of steps(left + 1, right - 1)) {
      const control = elementBelow(notices, x, y)?.closest(CONTROLS);
      if (!control?.closest(ROWS)) covered += control ? 1 : 0;
      else if (control.matches(FIELDS)) fields = 0.5;
    }
  }
  return covered + fields;
}

/** On what a screen keeps free for notices, where all the rest of it is pressed without a pause. */
export const HOLDS_NOTICES = { "data-notices": "" };
const GAP_PX = 8;

/**
 * Puts the notices at the lower right: left of a rail or a drawer, outside of a dialog, and higher where they would lie
 * over a control.
 */
export function placeNotices(notices: HTMLElement): void {
  const set = (name: string, px: number) => notices.style.setProperty(name, `${px}px`);
  set("--toast-rise", 0);
  const place = topDialog() ? null : document.querySelector("[data-notices]");
  if (place?.checkVisibility()) {
    const { left, right, bottom } = place.getBoundingClientRect();
    set("--toast-beside", innerWidth - right);
    set("--toast-room", right - left);
    set("--toast-rise", notices.getBoundingClientRect().bottom - bottom + GAP_PX);
    return;
  }
  const edge = innerWidth - 1;
  const side = elementBelow(notices, edge, notices.getBoundingClientRect().top)?.closest(SIDES);
  const end = side ? side.getBoundingClientRect().left : innerWidth;
  const dialog = topDialog();
  const begin = dialog && dialog !== side ? dialog.getBoundingClientRect().right : 0;
  set("--toast-beside", innerWidth - end);
  set("--toast-room", end - begin);

  let least = { rise: 0, covered: coveredBy(notices) };
  for (let rise = STEP_PX; least.covered > 0 && rise < innerHeight / 2; rise += STEP_PX) {
    set("--toast-rise", rise);
    const covered = coveredBy(notices);
    if (covered < least.covered) least = { rise, covered };
  }
  set("--toast-rise", least.rise);
}
