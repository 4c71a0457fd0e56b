/**
 * Texts for price tiers. A blank tier price falls back to the normal one. deleteItemsSuffix starts
 * in lower case because it ends a sentence begun elsewhere.
 */
export const priceTiersSettings = {
  intro: "Separate prices for retail, wholesale or dealers. Blank uses the normal price.",
  deleteBody: "Customers on this tier will use the default price. Issued invoices will not change.",
  deleteItemsSuffix: "item prices will be removed.",
  empty: "This shop has no price tiers, so every item sells at its normal selling price.",
};
