import { expect, test } from "vitest";
import { QUICK_POS_PANELS } from "../constants.ts";
import { pulledTo, steppedBy } from "./pane-width.ts";

const { categories, cart } = QUICK_POS_PANELS;
const open = (width: number) => ({ width, collapsed: false });
const tuckedAway = (width: number) => ({ width, collapsed: true });

test.each([
  [122, open(122)],
  [119, tuckedAway(120)],
  [900, open(320)],
])("the categories pulled to %s px", (width, pane) => {
  expect(pulledTo(width, categories)).toEqual(pane);
});

test.each([
  ["ArrowRight", open(152), categories, open(168)],
  ["ArrowRight", open(315), categories, open(320)],
  ["ArrowLeft", open(130), categories, tuckedAway(120)],
  ["ArrowRight", tuckedAway(200), categories, open(120)],
  ["ArrowLeft", tuckedAway(200), categories, tuckedAway(200)],
  ["Enter", open(200), categories, tuckedAway(200)],
  [" ", tuckedAway(200), categories, open(200)],
  ["ArrowLeft", open(268), cart, open(284)],
  ["Tab", open(152), categories, null],
])("the key %j on a handle", (key, pane, options, next) => {
  expect(steppedBy(key, pane, options)).toEqual(next);
});
