/** Estimates list, statuses, share text and detail drawer. */
export const estimates = {
  list: {
    deleteBody:
      "The quote will be removed. Nothing is posted to the books by an estimate, so there is nothing to reverse - but it cannot be brought back.",
    convertEmpty: "This estimate has no items to bill",
    convertingAtCounter: "Estimate loaded - review and bill it",
    editingAtCounter: "Estimate loaded for editing",
  },
};
