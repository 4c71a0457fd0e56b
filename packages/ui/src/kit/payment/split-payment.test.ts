import { expect, test } from "vitest";
import { type PaymentEntry, type PaymentTerms, splitPayment } from "./payment-entry.ts";
import { initialPaymentMethod, type SplitMethod } from "./split-payment.ts";

test("a bill starts with the customer's way to pay, and never on account where that is not allowed", () => {
  expect(initialPaymentMethod("upi", "cash", false)).toBe("upi");
  expect(initialPaymentMethod(null, "card", false)).toBe("card");
  expect(initialPaymentMethod("credit", "cash", true)).toBe("credit");
  expect(initialPaymentMethod("credit", "cash", false)).toBe("none");
});

test.each<[string, SplitMethod[], string[]]>([
  ["UPI first, then cash away", ["upi"], ["upi 321.00"]],
  ["an amount that is there stays", ["upi", "card"], ["upi 0.50", "card 1.00"]],
])("the payment of an issued bill is moved to another method: %s", (_, added, expected) => {
  let entered: PaymentEntry | null = null;
  const recorded = [{ method: "cash", amount: "321.00" }] as const;
  const terms: PaymentTerms = { due: "321.00", autoFill: false, usual: "cash", recorded };
  const now = () =>
    splitPayment(entered, terms, (next) => {
      entered = next(entered);
    });
  for (const method of added) now().activate(method);
  if (added.length > 1) {
    now().setAmount("upi", "0.50");
    now().setAmount("card", "1");
  }
  now().remove("cash");
  expect(
    now()
      .billPayments()
      .map(({ method, amount }) => `${method} ${amount}`),
  ).toEqual(expected);
});
