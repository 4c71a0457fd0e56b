import type { RouteObject } from "react-router";
import { screen } from "./screen.tsx";

const loadForm = () => import("#ui/sales-team/form/salesperson-form.tsx");

export const salesTeamRoutes: RouteObject[] = [
  screen("/sales-team", () => import("#ui/sales-team/list/salespersons-screen.tsx"), "SalespersonListScreen"),
  screen("/sales-team/new", loadForm, "SalespersonFormScreen"),
  screen(
    "/sales-team/commission-plans",
    () => import("#ui/sales-team/plans/plans-screen.tsx"),
    "CommissionPlansScreen",
  ),
  screen(
    "/sales-team/commissions",
    () => import("#ui/sales-team/ledger/ledger-screen.tsx"),
    "CommissionLedgerScreen",
  ),
  screen("/sales-team/:id", loadForm, "SalespersonFormScreen"),
];
