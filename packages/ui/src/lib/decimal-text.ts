import type { MilliUnits } from "#shared/money/paise.ts";
import { formatQty } from "./money-format.ts";

/** 1300 thousandths are "1.3". */
export const quantityText = (milli: MilliUnits) => formatQty(Number(milli) / 1000);

/** 2.500 becomes 2.5, 3.0 becomes 3; a text without a point stays. */
export const stripTrailingZeros = (text: string) =>
  text.includes(".") ? text.replace(/0+$/, "").replace(/\.$/, "") : text;

/** 1234567.50 becomes 12,34,567.50; what is no number stays. */
export const groupDigits = (text: string) =>
  text.replace(/^-?\d+(?=(\.\d*)?$)/, (whole) => whole.replace(/\d(?=(\d\d)+\d$)/g, "$&,"));

/** 1033.2 becomes 1033.20. */
export const wholePaise = (amount: string) => amount.replace(/(\.\d)$/, "$10");

/** 50.0000 becomes 50.00, and 0.0860 becomes 0.086: a price has paise, and more only where it needs them. */
export const priceText = (text: string) => text.replace(/(\.\d\d\d*?)0+$/, "$1");
