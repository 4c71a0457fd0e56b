/** Customer–supplier link panel. */
export const counterparty = {
  alsoSupplier: "Also a supplier",
  alsoCustomer: "Also a customer",
  notLinked: "Not linked to a supplier or customer record",
  suggested: "Same business?",
  sameGstin: "Same GSTIN",
  samePhone: "Same phone",
  theyOwe: "They owe you",
  youOwe: "You owe them",
  netTheyOwe: "Net - they owe you",
  netYouOwe: "Net - you owe them",
  separateLedgers: "Sales and purchases stay on separate ledgers. The net is for reading - settling one against the other is a journal entry.",
  searchSupplier: "Link a supplier - search by name or phone",
  searchCustomer: "Link a customer - search by name or phone",
  loadError: "This could not be loaded",
  link: "Link",
  unlink: "Unlink",
};
