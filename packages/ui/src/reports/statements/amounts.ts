/*
 * Reads the sign of a decimal string and writes a negative rupee amount in brackets, without its
 * minus.
 */
import { formatRupees } from "#ui/lib/money-format.ts";

export const isNegative = (amount: string) => Number(amount) < 0;
export const withoutSign = (amount: string) => amount.replace("-", "");

/** ₹1,250.00, or (₹1,250.00) for a negative amount. */
export const formatSignedRupees = (amount: string) =>
  isNegative(amount) ? `(${formatRupees(withoutSign(amount))})` : formatRupees(amount);
