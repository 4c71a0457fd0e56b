import type { NotificationTarget } from "#shared/settings/notifications.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";

/** The screens that an alert is about, the one that says most first. */
export function notificationPaths(target: NotificationTarget | null): string[] {
  if (!target) return [];
  const { entity, id } = target;
  if (entity === "item" && id) return [ITEM_ROUTES.edit(id), ITEM_ROUTES.view(id)];
  if (entity === "items" || entity === "item") return [ITEM_ROUTES.list];
  if (entity === "customer" && id) return [CUSTOMER_PATHS.ledgerOf(id)];
  return [ACCOUNTING_ROUTES.receivables];
}
