import { type GuideRow, type GuideType, guide } from "./registry.ts";

const row = (control: string, type: GuideType, label: string, description: string) =>
  guide(`nav.notifications.${control}`, type, label, description, {
    module: "notifications",
    screen: "panel",
  });

export const notificationsGuides: GuideRow[] = [
  row("panel", "menu", "Notifications", "Stock that runs out or expires, and customers who are late to pay."),
  row("read-all", "button", "Read all", "Marks the notifications that the chosen tab shows as read."),
  row(
    "row",
    "button",
    "Notification",
    "Marks the notification as read and opens the screen that it is about.",
  ),
  row("filter-all", "button", "All", "Shows every notification."),
  row(
    "filter-stock",
    "button",
    "Stock",
    "Shows items that are out of stock, running low or about to expire.",
  ),
  row("filter-payments", "button", "Payments", "Shows customers whose payment is overdue."),
  row("filter-system", "button", "System", "Shows what concerns the application itself."),
];
