import type { RouteObject } from "react-router";
import { screen, toCome } from "./screen.tsx";

export const salesRoutes: RouteObject[] = [
  screen("/bills", () => import("#ui/sales/bills/bills-list-screen.tsx"), "BillsListScreen"),
  toCome("/returns", "Sales returns"),
  toCome("/returns/new/:billId", "New sales return"),
  toCome("/returns/:returnId/edit", "Edit sales return"),
  toCome("/estimates", "Estimates"),
];
