/*
 * Pins down the text and caret that `insertVariable` returns with a selection, without one and for
 * an empty message.
 */
import { expect, test } from "vitest";
import { insertVariable } from "./share-message.ts";

// In the first case `Hello ` has 6 characters and `{customer}` 10, hence caret 16; the selected
// `you` is gone.
test("a placeholder goes where the cursor is; an empty message starts from the built-in one", () => {
  expect(insertVariable("Hello you,", "Ours", "customer", { start: 6, end: 9 })).toEqual({
    text: "Hello {customer},",
    caret: 16,
  });
  expect(insertVariable("Hello", "Ours", "link")).toEqual({ text: "Hello{link}", caret: 11 });
  expect(insertVariable("", "Ours ", "amount", { start: 0, end: 0 })).toEqual({
    text: "Ours {amount}",
    caret: 13,
  });
});
