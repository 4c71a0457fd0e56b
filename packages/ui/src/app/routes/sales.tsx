import type { RouteObject } from "react-router";
import { screen } from "./screen.tsx";

export const salesRoutes: RouteObject[] = [
  screen("/bills", () => import("#ui/sales/bills/bills-list-screen.tsx"), "BillsListScreen"),
  screen("/returns", () => import("#ui/sales/returns/list-screen.tsx"), "SalesReturnsListScreen"),
  screen("/returns/new/:billId", () => import("#ui/sales/returns/composer.tsx"), "ReturnComposer"),
  screen("/returns/:returnId/edit", () => import("#ui/sales/returns/edit-page.tsx"), "SalesReturnEditPage"),
  screen("/estimates", () => import("#ui/sales/estimates/list-screen.tsx"), "EstimatesListScreen"),
];
