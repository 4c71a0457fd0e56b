/*
 * Checks what paymentChangeEffect makes of lower, higher, equal and unusable amounts for one
 * recorded payment, and of an amount above a maximum.
 */
import { expect, test } from "vitest";
import { paymentChangeEffect } from "./payment-change.ts";

/**
 * The parts add up: 200.00 unallocated and 500.00 plus 300.00 allocated make 1,000.00. INV-2
 * stands first and is therefore released first.
 */
const payment = {
  amount: "1000.00",
  unallocated: "200.00",
  allocations: [
    { documentId: "b2", documentNumber: "INV-2", date: null, amount: "500.00" },
    { documentId: "b1", documentNumber: "INV-1", date: null, amount: "300.00" },
  ],
  openDue: "300.00",
  maxAmount: null,
};

test.each([
  ["200", "spread", { kind: "down", fromAdvance: "200.00", released: ["INV-2 500.00", "INV-1 100.00"] }],
  ["400", "spread", { kind: "down", fromAdvance: "200.00", released: ["INV-2 400.00"] }],
  ["900", "spread", { kind: "down", fromAdvance: "100.00", released: [] }],
  ["1500", "spread", { kind: "up", extra: "500.00", settles: "300.00", onAccount: "200.00" }],
  ["1500", "advance", { kind: "up", extra: "500.00", settles: "0.00", onAccount: "500.00" }],
  [" 1000.0 ", "spread", { kind: "same" }],
  ["0", "spread", { kind: "invalid" }],
  ["-5", "spread", { kind: "invalid" }],
  ["10.005", "spread", { kind: "invalid" }],
] as const)("a payment of 1,000 changed to %s (%s)", (typed, mode, expected) => {
  const effect = paymentChangeEffect(payment, typed, mode);
  // Released documents are flattened to short texts for the table. An empty list is still truthy,
  // so only the other kinds are compared as they are.
  const released =
    effect.kind === "down" && effect.released.map(({ number, amount }) => `${number} ${amount}`);
  expect(released ? { ...effect, released } : effect).toEqual(expected);
});

test("a payment above what is owed says what the most is", () => {
  const supplier = { ...payment, maxAmount: "1200.00" };
  expect(paymentChangeEffect(supplier, "1200.01", "spread")).toEqual({ kind: "over", max: "1200.00" });
});
