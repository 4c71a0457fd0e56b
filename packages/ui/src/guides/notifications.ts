/*
 * Describes the controls of the notifications panel as guide rows, which guidesOf builds from
 * short tuples of control, type, label and description.
 */
import { guidesOf } from "./registry.ts";

/**
 * Both module and screen are named because the id alone would give "nav" and "notifications"; the
 * row "read-all" gets the id "nav.notifications.read-all" but module "notifications" and screen
 * "panel".
 */
export const notificationsGuides = guidesOf({ id: "nav.notifications", module: "notifications", screen: "panel" }, [
  ["panel", "menu", "Notifications", "Stock that runs out or expires, and customers who are late to pay."],
  ["read-all", "button", "Read all", "Marks the notifications that the chosen tab shows as read."],
  ["row", "button", "Notification", "Marks the notification as read and opens the screen that it is about."],
  ["filter-all", "button", "All", "Shows every notification."],
  ["filter-stock", "button", "Stock", "Shows items that are out of stock, running low or about to expire."],
  ["filter-payments", "button", "Payments", "Shows customers whose payment is overdue."],
  ["filter-system", "button", "System", "Shows what concerns the application itself."],
]);
