import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const salesTeamRoutes: RouteObject[] = [
  toCome("/sales-team", "Salespersons"),
  toCome("/sales-team/new", "New salesperson"),
  toCome("/sales-team/:id", "Edit salesperson"),
  toCome("/sales-team/commission-plans", "Commission plans"),
  toCome("/sales-team/commissions", "Commission ledger"),
];
