/**
 * Names for the groups and entries of the settings menu.
 */
export const navSettings = {
  account: "Account",
  operations: "Operations",
  communication: "Communication",
  system: "System",
  company: "Company",
  formFields: "Form Fields",
  modules: "Modules",
  inventory: "Inventory",
};
