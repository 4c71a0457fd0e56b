/**
 * Heading and hint for switching whole form sections off, which hides fields but keeps their data.
 */
export const fieldsSettings = {
  sectionsHint: "Switch off a section to hide all its fields. Saved data is not deleted.",
  sectionsTitle: "Form sections",
};
