/**
 * Labels and help lines for the expense form. Keys with f_ are single fields, and keys with s_ are
 * whole sections, such as GST, which covers a rate, a GSTIN and a credit together.
 */
export const expenseFieldsSettings = {
  title: "Expense Fields",
  f_tags: "Tags",
  f_tags_desc: "Your own labels, to find and group expenses",
  f_referenceNumber: "Reference number",
  f_referenceNumber_desc: "Bill, cheque or transfer number",
  f_notes: "Notes",
  f_notes_desc: "What it was for",
  s_gst: "GST",
  s_gst_desc: "The GST rate, the supplier’s GSTIN and the credit to claim",
  s_recurring: "Recurring expense",
  s_recurring_desc: "Repeats an expense every week, month or year",
};
