export const SALES_TEAM_ROUTES = {
  list: "/sales-team",
  new: "/sales-team/new",
  edit: (id: string) => `/sales-team/${id}`,
  editPattern: "/sales-team/:id",
  commissionPlans: "/sales-team/commission-plans",
  commissionLedger: "/sales-team/commissions",
} as const;
