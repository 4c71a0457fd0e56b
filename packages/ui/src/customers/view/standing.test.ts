/*
 * Checks the credit left, the text for due and advance, and the length of membership as plain
 * functions, with no page or server.
 */
import { expect, test } from "vitest";
import { creditStanding } from "#ui/data/credit-standing.ts";
import { dueAndAdvance } from "#ui/data/customers.ts";
import { memberSinceText } from "./member-since.ts";

test.each([
  ["10000.00", "2500.50", undefined, { available: "7499.50", over: null }],
  // What is owed at all branches counts, not what this one sees.
  ["10000.00", "0.00", "12500.00", { available: "0.00", over: "2500.00" }],
  ["10000.00", "-200.00", undefined, { available: "10000.00", over: null }],
  ["0.00", "0.00", undefined, { available: "0.00", over: null }],
])("with a limit of %s and %s owed", (creditLimit, balanceDue, wholeOutstanding, left) => {
  // `wholeOutstanding` takes the place of the balance when it is given. A negative balance does
  // not raise what is available above the limit.
  expect(creditStanding({ creditLimit, balanceDue }, { wholeOutstanding })).toEqual({
    limit: creditLimit,
    ...left,
  });
});

test.each([
  ["600.00", "400.00", "₹1,000 due, ₹400 in advance"],
  ["0.00", "400.00", "₹400 due, ₹400 in advance"],
  ["-400.00", "700.00", "₹300 due, ₹700 in advance"],
  ["-400.00", "400.00", undefined],
  ["600.00", "0.00", undefined],
])("a balance of %s with %s held", (balanceDue, advance, text) => {
  // The due is the balance plus the advance: -400 + 700 = 300. There is no text when either side
  // is zero.
  expect(dueAndAdvance({ balanceDue, advance })).toBe(text);
});

test.each([
  ["2026-07-01", "0 months"],
  ["2026-01-01", "5 months"],
  ["2025-06-01", "1 yr"],
  ["2024-05-01", "2 yrs 1 month"],
])("a customer since %s, on 1 June 2026", (since, text) => {
  // The fixed "now" keeps the results independent of the day the tests run.
  expect(memberSinceText(since, Date.parse("2026-06-01"))).toBe(text);
});
