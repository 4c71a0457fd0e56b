/**
 * Names for print choices and link lifetimes, from one week to one year.
 */
export const shareSettings = {
  previewFirst: "Preview first",
  directPrint: "Direct print",
  expiry_1w: "1 week",
  expiry_1m: "1 month",
  expiry_3m: "3 months",
  expiry_6m: "6 months",
  expiry_1y: "1 year",
};
