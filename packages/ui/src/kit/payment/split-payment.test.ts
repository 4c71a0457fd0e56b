import { expect, test } from "vitest";
import { initialPaymentMethod } from "./split-payment.ts";

test("a bill starts with the customer's way to pay, and never on account where that is not allowed", () => {
  expect(initialPaymentMethod("upi", "cash", false)).toBe("upi");
  expect(initialPaymentMethod(null, "card", false)).toBe("card");
  expect(initialPaymentMethod("credit", "cash", true)).toBe("credit");
  expect(initialPaymentMethod("credit", "cash", false)).toBe("none");
});
