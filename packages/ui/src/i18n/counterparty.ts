/** Customer–supplier link panel. */
export const counterparty = {
  suggested: "Same business?",
  sameGstin: "Same GSTIN",
  samePhone: "Same phone",
  separateLedgers:
    "Sales and purchases stay on separate ledgers. The net is for reading - settling one against the other is a journal entry.",
  loadError: "This could not be loaded",
  unlink: "Unlink",
};
