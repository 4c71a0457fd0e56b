/** The first code that the shop's rule gives: "ITM-0001". */
export const firstItemCode = (prefix: string, digits: number) =>
  prefix.trim().toUpperCase() + "1".padStart(digits, "0");
