import { type Paise, readPaise } from "#shared/money/paise.ts";
import { formatAmount } from "#ui/lib/money-format.ts";

/** Reads a number out of a display text: "1,180.00" is 1180. Not a number for a text without digits. */
export function numberIn(text: string): number {
  const kept = text.replace(/[^\d.-]/g, "");
  return kept === "" ? Number.NaN : Number(kept);
}

/** "12,34,567.50". A text that is no amount is printed as it stands. */
export function moneyText(amount: string): string {
  if (amount === "") return "0.00";
  const value = numberIn(amount);
  return Number.isFinite(value) ? formatAmount(value) : amount;
}

/** "-₹0.37": the sign stands before the currency, as on the screen. */
export const withCurrency = (symbol: string, amount: string) =>
  amount.startsWith("-") ? `-${symbol}${amount.slice(1)}` : symbol + amount;

export const rateText = (gstRate: string) => `${Number(gstRate)}%`;

/** An amount that no total shows: nothing is printed for it. */
export const amountOrNull = (amount: string) => (numberIn(amount) === 0 ? null : moneyText(amount));

/** Reads a printed amount back; what is none counts nothing. */
export function lenientSignedPaise(text: string): Paise {
  const kept = text.replace(/[^\d.-]/g, "");
  const paise = readPaise(kept.replace(/^-/, "")) ?? 0n;
  return kept.startsWith("-") ? -paise : paise;
}

/** The lines that say something, one below the other. */
export function joinAddressLines(lines: readonly (string | null | undefined)[]): string | null {
  return lines.flatMap((line) => line?.trim() || []).join("\n") || null;
}

export const onOneLine = (...parts: (string | null | undefined)[]) =>
  parts.flatMap((part) => part?.trim() || []).join(", ");

/** What leads from quantity times rate to the amount of a line, where nothing beside it says so. */
export function stepsToAmount(discount: string | null, taxOnTop: string | null): string {
  const steps = [discount && `less ${discount} discount`, taxOnTop && `plus ${taxOnTop} GST`];
  return steps.filter(Boolean).join(", ");
}
