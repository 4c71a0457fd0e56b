/** Notices in place of a screen that cannot be opened. */
export const features = {
  unavailable: "This feature is not on for your shop.",
  otherBranch: "This counter belongs to {branch}, and you don't work there. Ask an owner or manager to add that branch to yours.",
  unnamedBranch: "another branch",
  closedBranch: "{branch}, the branch of this counter, has been closed. An owner can open it again in Settings → Branches.",
  noRight: "You don't have permission to open this. Ask an owner or manager for access.",
  missingRight: "Your role lacks the right “{right}”. Ask an owner or manager for it.",
  rights: {
    bills: "View bills",
    items: "View items and stock",
  },
};
