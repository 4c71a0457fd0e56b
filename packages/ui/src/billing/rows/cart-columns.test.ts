/*
 * Checks which cart columns stay as the room shrinks, through `cartLayout` with widths that are
 * given or come from `figureWidths`.
 */
import { expect, test } from "vitest";
import { blankCartLine } from "../lines/line.ts";
import { cartLayout, figureWidths } from "./cart-columns.ts";

const inCrores = figureWidths([{ ...blankCartLine(), unitPrice: "12345678.00" }], {
  subtotal: "12345678.00",
  tax: "2222222.04",
});

test("where rates are chosen in the rows, other columns go before theirs", () => {
  // The tax amount goes first and then the unit, as the rate is kept. Price and discount are never
  // dropped, so 300 shows no fewer columns than 587.
  const chosen = ["unit", "price", "disc", "gst", "gstAmount"] as const;
  expect(cartLayout(chosen, 587, {}, true).shown).toEqual(["price", "disc", "gst"]);
  expect(cartLayout(chosen, 300, {}, true).shown).toEqual(["price", "disc", "gst"]);
});

// A room of null is not measured yet and hides nothing. Wide figures cost a column in the same
// room.
test.each([
  [null, {}, ["unit", "price", "disc", "gst", "gstAmount"]],
  [769, {}, ["unit", "price", "disc", "gst", "gstAmount"]],
  [769, inCrores, ["unit", "price", "disc", "gst"]],
  [587, {}, ["unit", "price", "disc"]],
  [587, inCrores, ["price", "disc"]],
  [300, {}, ["price", "disc"]],
])("in a room of %s with figures of %j the cart shows %j", (room, figures, shown) => {
  expect(cartLayout(["unit", "price", "disc", "gst", "gstAmount"], room, figures).shown).toEqual(shown);
});
