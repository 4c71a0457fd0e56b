/** Invoice series settings and series picker. */
export const invoiceSeries = {
  intro:
    "Bill each kind of sale on its own numbers — EL-26-000001 for electricals, PI-26-000001 for pipes. A branch can have up to {max} besides the standard series, and the cashier picks one while billing. Invoices, reports and the day book can then be filtered by series.",
  standardNamed: "Standard ({prefix})",
  prefixAllBranches: "{prefix} · all branches",
  limitReached:
    "This branch has {max} series, retired ones included. Delete one that has never been used to add another.",
  needsPrefix: "Give invoices a prefix in the numbering above before adding a series.",
  prefixHint:
    "1–3 letters or digits, starting with a letter. It prints on every invoice and cannot be changed later.",
  prefixInvalid: "Use 1–3 letters or digits, starting with a letter",
  prefixTaken: "This prefix is already in use",
  nameRequired: "Give the series a name",
  preview: "Numbers will read {example}",
  retireBody:
    "Cashiers will no longer be offered it. Invoices already on {prefix} keep their numbers, and you can still filter by it. You can restore it later.",
  deleteBody: "It has never numbered an invoice, so it is removed completely and its slot is free again.",
  empty: "This branch bills on the standard series only.",
  allSeries: "All series",
  standard: "Standard",
  series: "Series",
};
