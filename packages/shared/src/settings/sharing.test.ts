/*
 * Checks what the share window shows for a kind of document and how a share message is filled in.
 */
import { expect, test } from "vitest";
import { fillShareMessage, shareWindowFor } from "./sharing.ts";

test("each kind of document has its share window", () => {
  expect(shareWindowFor(undefined, "invoice")).toEqual({
    showExpiry: false,
    showMessage: true,
    message: null,
  });
  expect(shareWindowFor({ window: { supplierLedger: { message: "  " } } }, "supplierLedger")).toEqual({
    showExpiry: true,
    showMessage: true,
    message: null,
  });
  expect(
    shareWindowFor(
      { window: { invoice: { showExpiry: true, showMessage: false, message: " Hi " } } },
      "invoice",
    ),
  ).toEqual({ showExpiry: true, showMessage: false, message: " Hi " });
});

/**
 * The shop's name holds "$&", which a plain replacement string would expand, so the row that
 * prints it proves that it comes through unchanged.
 */
const values = {
  customer: "Asha",
  shop: "Cash & Carry $& Sons",
  number: "I-26-1",
  amount: "₹10",
  link: "https://x",
};
// Each change is laid over values. The last row has no {link}, so its trailing blanks are trimmed
// and the link follows on a new line.
test.each([
  ["Hello {customer}, {link}", {}, "Hello Asha, https://x"],
  ["Hello {customer}, {link}", { customer: " " }, "Hello, https://x"],
  ["From {shop}: {amount} {Link} {other}", { link: "" }, "From Cash & Carry $& Sons: ₹10 {Link} {other}"],
  ["Bill {number}  \n", {}, "Bill I-26-1\nhttps://x"],
])("%j with %j reads %j", (template, change, text) => {
  expect(fillShareMessage(template, { ...values, ...change })).toBe(text);
});
