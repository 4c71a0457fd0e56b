/*
 * Checks the functions that work on a single grid row: its state, what a changed cell does to
 * issues and results, the merge with a record that was read again, and the marks for what a schema
 * refuses. The readers of amounts and GST rates are tried here too. Changes return new rows, so
 * several tests pass the outcome of one call on to the next.
 */
import { expect, test } from "vitest";
import { CreateSupplierSchema } from "#shared/commerce/suppliers.ts";
import { parseGstCell, parseNumberCell } from "./cell-values.ts";
import {
  type BulkGridRow,
  bulkRowState,
  changedKeys,
  judgedBy,
  overRecord,
  rowNeedsAttention,
  withCell,
} from "./rows.ts";
import { supplierCreatePayload } from "./suppliers/payloads.ts";

const row = (values: Record<string, string>, rest: Partial<BulkGridRow> = {}): BulkGridRow => ({
  id: "r1",
  values,
  ...rest,
});

// Each case gives a row, its state and whether it needs attention, where `name` and `price` are
// needed. The two answers are independent: an optional value alone leaves the row "empty" but
// needs attention, and a refused row stays "valid" and needs it too.
test.each([
  ["nothing", row({}), "empty", false],
  ["blanks alone", row({ name: "  " }), "empty", false],
  ["an optional value alone", row({ mrp: "50" }), "empty", true],
  ["a name alone", row({ name: "Salt" }), "partial", true],
  ["everything needed", row({ name: "Salt", price: "20" }), "valid", false],
  [
    "a wrong value beside it",
    row({ name: "Salt", price: "20", mrp: "x" }, { issues: { mrp: "not-a-number" } }),
    "partial",
    true,
  ],
  [
    "a refusal",
    row({ name: "Salt", price: "20" }, { result: { kind: "error", message: "Taken" } }),
    "valid",
    true,
  ],
])("a row with %s", (_, given, state, isProblem) => {
  expect([bulkRowState(given, "name", ["price"]), rowNeedsAttention(given, "name", ["price"])]).toEqual([
    state,
    isProblem,
  ]);
});

test("a changed cell settles its own issue and the last refusal", () => {
  const given = row({ a: "x", b: "y" }, { issues: { a: "too-long", b: "too-long" } });
  // `withCell` carries over only id, values and issues, so the result is gone after one change;
  // the key `issues` goes with the last issue.
  const once = withCell({ ...given, result: { kind: "error", message: "Taken" } }, "a", "1");
  expect(once).toEqual({ id: "r1", values: { a: "1", b: "y" }, issues: { b: "too-long" } });
  expect(withCell(once, "b", "2")).toEqual({ id: "r1", values: { a: "1", b: "2" } });
});

test("a GSTIN brings its state along, and keeps it", () => {
  const given = row({ state: "Karnataka" });
  // Blanks and small letters don't matter: the state code 27 still gives Maharashtra.
  const typed = withCell(given, "gstin", "27aapfu 0939f 1zv");
  expect([typed.values.state, changedKeys(typed, given.values)]).toEqual(["Maharashtra", ["state", "gstin"]]);
  // As long as the GSTIN stands, its state is written over the chosen one. Once it is emptied,
  // Kerala stays.
  expect(withCell(typed, "state", "Kerala").values.state).toBe("Maharashtra");
  expect(withCell(withCell(typed, "gstin", ""), "state", "Kerala").values.state).toBe("Kerala");
});

test("what was typed stays over a record that is read again, and a tag that a colleague has given too", () => {
  const before = { name: "Oil Press", city: "Erode", tags: "Oil" };
  const stored = { name: "Oil Press", city: "Salem", tags: "Oil, Local" };
  // Only name and tags differ from `before`, so the city comes from the stored record. Typing
  // added Monthly, which joins the stored Oil and Local.
  const typed = { ...before, name: "Oil Mill", tags: "Oil, Monthly" };
  expect(overRecord(typed, before, stored)).toEqual({
    name: "Oil Mill",
    city: "Salem",
    tags: "Oil, Local, Monthly",
  });
});

test("blanks around a value are no change", () => {
  // A blank at the end and an empty cell against a missing one don't count. `d` does: the row has
  // lost its 5.
  expect(changedKeys(row({ a: "12 ", b: "", c: "3" }), { a: "12", c: "4", d: "5" })).toEqual(["c", "d"]);
});

test("amounts and rates are read as people write them, and never guessed", () => {
  // 84.7457627 is rounded to two places. "89,90" is refused, since it could mean 8990 or 89.90.
  const money = [
    "Rs. 1,250.50/-",
    "1,00,000",
    " ",
    "84.7457627",
    "-3",
    "12.5.1",
    "89,90",
    "8901234567894",
  ].map((text) => parseNumberCell(text, "money"));
  expect(money.map(({ value, issue }) => issue ?? value)).toEqual([
    "1250.50",
    "100000",
    "",
    "84.75",
    "below-zero",
    ...Array(3).fill("not-a-number"),
  ]);
  // Needless zeros go, so "05" is 5 and "0.250" is 0.25. 15 is a number but no slab.
  const rates = ["18%", "05", "0.250", "", "15", "GST 18"].map(parseGstCell);
  expect(rates.map(({ value, issue }) => issue ?? value)).toEqual([
    "18",
    "5",
    "0.25",
    "",
    "gst-not-a-slab",
    "gst-not-a-slab",
  ]);
});

test("what the server would refuse of a new record is marked until it is right", () => {
  const judge = judgedBy(CreateSupplierSchema, supplierCreatePayload);
  const typed = { name: "Mill", phone: "", email: "mill@", website: "www.mill.in", creditDays: "4000" };
  // The empty phone isn't marked, as only filled cells are. The issue of `tdsRate` isn't
  // "refused", so judging again leaves it in place.
  const wrong = judge(row(typed, { issues: { tdsRate: "not-a-number" } }));
  expect(wrong.issues).toEqual({ email: "refused", creditDays: "refused", tdsRate: "not-a-number" });
  expect(judge(row({ ...typed, email: "mill@shop.in", creditDays: "15" })).issues).toBeUndefined();
});
