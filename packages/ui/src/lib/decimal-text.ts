/** 2.500 becomes 2.5, 3.0 becomes 3; a text without a point stays. */
export const stripTrailingZeros = (text: string) =>
  text.includes(".") ? text.replace(/0+$/, "").replace(/\.$/, "") : text;
