/*
 * Checks the story that billTimeline tells of a bill, as plain lines of text in order of time.
 * Small builders make payments, an edit and a return at set times on one day, and each test
 * compares the whole list, so an entry too many or out of place fails as well. The cases turn on
 * the minute around issue, on refunds, and on money held beforehand.
 */
import { expect, test } from "vitest";
import type { PaymentResponse } from "#shared/commerce/bill-payments.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { sampleBill } from "#ui/documents/sample-bill.ts";
import { billTimeline } from "./timeline.ts";

const at = (time: string) => `2026-06-12T${time}.000Z`;
/**
 * The time doubles as the id, so two payments of one bill need different times.
 */
const payment = (amount: string, time: string): PaymentResponse => ({
  id: time,
  method: "cash",
  amount,
  reference: null,
  createdByName: "Ravi",
  createdAt: at(time),
  moneyAccountId: null,
});

/**
 * Issued at 05:00. The payment 20 seconds later belongs to the sale, the one at 06:00 does not.
 * The -50 comes before the cancelling and counts as a refund on edit; the -750 falls on the very
 * moment of it and counts as given back to the customer.
 */
const bill = sampleBill({
  total: "1200.00",
  finalizedAt: at("05:00:00"),
  payments: [
    payment("300.00", "05:00:20"),
    payment("500.00", "06:00:00"),
    payment("-50.00", "08:00:00"),
    payment("-750.00", "09:00:00"),
  ],
  voidedAt: at("09:00:00"),
  voidReason: "Billed twice",
  editCount: 1,
});
const edit = {
  id: "e1",
  action: "updated" as const,
  changes: [{ field: "total", from: "1000.00", to: "1200.00" }],
  event: null,
  actorName: "Asha",
  createdAt: at("07:00:00"),
};
const returned = {
  id: "r1",
  returnNumber: "RET-1",
  appliedToInvoice: "100.00",
  refunded: "20.00",
  refundMethod: "credit",
  createdAt: at("06:30:00"),
  createdByName: "Ravi",
  voidedAt: null,
} as ReturnResponse;

type History = Parameters<typeof billTimeline>[0];
/**
 * The default stands before the spread, so a test may bring its own settlement.
 */
const lines = (history: Omit<History, "settlement"> & Partial<History>) =>
  billTimeline({ settlement: { otherCredit: "0.00" }, ...history }).map(({ title, details = [] }) =>
    [title, ...details].join(" | "),
  );

test("a bill's history tells what was paid at issue from what came later", () => {
  expect(lines({ bill, returns: [returned], trail: [edit], paymentsKnown: true })).toEqual([
    // Of the 1,000 that it came to at first, not of today's 1,200.
    "Invoice created | Paid ₹300.00 · Cash | Credit · ₹700.00",
    "Payment recorded | Paid ₹500.00 · Cash",
    "Return issued | Credit note RET-1 | ₹100.00 settled against this invoice | Refunded ₹20.00 · Credit",
    "Invoice edited | Total: 1000.00 → 1200.00",
    "Refund on edit | Paid -₹50.00 · Cash",
    "Refunded to customer | Paid -₹750.00 · Cash",
    "Invoice cancelled | Billed twice",
  ]);
});

test("money that goes back within the minute of issue was no part of the sale", () => {
  // The -200 lies within the minute but is negative, so it gets an entry of its own. Counted into
  // the sale, it would leave 100 paid of the first 300 and show a credit of 200 that never was.
  const corrected = sampleBill({
    total: "100.00",
    finalizedAt: at("05:00:00"),
    payments: [payment("300.00", "05:00:00"), payment("-200.00", "05:00:40")],
  });
  const change = {
    ...edit,
    createdAt: at("05:00:40"),
    changes: [{ field: "total", from: "300.00", to: "100.00" }],
  };
  expect(lines({ bill: corrected, returns: [], trail: [change], paymentsKnown: true })).toEqual([
    "Invoice created | Paid ₹300.00 · Cash",
    "Refund on edit | Paid -₹200.00 · Cash",
    "Invoice edited | Total: 300.00 → 100.00",
  ]);
});

test("money that the shop held for the customer pays the bill, and is no payment of before it", () => {
  // Paid three hours before issue, so an advance: the 300 gets no entry of its own. With 400 of
  // other credit it makes the 700 that was held.
  const paid = sampleBill({
    total: "700.00",
    finalizedAt: at("05:00:00"),
    payments: [payment("300.00", "02:00:00")],
  });
  const history = { bill: paid, returns: [], trail: [], paymentsKnown: true };
  expect(lines({ ...history, settlement: { otherCredit: "400.00" } })).toEqual([
    "Invoice created | Credit · ₹700.00 | ₹700.00 paid with the customer's credit",
  ]);
});

test("the counter's own copy does not make a paid bill a credit sale", () => {
  // Payments are emptied but not known to be none, so the first entry must stay without details.
  const copy = { ...bill, payments: [], voidedAt: null };
  expect(lines({ bill: copy, returns: [], trail: [], paymentsKnown: false })).toEqual(["Invoice created"]);
});
