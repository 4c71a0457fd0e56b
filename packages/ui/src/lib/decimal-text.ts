/** 2.500 becomes 2.5, 3.0 becomes 3; a text without a point stays. */
export const stripTrailingZeros = (text: string) =>
  text.includes(".") ? text.replace(/0+$/, "").replace(/\.$/, "") : text;

/** What an amount or quantity field keeps of what was typed: digits and the first point. */
export function keepDecimalChars(text: string): string {
  const [whole = "", ...decimals] = text.replace(/[^\d.]/g, "").split(".");
  return decimals.length ? `${whole}.${decimals.join("")}` : whole;
}
