import {
  divRound,
  lineGrossPaise,
  type MilliUnits,
  type Paise,
  toMilli,
  toPaise,
} from "#shared/money/paise.ts";
import { quantityText, stripTrailingZeros } from "#ui/lib/decimal-text.ts";

const textOrZero = (form: RegExp) => (typed: string) => (form.test(typed) ? typed : "0");

// An empty field must not stop the screen, so everything that the cart computes with passes one of these.
export const quantityTextOrZero = textOrZero(/^\d{1,10}(\.\d{1,3})?$/);
export const rupeeTextOrZero = textOrZero(/^\d{1,10}(\.\d{1,2})?$/);
export const rateTextOrZero = textOrZero(/^\d{1,10}(\.\d{1,4})?$/);
export const gstRateTextOrZero = textOrZero(/^\d{1,3}(\.\d{1,2})?$/);

export const parsePaise = (typed: string): Paise => toPaise(rupeeTextOrZero(typed));
export const parseMilli = (typed: string): MilliUnits => toMilli(quantityTextOrZero(typed));

export const cartLineGross = (quantity: string, unitPrice: string): Paise =>
  lineGrossPaise(quantityTextOrZero(quantity), rateTextOrZero(unitPrice));

export const addQuantities = (a: string, b: string) => quantityText(parseMilli(a) + parseMilli(b));

/** A typed percentage of an amount, with every decimal that was typed; nothing readable is none of it. */
export function percentOf(amount: Paise, typed: string): Paise {
  const match = /^(\d+)(?:\.(\d+))?$/.exec(typed);
  if (!match) return 0n;
  const [, whole = "", decimals = ""] = match;
  return divRound(amount * BigInt(whole + decimals), 100n * 10n ** BigInt(decimals.length));
}

/**
 * Which percentage of the whole a part is: with as few decimals as give back the very part, and at most 2. So
 * the 1.00 that 10 % of 9.99 came to reads as 10 again, not as 10.01.
 */
export function percentText(part: Paise, whole: Paise): string {
  if (whole <= 0n) return "";
  const texts = [1n, 10n, 100n].map((scale) => {
    const scaled = divRound(part * 100n * scale, whole);
    return `${scaled / scale}.${String(scaled % scale).padStart(String(scale).length - 1, "0")}`;
  });
  const [, , finest = ""] = texts;
  return stripTrailingZeros(texts.find((text) => percentOf(whole, text) === part) ?? finest);
}
