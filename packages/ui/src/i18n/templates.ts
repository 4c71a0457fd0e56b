/** Print layout settings. */
export const templates = {
  mediumPage: "A4 / page",
  mediumThermal: "Thermal roll",
  previewDropped: "Left out because your shop has no value for them: {fields}.",
  previewDroppedMore: "And {count} more.",
  defaultSet: "{name} is now your default layout",
  emptyForCombination: "No layout for this document on this paper yet.",
  previewError: "That layout could not be rendered.",
};
