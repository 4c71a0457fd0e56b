/**
 * Wording for adding branches, their GST registrations, their codes and what they share. A branch
 * code lengthens every number printed there, so previewTooLong reports the length against the GST
 * maximum and is backed by two remedies: previewFixPrefix when a shorter prefix can be named,
 * previewFixCode when only the code or the digits are left to cut. The sharing texts warn of
 * choices that are permanent or that remove each branch's own prices.
 */
export const branchesSettings = {
  intro:
    "Each branch is a shop or office under one GST registration. Branches sharing a registration need a short code.",
  codeHelp: "1–3 letters or digits in this branch’s invoice numbers, e.g. KB.",
  officeLabel: "Head office — no sales and no counters; books central expenses",
  registrationFixed: "A branch stays on the GST registration it was created with.",
  registrationsIntro:
    "One GSTIN per state, usually. Returns and numbering are per registration; the books are shared.",
  numberModeChanged: "Bills from now on start a new series. Numbers already issued stay as they are.",
  previewTooLong: "{doc} numbers here would reach {example} — {length} characters; GST allows {max}.",
  previewFixPrefix:
    "Shorten the {doc} prefix from {from} to {to} in Settings → Numbering, or use a shorter code.",
  previewFixCode: "Use a shorter code, or fewer digits in Settings → Numbering.",
  sharing: {
    firstChoice:
      "Your second branch — choose what the branches share. Items, customers and suppliers cannot be changed later.",
    priceHelp: "A branch price overrides the business price there. Needs shared items.",
    confirmSyncedBody:
      "Every branch’s own price is removed, and every branch sells at the business price again.",
  },
};
