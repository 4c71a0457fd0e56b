/** Customer list, filters, form, view, financials, import and bulk grids. */
export const customers = {
  record: "customer",
  financials: {
    overLimit: "Over the limit by {amount}",
    overdueHint:
      "Counted from each invoice’s due date, or its date when it has none. The opening balance is not an invoice, so it is in Outstanding but not here.",
    bandCurrent: "Not yet due",
    band1To30: "1-30 days",
    band31To60: "31-60 days",
    band61To90: "61-90 days",
    band90Plus: "Over 90 days",
  },
  form: {
    gstinInvalid: "Enter a valid 15-character GSTIN",
    pincodeInvalid: "Enter a 6-digit pincode",
    phoneInvalid: "Enter a 10-digit Indian mobile number",
    emailInvalid: "Enter a valid email address",
    moneyInvalid: "Enter an amount like 1250.00",
    deleteBody: "This cannot be undone. Bills already raised for them are unaffected.",
    titleNew: "New Customer",
    titleEdit: "Edit Customer",
  },
  viewModal: {
    active: "Active",
    editCustomer: "Edit Customer",
    months: "months",
    yrs: "yrs",
    ledgerTitle: "Customer Ledger",
    ledgerPeriod: "All time",
    ledgerEmpty: "No invoices or payments yet for this customer.",
  },
  import: {
    namePlaceholder: "Customer name…",
    title: "Import Customers",
    back: "Customers",
  },
  bulk: {
    rowOne: "customer",
    rowMany: "customers",
    addTitle: "Bulk Add Customers",
    editTitle: "Bulk Edit Customers",
  },
  list: {
    colCompany: "Company / GSTIN",
    colOutstanding: "Outstanding",
    colLastPurchase: "Last Purchase",
    colTier: "Tier",
  },
};
