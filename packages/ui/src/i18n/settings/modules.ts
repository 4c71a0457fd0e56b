/**
 * Ledger account names and a group title. The account codes are typed into the text, not filled
 * in.
 */
export const modulesSettings = {
  accountSales: "Sales Revenue (4000)",
  accountOtherIncome: "Other Income (4020)",
  accountCogs: "Cost of Goods Sold (5000)",
  salespersonGroup: "Salesperson & Commissions",
};
