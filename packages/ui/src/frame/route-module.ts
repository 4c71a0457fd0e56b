/*
 * Finds the module that a path belongs to. The table of paths by module is flattened once, on
 * loading, into a list with the longest paths first. A lookup takes the first entry that the path
 * equals or lies below, so the order of that list decides between nested paths.
 */
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { EXPENSE_ROUTES } from "#ui/paths/expenses.ts";
import { INSIGHTS_PATH } from "#ui/paths/insights.ts";
import { PURCHASE_ORDER_ROUTES, PURCHASE_RETURN_ROUTES } from "#ui/paths/purchasing.ts";
import { REPORT_PATHS } from "#ui/paths/reports.ts";
import { ESTIMATE_ROUTES, RETURN_ROUTES } from "#ui/paths/sales.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import type { ModuleKey } from "#ui/session/module-rules.ts";

/** The paths that a module brings. Billing and items belong to none: every shop has them. */
export const ROUTE_MODULE_PATHS: Readonly<Partial<Record<ModuleKey, readonly string[]>>> = {
  accounting: [
    ACCOUNTING_ROUTES.hub,
    REPORT_PATHS.profitLoss,
    REPORT_PATHS.balanceSheet,
    REPORT_PATHS.trialBalance,
    REPORT_PATHS.cashFlow,
    REPORT_PATHS.cashBook,
  ],
  commission: [SALES_TEAM_ROUTES.commissionLedger, SALES_TEAM_ROUTES.commissionPlans],
  customers: [CUSTOMER_PATHS.list, REPORT_PATHS.customerStatement],
  estimates: [ESTIMATE_ROUTES.list],
  expenses: [EXPENSE_ROUTES.list],
  gst_compliance: [REPORT_PATHS.gstr1],
  loyalty: [CUSTOMER_PATHS.loyalty],
  purchasing: [PURCHASE_ORDER_ROUTES.list, PURCHASE_ORDER_ROUTES.purchases, PURCHASE_RETURN_ROUTES.list],
  reports: [REPORT_PATHS.hub, INSIGHTS_PATH],
  returns: [RETURN_ROUTES.list],
  salespersons: [SALES_TEAM_ROUTES.list],
  suppliers: [SUPPLIER_ROUTES.list],
};

/** The longest path first: it tells more than the one that holds it. */
const modulePaths = Object.entries(ROUTE_MODULE_PATHS)
  .flatMap(([module, paths]) => paths.map((path) => ({ module, path })))
  .sort((one, other) => other.path.length - one.path.length);

/**
 * The slash keeps names with a common beginning apart: "/items/i2" lies below "/items",
 * "/items-old" does not.
 */
export const isAtOrBelow = (path: string, parent: string) => path === parent || path.startsWith(`${parent}/`);

/** The module without which the path shows nothing. */
export function routeModule(path: string | undefined): string | null {
  // The query has to go first: "/items?item=i1" neither equals "/items" nor starts with "/items/".
  // A missing path becomes an empty place.
  const [place = ""] = (path ?? "").split("?");
  // Null tells that no module lists the path or one above it, so the path hangs on none.
  return modulePaths.find((entry) => isAtOrBelow(place, entry.path))?.module ?? null;
}
