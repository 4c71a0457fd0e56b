import { expect, test } from "vitest";
import { type PaymentEntry, type PaymentTerms, splitPayment } from "./payment-entry.ts";
import { initialPaymentMethod, type SplitMethod } from "./split-payment.ts";

test("a bill starts with the customer's way to pay, and never on account where that is not allowed", () => {
  expect(initialPaymentMethod("upi", "cash", false)).toBe("upi");
  expect(initialPaymentMethod(null, "card", false)).toBe("card");
  expect(initialPaymentMethod("credit", "cash", true)).toBe("credit");
  expect(initialPaymentMethod("credit", "cash", false)).toBe("none");
});

type Step = ["+" | "x" | "leave", SplitMethod] | [SplitMethod, string];

/** Plays the steps at the fields of a payment, and says what stands there then. */
function play(terms: Partial<PaymentTerms>, steps: readonly Step[]) {
  let entered: PaymentEntry | null = null;
  const now = () =>
    splitPayment(entered, { due: "298.00", autoFill: true, usual: "cash", ...terms }, (next) => {
      entered = next(entered);
    });
  for (const [what, value] of steps) {
    if (what === "+") now().activate(value as SplitMethod);
    else if (what === "x") now().remove(value as SplitMethod);
    else if (what === "leave") now().leaveAmount();
    else now().setAmount(what as "cash", value);
  }
  const paid = now()
    .payments()
    .map(({ method, amount }) => `${method} ${amount}`);
  return [...paid, ...(now().creditActive ? [`credit ${now().onAccount}`] : [])].join(", ");
}

const DEBT = { due: "892.00", autoFill: "debt" } as const;
const ISSUED = { autoFill: false, recorded: [{ method: "cash", amount: "298.00" }] } as const;

test.each<[string, Partial<PaymentTerms>, Step[], string]>([
  [
    "it was UPI, not cash",
    {},
    [
      ["cash", "100"],
      ["+", "upi"],
      ["x", "cash"],
    ],
    "upi 298.00",
  ],
  [
    "a typed part goes along beside Credit",
    {},
    [
      ["cash", "100"],
      ["+", "credit"],
      ["+", "upi"],
      ["x", "cash"],
    ],
    "upi 100.00, credit 198.00",
  ],
  [
    "also when its method goes first",
    {},
    [
      ["cash", "100"],
      ["+", "credit"],
      ["x", "cash"],
      ["+", "upi"],
    ],
    "upi 100.00, credit 198.00",
  ],
  [
    "what somebody typed is not written over",
    {},
    [
      ["cash", "100"],
      ["+", "credit"],
      ["+", "upi"],
      ["upi", "50"],
      ["x", "cash"],
    ],
    "upi 50.00, credit 248.00",
  ],
  [
    "part of a debt goes along",
    DEBT,
    [
      ["cash", "500"],
      ["+", "upi"],
      ["x", "cash"],
    ],
    "upi 500.00",
  ],
  [
    "also when its method goes first",
    DEBT,
    [
      ["cash", "500"],
      ["x", "cash"],
      ["+", "upi"],
    ],
    "upi 500.00",
  ],
  [
    "the second amount follows the first",
    DEBT,
    [
      ["cash", "500"],
      ["+", "upi"],
      ["cash", "600"],
    ],
    "cash 600.00, upi 292.00",
  ],
  [
    "also when that is emptied first",
    DEBT,
    [
      ["cash", "500"],
      ["+", "upi"],
      ["cash", ""],
      ["cash", "9"],
      ["cash", "90"],
    ],
    "cash 90.00, upi 802.00",
  ],
  [
    "an empty field changes nothing yet",
    {},
    [
      ["+", "upi"],
      ["cash", "100"],
      ["cash", ""],
    ],
    "upi 198.00",
  ],
  [
    "once it is left, the other takes all",
    {},
    [
      ["+", "upi"],
      ["cash", "100"],
      ["cash", ""],
      ["leave", "cash"],
    ],
    "upi 298.00",
  ],
  [
    "an issued bill: UPI first, then cash away",
    ISSUED,
    [
      ["+", "upi"],
      ["x", "cash"],
    ],
    "upi 298.00",
  ],
  [
    "an issued bill: amounts that are there stay",
    ISSUED,
    [
      ["+", "upi"],
      ["+", "card"],
      ["upi", "0.50"],
      ["card", "1"],
      ["x", "cash"],
    ],
    "upi 0.50, card 1.00",
  ],
])("%s", (_, terms, steps, expected) => expect(play(terms, steps)).toBe(expected));
