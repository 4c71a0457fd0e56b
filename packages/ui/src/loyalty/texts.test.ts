import { expect, test } from "vitest";
import type { LoyaltyTransaction } from "#shared/settings/loyalty.ts";
import { issuedChange, loyaltyActivityText, loyaltyRulesSummary } from "./texts.ts";

const rules = {
  earningMethod: "per_amount" as const,
  earnPerAmount: 100,
  earnPercent: 2,
  redeemBlockPoints: 100,
  redeemBlockValue: "50.00",
  expiryMonths: 12,
  pointName: "point",
};

test("the rules read as one line", () => {
  expect([
    loyaltyRulesSummary(rules),
    loyaltyRulesSummary({ ...rules, earningMethod: "percent_of_bill", expiryMonths: 0 }),
    loyaltyRulesSummary({ ...rules, pointName: "star" }),
  ]).toEqual([
    "Earn ₹100 = 1 point · Redeem 100 points = ₹50.00 · Points expire after 12 months",
    "Earn 2% of the bill as points · Redeem 100 points = ₹50.00 · Points never expire",
    "Earn ₹100 = 1 star · Redeem 100 stars = ₹50.00 · Stars expire after 12 months",
  ]);
});

test("issued points are compared only with a period that had some", () => {
  expect([issuedChange(70, 80), issuedChange(90, 80), issuedChange(5, 0)]).toEqual([
    "-12.5% vs last 30 days",
    "+12.5% vs last 30 days",
    "no earlier period to compare",
  ]);
});

const entry: LoyaltyTransaction = {
  id: "e1",
  customerId: "c1",
  customerName: "Ravi Kumar",
  type: "earn",
  points: 12,
  billId: "b1",
  billNumber: "I-7",
  amount: "1250.00",
  note: null,
  createdAt: "2026-06-12T05:00:00.000Z",
};

test.each([
  [{}, "I-7 · ₹1,250.00 spent"],
  [{ amount: null }, "Manual adjustment"],
  [{ type: "redeem", billNumber: null }, "Redeemed at billing · "],
  [{ type: "reverse", note: "Bill cancelled" }, "Bill cancelled"],
  [{ type: "reverse" }, "Points reversed"],
  [{ type: "expire", note: "ignored" }, "Points expired"],
  [{ type: "adjust", note: "Birthday" }, "Birthday"],
] as const)("%o reads %s", (change, text) => {
  expect(loyaltyActivityText({ ...entry, ...change })).toBe(text);
});
