/*
 * Checks the small pure helpers behind the dashboard lists with plain values.
 */
import { expect, test } from "vitest";
import { initialsOf, lowStockCard, paymentStateOf, tenderColour } from "./dashboard-lists.ts";

test("items that are out come before those that run low, each once", () => {
  const items = (...ids: string[]) => ids.map((id) => ({ id }));
  // "b" is in both lists and stays critical; "e" falls to the limit of four.
  const shown = lowStockCard(items("a", "b"), items("b", "c", "d", "e"));
  expect(shown.map(({ item, critical }) => item.id + (critical ? "!" : ""))).toEqual(["a!", "b!", "c", "d"]);
});

test("a bill is paid when nothing is left, also one of nothing", () => {
  // Amounts are strings compared as numbers, total first: 0 paid of 0 counts as paid.
  expect([paymentStateOf("0", "0"), paymentStateOf("100", "40"), paymentStateOf("100", "0")]).toEqual([
    "paid",
    "partial",
    "due",
  ]);
  expect([initialsOf("  Asha  Kumari Rao "), initialsOf("ravi"), initialsOf("")]).toEqual(["AK", "R", ""]);
  // An unlisted method gets the fallback colour.
  expect([tenderColour("UPI"), tenderColour("cheque")]).toEqual(["var(--accent)", "var(--line-strong)"]);
});
