import { expect, test } from "vitest";
import { paymentStateOf, stockToOrder } from "./short-lists.ts";

test("items that are out come before those that run low, each once", () => {
  const items = (...ids: string[]) => ids.map((itemId) => ({ itemId }));
  const shown = stockToOrder(items("a", "b"), items("b", "c", "d"));
  expect(shown.map(({ item, isOut }) => item.itemId + (isOut ? "!" : ""))).toEqual(["a!", "b!", "c", "d"]);
});

test("a bill is paid when nothing is left, also one of nothing", () => {
  expect([paymentStateOf("0", "0"), paymentStateOf("100", "40"), paymentStateOf("100", "0")]).toEqual([
    "paid",
    "partial",
    "due",
  ]);
});
