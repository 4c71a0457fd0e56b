import { expect, test } from "vitest";
import { placePopup } from "./placement.ts";

const view = { width: 1000, height: 700 };
const anchorAt = (left: number, top: number, width = 60, height = 28) => ({
  left,
  top,
  right: left + width,
  bottom: top + height,
});

test.each([
  ["unknown height, comfortable room below", anchorAt(100, 522), {}, { top: 554, left: 100 }],
  ["unknown height, little room below", anchorAt(100, 572), {}, { bottom: 132, left: 100 }],
  ["fits above only", anchorAt(100, 522), { height: 200 }, { bottom: 182, left: 100 }],
  ["fits below only", anchorAt(100, 20), { height: 300 }, { top: 52, left: 100 }],
  ["passes the right edge", anchorAt(950, 20, 40), { width: 172 }, { top: 52, left: 818 }],
  ["aligned right on request", anchorAt(500, 20), { width: 172, align: "right" }, { top: 52, left: 388 }],
  ["aligned right, of unknown width", anchorAt(500, 20), { minWidth: 172, align: "right" }, { right: 440 }],
  ["held inside the left edge", anchorAt(20, 20), { width: 172, align: "right" }, { top: 52, left: 8 }],
] as const)("%s", (_case, anchor, options, expected) => {
  expect(placePopup(anchor, view, options)).toMatchObject(expected);
});

test("a window narrower than the popup keeps the left margin", () => {
  expect(placePopup(anchorAt(0, 0), { width: 180, height: 700 }, { width: 172 }).left).toBe(8);
});

test("the height is what the chosen side offers, at most the limit", () => {
  expect(placePopup(anchorAt(0, 600), view, { maxHeight: 264 }).maxHeight).toBe(264);
  expect(placePopup(anchorAt(0, 300), { width: 1000, height: 450 }, { height: 900 }).maxHeight).toBe(288);
  expect(placePopup(anchorAt(0, 0), { width: 1000, height: 20 }).maxHeight).toBe(0);
});
