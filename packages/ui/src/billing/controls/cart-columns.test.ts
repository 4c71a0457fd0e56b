/*
 * Checks which cart columns remain as the room shrinks: all five at null or 769, three at 587, two
 * at 300.
 */
import { expect, test } from "vitest";
import { columnsWithRoom } from "./cart-columns.ts";

test.each([
  [null, ["unit", "price", "disc", "gst", "gstAmount"]],
  [769, ["unit", "price", "disc", "gst", "gstAmount"]],
  [587, ["unit", "price", "disc"]],
  [300, ["price", "disc"]],
])("in a room of %s the cart shows %j", (room, shown) => {
  expect(columnsWithRoom(["unit", "price", "disc", "gst", "gstAmount"], room)).toEqual(shown);
});
