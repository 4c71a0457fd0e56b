/*
 * Checks the cart's figures in two ways: with fixed carts whose sums can be done by hand, and with
 * a thousand random ones. Each random cart is reckoned three times: by `cartTotals` as the screen
 * does it, by `computeDocument` from the payloads, and by `totalByRule`, which uses neither and
 * works in exact fractions. The screen's reckoning comes first, because the server's takes over
 * the discount and the points that came out of it. A random cart depends on nothing but its seed,
 * so the seed is enough to build it again.
 */
import { expect, test } from "vitest";
import { GST_SLABS, type TaxPolicy } from "#shared/money/gst.ts";
import { computeDocument, computeLine } from "#shared/rules/computation.ts";
import { cartLineAmounts } from "../lines/amounts.ts";
import { rice } from "../lines/cart.fixture.ts";
import { blankCharge, type Charge, chargesPayload, chargesTotals } from "../lines/charges.ts";
import { type CartLine, cartLineFromItem } from "../lines/line.ts";
import { cartLinesPayload } from "../save/line-payload.ts";
import { type CartRules, cartTotals } from "./totals.ts";

/**
 * Without a rate a line comes to quantity times price, so a test names only the fields that it is
 * about. `change` is spread last and wins over these defaults.
 */
const line = (change: Partial<CartLine>): CartLine => ({
  ...cartLineFromItem(rice),
  gstType: "exclusive",
  gstRate: "0",
  ...change,
});

test("an empty cart is worth nothing", () => {
  const { taxPolicy, supplyKind, ...totals } = cartTotals([], { roundOff: true });
  expect([taxPolicy, supplyKind]).toEqual(["regular", "intra"]);
  // What is no amount is taken out by name, and the rest must all be "0.00". A new amount in
  // `CartTotals` is thus checked by itself, while a new field of another kind has to be taken out
  // here.
  const { gst, discountAfterTax, itemCount, unitCount, priced: _, ...amounts } = totals;
  expect(new Set(Object.values(amounts))).toEqual(new Set(["0.00"]));
  expect({ gst, discountAfterTax, itemCount, unitCount }).toEqual({
    gst: { cgst: "0.00", sgst: "0.00", igst: "0.00" },
    discountAfterTax: false,
    itemCount: 0,
    unitCount: 0,
  });
});

test("a row's figures, with the discount before and after GST", () => {
  // 2 × 118 is 236.00 with GST in it, and 10 % off leaves 212.40 to pay either way. Before tax,
  // the GST is what 212.40 contains: 212.40 / 1.18 = 180.00, and 32.40 tax. After tax, it is still
  // reckoned on the full 236.00: 200.00 and 36.00. A discount of 150 % stops at the gross amount.
  const row = line({
    quantity: "2",
    unitPrice: "118",
    gstRate: "18",
    gstType: "inclusive",
    discountValue: "10",
  });
  const common = { gross: "236.00", discount: "23.60", total: "212.40" };
  expect(cartLineAmounts(row)).toEqual({ ...common, taxable: "180.00", tax: "32.40" });
  expect(cartLineAmounts(row, "afterTax")).toEqual({ ...common, taxable: "200.00", tax: "36.00" });
  expect(cartLineAmounts({ ...row, discountValue: "150" })).toMatchObject({
    discount: "236.00",
    total: "0.00",
  });
});

// Price, rules, expected round-off, expected total. Without a mode, half a rupee goes up. 10 % of
// 999.99 is 99.999, which is rounded to 100.00 and leaves 899.99. Discounts and points above the
// bill's worth stop at it, so that no total falls below zero.
test.each<[string, CartRules, string, string]>([
  ["100.50", { roundOff: true }, "0.50", "101.00"],
  ["100.50", { roundOff: true, roundOffMode: "down" }, "-0.50", "100.00"],
  ["100.01", { roundOff: true, roundOffMode: "up" }, "0.99", "101.00"],
  ["100.49", { roundOff: false }, "0.00", "100.49"],
  ["999.99", { roundOff: false, cartDiscount: "10" }, "0.00", "899.99"],
  ["999.99", { roundOff: false, cartDiscount: "5000", discountType: "flat" }, "0.00", "0.00"],
  ["999.99", { roundOff: false, pointsDiscount: "5000" }, "0.00", "0.00"],
])("%s with %o", (unitPrice, rules, roundOff, total) => {
  expect(cartTotals([line({ unitPrice })], rules)).toMatchObject({ roundOff, total });
});

test("an empty field counts as nothing", () => {
  // Half-typed fields: 2 × 0.5 with an empty discount makes 1.00, and the line without a quantity
  // adds 0.
  const typing = line({ quantity: "2", unitPrice: "0.5", discountValue: "" });
  expect(cartTotals([typing, line({ quantity: "" })], { roundOff: false }).total).toBe("1.00");
});

test("a barcode scanned into the quantity makes a long total, and does not stop the screen", () => {
  // 96385074 × 200 is 19277014800.00, and half of it is taken off each line, so two lines leave
  // that same amount as the base of the cart discount. 100 % of it brings the total to zero. In
  // the after-tax mode the 18 % is charged on the whole value of the one line, not on the half
  // that is left.
  const scanned = line({ quantity: "96385074", unitPrice: "200", gstRate: "18", discountValue: "50" });
  const totals = cartTotals([scanned, scanned], { roundOff: false, cartDiscount: "100" });
  expect(totals).toMatchObject({ cartBase: "19277014800.00", cartDiscount: "19277014800.00", total: "0.00" });
  expect(cartTotals([scanned], { roundOff: false, discountTaxMode: "afterTax" }).tax).toBe("3469862664.00");
});

test("a shop that charges no GST charges none on lines and charges either", () => {
  // The line is worth 100 and the delivery 120, so 18 % of 220 makes 39.60. The blank charge shows
  // that an unfilled row adds nothing.
  const charges = [{ ...blankCharge(), label: "Delivery", amount: "120", gstRate: "18" }, blankCharge()];
  const totals = (taxPolicy: TaxPolicy) =>
    cartTotals([line({ gstRate: "18" })], {
      roundOff: false,
      taxPolicy,
      charges: chargesTotals(charges, taxPolicy),
    });
  expect(totals("regular")).toMatchObject({ chargesTotal: "120.00", tax: "39.60", total: "259.60" });
  expect(totals("composition")).toMatchObject({ tax: "0.00", total: "220.00", gst: { cgst: "0.00" } });
});

/** The same numbers in every run: a failing cart can be looked at again. */
function numbers(seed: number) {
  let state = seed;
  return (below: number) => {
    // The product stays below 2^53, so plain numbers hold it exactly. The modulus is prime: a seed
    // from 1 up to just below it never leads to 0, whereas a seed of 0 would give nothing but
    // zeros.
    state = (state * 48_271) % 2_147_483_647;
    return state % below;
  };
}

function randomCart(seed: number) {
  // All choices draw from this one sequence, so their order is part of the cart. A draw that is
  // added or moved changes what every later draw of the same seed gives.
  const pick = numbers(seed);
  const one = <Choice>(...choices: readonly Choice[]) => choices[pick(choices.length)] as Choice;
  // `whole` is an upper bound that is not reached itself. The padding keeps leading zeros: 7 with
  // three decimals becomes ".007", not ".7".
  const decimal = (whole: number, decimals: number) =>
    decimals === 0
      ? `${pick(whole)}`
      : `${pick(whole)}.${String(pick(10 ** decimals)).padStart(decimals, "0")}`;

  const lines = Array.from({ length: 1 + pick(8) }, () => {
    // Drawn before the rest because the range of the discount hangs on it: below 300 rupees, or
    // below 101 per cent. Values over 100 % and flat discounts above a small line's worth are
    // wanted here, as they try the upper limit.
    const discountIsFlat = one(true, false);
    return line({
      quantity: decimal(one(3, 40), pick(4)),
      unitPrice: decimal(one(5, 900, 20_000), pick(5)),
      gstRate: one(...GST_SLABS),
      gstType: one("inclusive", "exclusive"),
      discountIsFlat,
      discountValue: one("", decimal(discountIsFlat ? 300 : 101, pick(3))),
    });
  });
  const charges: Charge[] = Array.from({ length: pick(3) }, () => ({
    ...blankCharge(),
    label: "Packing",
    amount: decimal(200, 2),
    gstRate: one(...GST_SLABS),
    gstType: one("inclusive", "exclusive"),
  }));
  // "regular" stands twice in the tax policies, so that about two carts in three are taxed.
  const rules = {
    cartDiscount: one("", decimal(101, 2)),
    discountType: one("pct", "flat"),
    roundOff: one(true, false),
    roundOffMode: one("nearest", "down", "up"),
    discountTaxMode: one("beforeTax", "afterTax"),
    supplyKind: one("intra", "inter"),
    taxPolicy: one("regular", "regular", "composition"),
    pointsDiscount: one("0", decimal(500, 2)),
  } as const;
  return { lines, charges, rules };
}

type RandomCart = ReturnType<typeof randomCart>;

/** The total by the rule, in exact fractions of a paisa that are rounded only where the rule rounds. */
function totalByRule({ lines, charges, rules }: RandomCart): bigint {
  // Numerator and denominator. Nothing is rounded as long as a value is kept like this.
  type Fraction = readonly [bigint, bigint];
  // "12.5" becomes 125/10. The leading 0 lets an empty text be read as 0/1.
  const read = (text: string): Fraction => {
    const [whole = "", decimals = ""] = text.split(".");
    return [BigInt(`0${whole}${decimals}`), 10n ** BigInt(decimals.length)];
  };
  // Multiplies everything first and rounds once, half up: 99999 paise at 10 % are 999990/100,
  // which gives (1999980 + 100) / 200 = 10000. It holds for amounts from zero up, since bigint
  // division cuts towards zero.
  const product = (...factors: Fraction[]): bigint => {
    const [top, bottom] = factors.reduce(([a, b], [c, d]) => [a * c, b * d]);
    return (top * 2n + bottom) / (bottom * 2n);
  };
  const whole = (paise: bigint): Fraction => [paise, 1n];
  const hundredth: Fraction = [1n, 100n];
  const rupees = (text: string) => product(read(text), whole(100n));
  // Sorts a copy, so the index of an amount still names its line in `share`.
  const sorted = (amounts: bigint[]) => amounts.toSorted((a, b) => Number(a - b));
  const least = (...amounts: bigint[]) => sorted(amounts)[0] ?? 0n;
  const sum = (amounts: bigint[]) => amounts.reduce((a, b) => a + b, 0n);
  const taxed = rules.taxPolicy === "regular";
  // A price that includes GST already holds the tax and is left as it is.
  const withTax = (value: bigint, { gstRate, gstType }: Pick<CartLine, "gstRate" | "gstType">) =>
    taxed && gstType === "exclusive" ? value + product(whole(value), read(gstRate), hundredth) : value;
  // A discount takes off the amount itself at most, whether it is typed in rupees or per cent.
  const part = (amount: bigint, typed: string, flat: boolean) =>
    least(amount, flat ? rupees(typed) : product(whole(amount), read(typed), hundredth));
  // Each gets its share rounded down; what is left goes out paisa by paisa to whoever lost most.
  const share = (amount: bigint, weights: bigint[]) => {
    const all = sum(weights);
    // Nothing to share out by, and a bigint division by zero would throw. The weights are all zero
    // here, so they serve as the shares.
    if (all === 0n) return weights;
    // 100 paise over three equal weights give 33 each, with one left over. All three lost the
    // same, and `indexOf` finds the first, so the result is 34, 33, 33.
    const shares = weights.map((weight) => (amount * weight) / all);
    const lost = weights.map((weight, index) => amount * weight - (shares[index] ?? 0n) * all);
    for (let left = amount - sum(shares); left > 0n; left--) {
      const most = lost.indexOf(sorted(lost).at(-1) ?? 0n);
      shares[most] = (shares[most] ?? 0n) + 1n;
      // Below any real remainder, so no line gets a second paisa. There are always fewer paise
      // left than lines that lost something.
      lost[most] = -1n;
    }
    return shares;
  };

  const values = lines.map((one) => product(read(one.quantity), read(one.unitPrice), whole(100n)));
  const own = lines.map((one, index) => part(values[index] ?? 0n, one.discountValue, one.discountIsFlat));
  const net = values.map((value, index) => value - (own[index] ?? 0n));
  // Points are limited to what the lines' own discounts leave, and spread by the same amounts, so
  // no line is pushed below zero.
  const points = share(least(rupees(rules.pointsDiscount), sum(net)), net);
  const before = rules.discountTaxMode === "beforeTax";
  // What each line brings to the bill discount. Points come off ahead of the tax in both modes; a
  // line's own discount comes off after the tax in the after-tax mode, though its size was
  // measured on the value without added tax.
  const open = lines.map((one, index) => {
    const left = (values[index] ?? 0n) - (points[index] ?? 0n);
    return (before ? left : withTax(left, one)) - (own[index] ?? 0n);
  });
  const bill = part(sum(open), rules.cartDiscount, rules.discountType === "flat");
  const off = share(bill, open);
  // In the before-tax mode the tax is added only now, when the line's share of the bill discount
  // is gone. In the other mode `open` has it already.
  const due = lines.map((one, index) => {
    const left = (open[index] ?? 0n) - (off[index] ?? 0n);
    return before ? withTax(left, one) : left;
  });
  // Charges stay outside points and bill discount, but count towards the round-off.
  const extra = charges.map(({ amount, gstRate, gstType = "exclusive" }) =>
    withTax(rupees(amount), { gstRate, gstType }),
  );
  const total = sum(due) + sum(extra);
  if (!rules.roundOff) return total;
  // Added before cutting to whole rupees: 10050 paise become 10100 by "nearest" and 10000 by
  // "down", and 10001 become 10100 by "up".
  const added = { nearest: 50n, down: 0n, up: 99n }[rules.roundOffMode];
  return ((total + added) / 100n) * 100n;
}

/** What the server makes of the request that the screen sends. */
function totalOnServer({ lines, charges, rules }: RandomCart, cartDiscount: string, points: string): string {
  // Both a policy other than "regular" and a missing rate end as "0".
  const rate = (gstRate: string | null | undefined) => (rules.taxPolicy === "regular" && gstRate) || "0";
  return computeDocument({
    lines: cartLinesPayload(lines).map((sent, index) => ({
      quantity: sent.quantity,
      unitPrice: sent.unitPrice ?? "0",
      discountAmount: sent.discountAmount ?? "0",
      gstRate: rate(lines[index]?.gstRate),
      gstType: lines[index]?.gstType ?? "inclusive",
    })),
    billDiscount: cartDiscount,
    charges: chargesPayload(charges).map(({ amount, gstRate, gstType }) =>
      computeLine({
        quantity: "1",
        unitPrice: amount,
        discountAmount: "0",
        gstRate: rate(gstRate),
        gstType: gstType ?? "exclusive",
      }),
    ),
    rounding: { enabled: rules.roundOff, mode: rules.roundOffMode },
    mode: rules.discountTaxMode,
    pointsDiscount: points,
  }).totals.total;
}

test("random carts: screen, server and the rule agree to the paisa", () => {
  for (let seed = 1; seed <= 1000; seed++) {
    const cart = randomCart(seed);
    // Charges are reckoned apart from the lines, so they need the same tax policy as the cart.
    const charges = chargesTotals(cart.charges, cart.rules.taxPolicy);
    const shown = cartTotals(cart.lines, { ...cart.rules, charges });
    // Dropping the point gives paise only because the amounts have two decimals: "12.50" is read
    // as 1250.
    const paise = (text: string) => BigInt(text.replace(".", ""));

    // The seed stands on both sides so that a failure names the cart to build again.
    expect({ seed, total: paise(shown.total) }).toEqual({ seed, total: totalByRule(cart) });
    // The server gets the discount in rupees as the screen worked it out, never the percentage
    // that was typed.
    expect(totalOnServer(cart, shown.cartDiscount, shown.pointsDiscount)).toBe(shown.total);
    const { cgst, sgst, igst } = shown.gst;
    // Splitting the tax into its heads must not lose or add a paisa, also where the amount is odd.
    expect(paise(cgst) + paise(sgst) + paise(igst)).toBe(paise(shown.tax));
  }
});
