/**
 * Help lines for earning, redeeming and tiers. Zero means no cap, no limit or no expiry. In
 * tierRule the second x is plain text, so 2 reads "2x points"; in earnRateSpendDesc the X is never
 * filled in.
 */
export const loyaltySettings = {
  earnRateSpendDesc: "Earn 1 point for every Rs. X spent",
  capDesc: "Most points one bill can earn. 0 = no cap.",
  roundingDesc: "Points are whole numbers. Choose how to round.",
  redeemInBlocksDesc: "On: redeem {one}, {two}, {three}… points. Off: any amount from {min}.",
  maxRedeemDesc: "Most of a bill that points can pay for. 0 = no limit.",
  expiryDesc: "0 = never expire.",
  tierRule: "Spend above Rs.{spend} - earn {x}x points",
  tiersReadOnly: "Tier editing is coming soon.",
  panelTitle: "Loyalty program",
};
