/** Print layout settings. */
export const templates = {
  denied: "You do not have permission to see your shop’s document layouts.",
  document: "Document",
  doc: {
    invoice: "Invoice",
    estimate: "Estimate",
    delivery_note: "Delivery Note",
    purchase_order: "Purchase Order",
    payment_receipt: "Receipt",
  },
  paper: "Paper",
  mediumPage: "A4 / page",
  mediumThermal: "Thermal roll",
  loadError: "Your layouts could not be loaded.",
  emptyForCombination: "No layout for this document on this paper yet.",
  default: "Default",
  custom: "Made for you",
  preview: "Preview",
  setDefault: "Set as default",
  defaultSet: "{name} is now your default layout",
  previewError: "That layout could not be rendered.",
};
