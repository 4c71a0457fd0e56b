/** Print dialog and printer picker. */
export const printing = {
  targetThermal: "Receipt roll",
  targetPage: "Paper",
  layoutDefault: "Shop default",
  docInvoice: "Invoice {number}",
  docEstimate: "Estimate {number}",
  docPurchaseOrder: "Purchase Order {number}",
  dropped: "Left out because your shop has no value for them: {fields}.",
  droppedMore: "And {count} more.",
  sent: "Sent to the printer.",
  sentMany: "{count} documents sent to the printer.",
  pdfSaved: "PDF saved.",
  unsavedDoc: "Save this first, then print it.",
  previewError: "This document could not be prepared for printing.",
  picker: {
    body: "Pick the printer this counter prints bills and documents on.",
    remember: "Always use this printer on this counter",
    none: "No printers were found on this computer. Add one in your system settings, then try again.",
  },
};
