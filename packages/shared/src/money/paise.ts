/** 1/100 rupee. */
export type Paise = bigint;
/** 1/10000 rupee: a price per unit. */
export type RateUnits = bigint;
/** 1/1000 of a quantity. */
export type MilliUnits = bigint;
/** 1/100 of a percent: a GST rate. */
export type BasisPoints = bigint;

const RUPEES = /^(\d{1,10})(?:\.(\d{1,2}))?$/;
const COMPUTED_RUPEES = /^(\d+)(?:\.(\d{1,2}))?$/;
const UNIT_RATE = /^(\d{1,10})(?:\.(\d{1,4}))?$/;
const QUANTITY = /^(\d{1,10})(?:\.(\d{1,3}))?$/;
const GST_RATE = /^(\d{1,3})(?:\.(\d{1,2}))?$/;

function readScaled(text: string, form: RegExp, decimals: number): bigint | null {
  const match = form.exec(text.trim());
  return match ? BigInt(`${match[1]}${(match[2] ?? "").padEnd(decimals, "0")}`) : null;
}

function scaled(text: string, form: RegExp, decimals: number, complaint: string): bigint {
  const value = readScaled(text, form, decimals);
  if (value === null) throw new Error(`${complaint}: ${text}`);
  return value;
}

export function toPaise(rupees: string): Paise {
  return scaled(rupees, RUPEES, 2, "Not a rupee amount");
}

/** Reads an amount that was computed: it may outgrow the ten digits that can be typed. */
export function computedPaise(rupees: string): Paise {
  return scaled(rupees, COMPUTED_RUPEES, 2, "Not a rupee amount");
}

/** For checks inside records, which must refuse and never throw. */
export function readPaise(rupees: string): Paise | null {
  return readScaled(rupees, RUPEES, 2);
}

export function toRateUnits(unitRate: string): RateUnits {
  return scaled(unitRate, UNIT_RATE, 4, "Not a unit rate");
}

export function toMilli(quantity: string): MilliUnits {
  return scaled(quantity, QUANTITY, 3, "Not a quantity");
}

export function rateToBps(gstRate: string): BasisPoints {
  return scaled(gstRate, GST_RATE, 2, "Not a GST rate");
}

export function toRupees(paise: Paise): string {
  const digits = String(paise < 0n ? -paise : paise).padStart(3, "0");
  return `${paise < 0n ? "-" : ""}${digits.slice(0, -2)}.${digits.slice(-2)}`;
}

export const sumPaise = (amounts: readonly Paise[]): Paise =>
  amounts.reduce((sum, amount) => sum + amount, 0n);

export const lesser = (a: bigint, b: bigint) => (a < b ? a : b);

/** The one rounding rule for money: to the nearest whole, halves away from zero. */
export function divRound(numerator: bigint, denominator: bigint): bigint {
  const size = numerator < 0n ? -numerator : numerator;
  const by = denominator < 0n ? -denominator : denominator;
  const quotient = (2n * size + by) / (2n * by);
  return numerator < 0n === denominator < 0n ? quotient : -quotient;
}

export function lineGrossPaise(quantity: string, unitRate: string): Paise {
  return divRound(toMilli(quantity) * toRateUnits(unitRate), 100_000n);
}

export function priceAboveMrp(item: {
  price: string;
  mrp?: string | null;
  gstRate: string;
  gstType: string;
}): boolean {
  if (!item.mrp?.trim()) return false;
  const price = toRateUnits(item.price);
  const charged =
    item.gstType === "inclusive" ? price : price + divRound(price * rateToBps(item.gstRate), 10_000n);
  return charged > toRateUnits(item.mrp);
}

/** The form's check: what is still being typed is never "above". */
export function isAboveMrp(
  price: string | null | undefined,
  mrp: string | null | undefined,
  gstRate: string | number | null | undefined,
  gstType: string | null | undefined,
): boolean {
  if (!price?.trim() || !mrp?.trim()) return false;
  try {
    return priceAboveMrp({
      price,
      mrp,
      gstRate: String(gstRate ?? "0"),
      gstType: gstType === "exclusive" ? "exclusive" : "inclusive",
    });
  } catch {
    return false;
  }
}

/** Reads a computed amount that may be below zero. */
export function toPaiseSigned(rupees: string): Paise {
  const text = rupees.trim();
  return text.startsWith("-") ? -computedPaise(text.slice(1)) : computedPaise(text);
}

/** Reads an amount field while a screen is drawn, so it never throws: "12." is 12 rupees, nonsense is 0. */
export function paiseOrZero(typed: string): Paise {
  return readPaise(typed.trim().replace(/^(\d+)\.$/, "$1")) ?? 0n;
}

export function toRateString(units: RateUnits): string {
  const size = units < 0n ? -units : units;
  const rest = String(size % 10_000n).padStart(4, "0");
  return `${units < 0n ? "-" : ""}${size / 10_000n}.${rest.endsWith("00") ? rest.slice(0, 2) : rest}`;
}

/** Cuts tenders back to what is due: cash first, then the tender entered last. */
export function trimTendersToDue<Tender extends { method: string; amount: string }>(
  tenders: readonly Tender[],
  due: string,
): Tender[] {
  const amounts = tenders.map((tender) => toPaise(tender.amount));
  let excess = sumPaise(amounts) - toPaise(due);
  if (excess <= 0n) return [...tenders];

  const positions = tenders.map((_, index) => index);
  const isCash = (index: number) => tenders[index]?.method === "cash";
  const order = [...positions.filter(isCash), ...positions.filter((index) => !isCash(index)).reverse()];
  for (const index of order) {
    const amount = amounts[index] ?? 0n;
    const taken = lesser(amount, excess);
    amounts[index] = amount - taken;
    excess -= taken;
  }
  return tenders
    .map((tender, index) => ({ ...tender, amount: toRupees(amounts[index] ?? 0n) }))
    .filter((_, index) => amounts[index] !== 0n);
}
