export const accountingSettings = {
  rateSplitDesc: "Rate and Local / Interstate, or rate only.",
  rateReturnsDesc:
    "Credit and debit notes in the same rate-wise ledger as the sale or purchase, or in their own.",
};
