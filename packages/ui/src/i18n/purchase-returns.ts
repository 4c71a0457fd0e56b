/** Purchase returns (debit notes). */
export const purchaseReturns = {
  pickHint:
    "A debit note is raised against the delivery the goods arrived in, so the stock comes out of the batch it went into.",
  deleteBody:
    "The debit note is reversed with an entry dated today and removed from every list. Its number {number} is left as a gap.",
  noteValueHint: "Before GST - the tax is reversed at the rate each line was bought at.",
  voidBody: "The stock goes back onto the shelf and the ledger entry is reversed. The note itself is kept.",
  status: {
    issued: "Issued",
    voided: "Voided",
    deleted: "Deleted",
  },
  sort: {
    returnDate: "Return date",
    returnNumber: "Return #",
    supplier: "Supplier",
    total: "Value",
  },
  sortTrigger: {
    returnDate: "Date",
    returnNumber: "Return #",
    supplier: "Supplier",
    total: "Value",
  },
  col: {
    againstReceipt: "Against GRN",
    supplier: "Supplier",
    date: "Date",
    reason: "Reason",
    value: "Value",
    status: "Status",
  },
};
