/*
 * Pairs the sales team's paths with their screens.
 */
import type { RouteObject } from "react-router";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { screen } from "./screen.tsx";

/**
 * Shared by new and edit. The fixed "/sales-team/commissions" and "/sales-team/commission-plans"
 * win over a parameter in the same place.
 */
const loadForm = () => import("#ui/sales-team/form/salesperson-form.tsx");

export const salesTeamRoutes: RouteObject[] = [
  screen(SALES_TEAM_ROUTES.list, () => import("#ui/sales-team/list/salespersons-screen.tsx")),
  screen(SALES_TEAM_ROUTES.new, loadForm),
  screen(SALES_TEAM_ROUTES.commissionPlans, () => import("#ui/sales-team/plans/plans-screen.tsx")),
  screen(SALES_TEAM_ROUTES.commissionLedger, () => import("#ui/sales-team/ledger/ledger-screen.tsx")),
  screen(SALES_TEAM_ROUTES.editPattern, loadForm),
];
