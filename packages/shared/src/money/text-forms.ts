import { z } from "zod";

/**
 * A text that is no number ends the check of its record: rules across fields, which compute with these
 * texts, then do not run on it.
 */
function decimalText(form: RegExp, error: string) {
  return z.string().regex(form, { error, abort: true });
}

export const MoneyString = decimalText(/^\d{1,10}(\.\d{1,2})?$/, "must be a rupee amount like 100 or 99.50");

export const UnitRateString = decimalText(
  /^\d{1,10}(\.\d{1,4})?$/,
  "must be a price like 100, 99.50 or 0.055",
);

export const QtyString = decimalText(/^\d{1,10}(\.\d{1,3})?$/, "must be a quantity like 12 or 1.500");

export const FactorString = decimalText(/^\d{1,12}(\.\d{1,6})?$/, "Enter a factor like 24 or 0.5").refine(
  (text) => Number(text) > 0,
  "Factor must be greater than zero",
);

export const PercentString = z
  .string()
  .regex(/^\d{1,3}(\.\d{1,2})?$/, { error: "must be a percentage like 0, 3 or 18.5", abort: true })
  .refine((text) => Number(text) <= 100, "must be 0-100");

/** A flag of a query string, where plain coercion would read the text "false" as true. */
export const BoolFlag = z
  .union([z.boolean(), z.enum(["true", "false", "1", "0"])])
  .transform((flag) => flag === true || flag === "true" || flag === "1");

/** Two decimals, rounded from the exact binary value, an exact half up. For prices restated between units. */
export function twoDecimals(amount: number): string {
  return amount.toFixed(2);
}
