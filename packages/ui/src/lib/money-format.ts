import { sumPaise, toRupees } from "#shared/money/paise.ts";

// Making a formatter takes far longer than using one, and lists format an amount in every cell.
const twoDecimals = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 2, maximumFractionDigits: 2 });
const noDecimals = new Intl.NumberFormat("en-IN", { maximumFractionDigits: 0 });
const oneDecimal = new Intl.NumberFormat("en-IN", { maximumFractionDigits: 1 });
const plain = new Intl.NumberFormat("en-IN", {
  minimumFractionDigits: 2,
  maximumFractionDigits: 2,
  useGrouping: false,
});
const unitPrice = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 2, maximumFractionDigits: 4 });
const tidy = new Intl.NumberFormat("en-IN", { maximumFractionDigits: 2, useGrouping: false });
const quantity = new Intl.NumberFormat("en-IN", { maximumFractionDigits: 3, useGrouping: false });

/** An amount to show: a number, or decimal text as the server writes it. */
export type Amount = number | string | null | undefined;

/** Empty text counts as 0; a missing value and a text that is no number have nothing to show. */
function numberOf(amount: Amount): number | null {
  const value = amount === null || amount === undefined ? Number.NaN : Number(amount);
  return Number.isFinite(value) ? value : null;
}

const NOTHING = "-";

function rupees(amount: Amount, write: (value: number) => string): string {
  const value = numberOf(amount);
  if (value === null) return NOTHING;
  return `${value < 0 ? "-" : ""}₹${write(Math.abs(value))}`;
}

/** 1,23,456.00 */
export function formatAmount(amount: Amount): string {
  const value = numberOf(amount);
  return value === null ? NOTHING : twoDecimals.format(value);
}

/** 1,234.50, but 0.0848 for a gram: rounded to paise it would not come to the amount of its line. */
export function formatUnitPrice(price: Amount): string {
  const value = numberOf(price);
  return value === null ? NOTHING : unitPrice.format(value);
}

/** ₹1,234.50 */
export const formatRupees = (amount: Amount) => rupees(amount, twoDecimals.format);

/** ₹1,200, but ₹1,200.50 */
export const formatRupeesTrim = (amount: Amount) =>
  rupees(amount, (value) => twoDecimals.format(value).replace(/\.00$/, ""));

/** Whole rupees, halves upward. */
export function formatRupeesRounded(amount: Amount): string {
  const value = numberOf(amount);
  return rupees(value === null ? null : Math.round(value), noDecimals.format);
}

/** ₹950, ₹12.5K, ₹3L, ₹1.2Cr */
export const formatRupeesCompact = (amount: Amount) =>
  Math.abs(Number(amount)) < 1_000
    ? formatRupeesRounded(amount)
    : rupees(amount, (value) => {
        if (value < 1_00_000) return `${oneDecimal.format(value / 1_000)}K`;
        if (value < 1_00_00_000) return `${oneDecimal.format(value / 1_00_000)}L`;
        return `${oneDecimal.format(value / 1_00_00_000)}Cr`;
      });

const asTyped = (value: unknown) => (typeof value === "string" ? value : "");

/** For a field: 12 or 12.50 */
export function formatFieldAmount(amount: Amount): string {
  const value = numberOf(amount);
  return value === null ? asTyped(amount) : plain.format(value).replace(/\.00$/, "");
}

/** Typed text settled when its field is left: 12.50 becomes 12.5. */
export function tidyAmountText(text: string | null | undefined): string {
  const trimmed = text?.trim() ?? "";
  const value = numberOf(trimmed);
  return trimmed === "" || value === null ? trimmed : tidy.format(value);
}

export const isZeroAmount = (text: string) => numberOf(text) === 0;

/** The exact sum of amount texts; decimals past the paise are cut. */
export function sumAmountsExact(...amounts: readonly string[]): string {
  return toRupees(sumPaise(amounts.map(exactPaise)));
}

function exactPaise(amount: string): bigint {
  const [, sign, whole = "", decimals = ""] =
    /^([+-]?)(\d*)(?:\.(\d*))?$/.exec(amount.trim().replaceAll(",", "")) ?? [];
  const paise = BigInt(`0${whole}${decimals.slice(0, 2).padEnd(2, "0")}`);
  return sign === "-" ? -paise : paise;
}

export function amountDifference(a: Amount, b: Amount): string {
  const difference = Number(a) - Number(b);
  return Number.isFinite(difference) ? difference.toFixed(2) : "0.00";
}

export type BalanceTone = "owed" | "advance" | "settled";

export const BALANCE_TONE_CLASSES: Readonly<Record<BalanceTone, string>> = {
  owed: "text-warning-ink",
  advance: "text-success-ink",
  settled: "text-ink-3",
};

/** A party's balance: what it owes stands as it is, what it has in advance with a plus. */
export function formatBalance(balance: Amount, trim = false): { text: string; tone: BalanceTone } {
  const value = numberOf(balance);
  if (value === null || Math.abs(value) < 0.005) return { text: NOTHING, tone: "settled" };
  const amount = (trim ? formatRupeesTrim : formatRupees)(Math.abs(value));
  return value > 0 ? { text: amount, tone: "owed" } : { text: `+${amount}`, tone: "advance" };
}

/** How many there are: 1,24,500 */
export const formatCount = (count: number) => noDecimals.format(count);

/** 2.5, 3, 0.125 */
export function formatQty(value: number | string | null | undefined): string {
  const number = numberOf(value);
  return number === null ? asTyped(value) || NOTHING : quantity.format(number);
}
