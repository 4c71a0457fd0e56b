import { add, portion, spread, taxed } from "./parts.ts";

/** What stands on one line of a bill: a price for one, and what was taken off that line alone. */
export interface Asked {
  quantity: number;
  /** In hundredths of a paisa: a kilo out of a sack has no round price. */
  price: number;
  discount: number;
  rate: number;
  isInclusive: boolean;
}

export type Rounding = "nearest" | "up" | "down" | "none";

export interface Terms {
  /** Discounts come off the price, or off what has to be paid with the tax. */
  discounts: "beforeTax" | "afterTax";
  billDiscount: number | { percent: number };
  /** What the redeemed points are worth. */
  points: number;
  charges: readonly { amount: number; rate: number }[];
  rounding: Rounding;
}

/** A line with its parts of what was taken off the whole bill. */
export interface Shared {
  share: number;
  points: number;
}

/** `off` is what was taken off after the tax. */
export interface Worth {
  taxable: number;
  tax: number;
  off: number;
}

interface BillSum {
  lines: (Shared & Worth)[];
  charges: Worth[];
  tax: number;
  roundOff: number;
  total: number;
}

export const RUPEE = 100;
const UNIT = 100 * 1000;
export const grossOf = ({ price, quantity }: Pick<Asked, "price" | "quantity">) =>
  portion(price, quantity, UNIT);
const payable = ({ taxable, tax, off }: Worth) => taxable + tax - off;

function priced(gross: number, off: number, line: Asked, discounts: Terms["discounts"]): Worth {
  const isBefore = discounts === "beforeTax";
  const { taxable, tax } = taxed(isBefore ? gross - off : gross, line.rate, line.isInclusive);
  return { taxable, tax, off: isBefore ? 0 : off };
}

export function sumOfBill(asked: readonly Asked[], terms: Terms): BillSum {
  const { discounts } = terms;
  const gross = asked.map(grossOf);
  const own = asked.map(({ discount }, at) => (gross[at] ?? 0) - discount);
  const points = spread(terms.points, own);
  const left = gross.map((value, at) => value - (points[at] ?? 0));
  const weights = asked.map((line, at) =>
    discounts === "beforeTax"
      ? (left[at] ?? 0) - line.discount
      : payable(priced(left[at] ?? 0, line.discount, line, discounts)),
  );
  const base = add(weights);
  const { billDiscount: off } = terms;
  const shares = spread(typeof off === "number" ? off : portion(base, off.percent * 100, 10_000), weights);
  const lines = asked.map((line, at) => {
    const share = shares[at] ?? 0;
    return {
      share,
      points: points[at] ?? 0,
      ...priced(left[at] ?? 0, line.discount + share, line, discounts),
    };
  });
  const charges = terms.charges.map(({ amount, rate }) => ({ ...taxed(amount, rate, false), off: 0 }));
  const all = [...lines, ...charges];
  const exact = add(all.map(payable));
  const total = rounded(exact, terms.rounding);
  return { lines, charges, tax: add(all.map(({ tax }) => tax)), roundOff: total - exact, total };
}

export function rounded(exact: number, rounding: Rounding): number {
  if (rounding === "none") return exact;
  if (rounding === "nearest") return portion(exact, 1, RUPEE) * RUPEE;
  return (rounding === "up" ? Math.ceil(exact / RUPEE) : Math.floor(exact / RUPEE)) * RUPEE;
}

/** What a part of a sold line is worth when it comes back: each discount returns in proportion. */
export function worthBack(sold: Asked & Shared, quantity: number, discounts: Terms["discounts"]): Worth {
  const part = (amount: number) => portion(amount, quantity, sold.quantity);
  const gross = grossOf({ ...sold, quantity });
  const left = gross - Math.min(part(sold.points), gross);
  return priced(left, Math.min(part(sold.discount + sold.share), left), sold, discounts);
}
