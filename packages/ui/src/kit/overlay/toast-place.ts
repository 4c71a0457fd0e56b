import { topDialog } from "./top-dialog.ts";

/** In the order in which they are tried; `overlay.css` says where each of them is. */
const PLACES = ["foot", "head", "corner"];
/** A dialog has its buttons at the foot and its cross at the upper right. */
const PLACES_BESIDE_DIALOG = ["corner", "foot", "head"];
const CONTROLS = "button, a, input, select, textarea, label, h2, [role=option], [role=menuitem]";
/** No control is smaller. */
const STEP_PX = 16;

/** How much of the notices lies over something that can be pressed or typed into. */
function coveredBy(notices: Element): number {
  const { left, top, right, bottom } = notices.getBoundingClientRect();
  let covered = 0;
  for (let y = top + 1; y < bottom; y += STEP_PX) {
    for (let x = left + 1; x < right; x += STEP_PX) {
      const below = document.elementsFromPoint(x, y).find((element) => !notices.contains(element));
      // Those of a row are there once it is pointed at.
      if (below?.closest(CONTROLS)?.checkVisibility({ opacityProperty: true })) covered += 1;
    }
  }
  return covered;
}

/** Puts the notices where they are in nobody's way, or else where they are least. */
export function placeNotices(notices: HTMLElement): void {
  let least = { place: "", covered: Number.POSITIVE_INFINITY };
  for (const place of topDialog() ? PLACES_BESIDE_DIALOG : PLACES) {
    notices.dataset.place = place;
    const covered = coveredBy(notices);
    if (covered === 0) return;
    if (covered < least.covered) least = { place, covered };
  }
  notices.dataset.place = least.place;
}
