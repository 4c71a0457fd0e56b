/**
 * Headings that group the keyboard shortcuts by where they work.
 */
export const shortcutsSettings = {
  groupEverywhere: "Everywhere",
  groupBilling: "Billing and new documents",
  groupDisplay: "Display",
};
