/*
 * Checks that outdated column preferences are completed with newer columns and cleared of vanished
 * fields.
 */
import { expect, test } from "vitest";
import { currentCartColumns } from "./cart-columns.ts";

test("columns that an older setting did not know stand where they belong", () => {
  expect(currentCartColumns({ order: ["gst", "unit"], visible: ["gst"] }, [])).toEqual({
    order: ["hsn", "gst", "mrp", "price", "disc", "unit", "gstAmount"],
    visible: ["gst", "price", "disc", "gstAmount"],
  });
  // The removed field "cf:gone" disappears, while the unknown "cf:size" joins at the end, switched
  // on.
  const withFields = currentCartColumns({ order: ["cf:gone", "hsn"], visible: ["cf:gone"] }, ["cf:size"]);
  expect(withFields.order.at(-1)).toBe("cf:size");
  expect(withFields.visible).toEqual(["unit", "price", "disc", "gst", "gstAmount", "cf:size"]);
});
