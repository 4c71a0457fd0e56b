/** Notices in place of a screen that cannot be opened. */
export const features = {
  unavailable: "This feature is not on for your shop.",
  noRight: "You don't have permission to open this. Ask an owner or manager for access.",
};
