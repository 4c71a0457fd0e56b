import type { ModuleKey } from "#ui/session/module-rules.ts";

/** The paths that a module brings. Billing and items belong to none: every shop has them. */
export const ROUTE_MODULE_PATHS: Readonly<Partial<Record<ModuleKey, readonly string[]>>> = {
  accounting: [
    "/accounting",
    "/reports/profit-loss",
    "/reports/balance-sheet",
    "/reports/trial-balance",
    "/reports/cash-flow",
    "/reports/cash-book",
  ],
  commission: ["/sales-team/commissions", "/sales-team/commission-plans"],
  customers: ["/customers", "/reports/customer-statement"],
  estimates: ["/estimates"],
  expenses: ["/expenses"],
  gst_compliance: ["/reports/gstr1"],
  loyalty: ["/customers/loyalty"],
  purchasing: ["/purchase-orders", "/purchases", "/purchase-returns"],
  reports: ["/reports", "/insights"],
  returns: ["/returns"],
  salespersons: ["/sales-team"],
  suppliers: ["/suppliers"],
};

/** The longest path first: it tells more than the one that holds it. */
const modulePaths = Object.entries(ROUTE_MODULE_PATHS)
  .flatMap(([module, paths]) => paths.map((path) => ({ module, path })))
  .sort((one, other) => other.path.length - one.path.length);

export const isAtOrBelow = (path: string, parent: string) => path === parent || path.startsWith(`${parent}/`);

/** The module without which the path shows nothing. */
export function routeModule(path: string | undefined): string | null {
  const [place = ""] = (path ?? "").split("?");
  return modulePaths.find((entry) => isAtOrBelow(place, entry.path))?.module ?? null;
}
