/** Loyalty dashboard. */
export const loyalty = {
  memberCount: "{n} members",
  noPermission: "You don't have permission to view the loyalty program.",
  rule: {
    earnPerAmount: "Earn ₹{rupees} = 1 point",
    earnPercent: "Earn {pct}% of the bill as points",
    redeem: "Redeem {points} points = {value}",
    expiry: "Points expire after {months} months",
  },
};
