/*
 * Pairs the bills, returns and estimates with their screens; the path of the bills list comes from
 * the billing paths, though its screen lies with the sales.
 */
import type { RouteObject } from "react-router";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { ESTIMATE_ROUTES, RETURN_ROUTES } from "#ui/paths/sales.ts";
import { screen } from "./screen.tsx";

export const salesRoutes: RouteObject[] = [
  screen(BILLING_ROUTES.bills, () => import("#ui/sales/bills/bills-list-screen.tsx")),
  screen(RETURN_ROUTES.list, () => import("#ui/sales/returns/list-screen.tsx")),
  screen(RETURN_ROUTES.new, () => import("#ui/sales/returns/composer.tsx")),
  screen(RETURN_ROUTES.edit, () => import("#ui/sales/returns/edit-page.tsx")),
  screen(ESTIMATE_ROUTES.list, () => import("#ui/sales/estimates/list-screen.tsx")),
];
