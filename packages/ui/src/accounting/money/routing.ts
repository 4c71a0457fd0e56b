import type { MoneyDirection, MoneyMethod, MoneyRouting } from "#shared/accounting/money-accounts.ts";

/** Any other scope is a branch. */
export const SHOP_ROUTING_SCOPE = "shop";

const routesOf = (routing: MoneyRouting, scope: string) =>
  scope === SHOP_ROUTING_SCOPE ? routing.shop : routing.branches?.[scope];

export function routedAccountId(
  routing: MoneyRouting,
  scope: string,
  direction: MoneyDirection,
  method: MoneyMethod,
): string {
  const routes: Partial<Record<MoneyMethod, string | null>> = routesOf(routing, scope)?.[direction] ?? {};
  return routes[method] ?? "";
}

/** The routing with one method sent elsewhere; null leaves the method to the usual account. */
export function withRoute(
  routing: MoneyRouting,
  scope: string,
  direction: MoneyDirection,
  method: MoneyMethod,
  accountId: string | null,
): MoneyRouting {
  const routes = routesOf(routing, scope);
  const changed = { ...routes, [direction]: { ...routes?.[direction], [method]: accountId } };
  return scope === SHOP_ROUTING_SCOPE
    ? { ...routing, shop: changed }
    : { ...routing, branches: { ...routing.branches, [scope]: changed } };
}
