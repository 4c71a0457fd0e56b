export const accountingSettings = {
  rateTitle: "Rate-wise ledgers",
  rateLedgers: "Show ledgers rate-wise",
  rateLedgersDesc: "Splits Sales and GST into ledgers such as Sales @18% Local and Output CGST @9% in the trial balance and statements, for all past entries too. Totals do not change.",
  rateSplit: "Split by",
  rateSplitDesc: "Rate and Local / Interstate, or rate only.",
  split_rate_supply: "Rate and supply",
  split_rate: "Rate only",
  rateReturns: "Returns",
  rateReturnsDesc: "Credit and debit notes in the same rate-wise ledger as the sale or purchase, or in their own.",
  returns_same: "Same ledger",
  returns_own: "Own ledger",
};
