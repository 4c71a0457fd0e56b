/** Notices in place of a screen that cannot be opened. */
export const features = {
  unavailable: "This feature is not on for your shop.",
  otherBranch: "You don't work at this counter's branch. Ask an owner or manager to add it to yours.",
  noRight: "You don't have permission to open this. Ask an owner or manager for access.",
};
