/**
 * Help lines for invoice, discount and return rules, plus the warning shown about rewriting
 * entries on an edit. The limits mean "none" at opposite ends: a cart discount cap is off at 100%,
 * a return window at 0. For the discount tax mode, 10% off 1,000 at 18% GST gives 162 of tax
 * before tax and 180 after tax. The names in cartColumnsFixed are placeholders, so they must keep
 * their spelling.
 */
export const billingSettings = {
  defaultDueDesc: "Days after the invoice date, for credit sales.",
  estimateValidityDesc: "Days a new estimate stays valid.",
  allowSaveDraftDesc: "Save a bill as a D- draft and issue it later.",
  allowInvoiceEditingDesc: "Edit keeps the number. Off, use a return or void.",
  allowEditPaidDesc: "Includes part-paid. The customer can’t change.",
  rewriteBody:
    "The ledger, customer statements and stock history will no longer show what an edit changed — only the invoice as it now stands. The Activity tab still records every edit, and the books still balance.",
  maxCartDiscountDesc: "Cap for the whole bill. 100% means no cap.",
  discountTaxModeDesc: "Before tax lowers the GST. After tax keeps GST on the full price.",
  discountLimitEnforcementDesc: "Block stops the bill. Warn only shows a message.",
  cartColumnsFixed: "{item}, {qty} and {total} are always shown and cannot be moved",
  permissionsMovedNote: "Manage access under Users & Roles. These permissions apply to invoices:",
  returnWindowDesc: "Block returns older than this. 0 = no limit.",
  crossBranchReturnsDesc: "Needs shared items, customers, prices and one GSTIN.",
  docEdit: {
    payment: {
      allowDeleteDesc: "Reversed in the books, number left as a gap. Void keeps a record.",
    },
  },
};
