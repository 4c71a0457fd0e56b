import { expect, test } from "vitest";
import type { NotificationType } from "#shared/settings/notifications.ts";
import { notificationDescription, notificationTitle, relativeAlertTime } from "./alert.ts";
import { notificationPaths } from "./alert-paths.ts";

test.each<[NotificationType, Record<string, string>, string, string]>([
  ["stock_out", { count: "1", name: "Rice", more: "0" }, "1 item out of stock", "Rice needs reordering"],
  [
    "stock_out",
    { count: "5", name: "Rice", more: "4" },
    "5 items out of stock",
    "Rice and 4 more need reordering",
  ],
  [
    "stock_expiring",
    { count: "1", name: "Milk", more: "0", days: "7" },
    "1 item expiring",
    "Milk expires within 7 days",
  ],
  [
    "payment_overdue",
    { name: "{days} Stores", amount: "1250.60", days: "1" },
    "Payment overdue · {days} Stores",
    "₹1,251 overdue by 1 day",
  ],
  [
    "payment_overdue",
    { name: "Rao", amount: "124500", days: "12" },
    "Payment overdue · Rao",
    "₹1,24,500 overdue by 12 days",
  ],
])("%s with %o", (type, params, title, description) => {
  expect([notificationTitle({ type, params }), notificationDescription({ type, params })]).toEqual([
    title,
    description,
  ]);
});

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

test.each([
  [-HOUR, "Just now"],
  [MINUTE / 2, "Just now"],
  [59 * MINUTE, "59 min ago"],
  [HOUR, "1 hr ago"],
  [23 * HOUR, "23 hrs ago"],
  [30 * HOUR, "Yesterday"],
  [49 * HOUR, "2 days ago"],
])("%d ms ago reads %s", (elapsed, text) => {
  const now = Date.parse("2026-06-12T10:00:00Z");
  expect(relativeAlertTime(new Date(now - elapsed).toISOString(), now)).toBe(text);
});

test("an alert leads to what it is about", () => {
  expect(notificationPaths(null)).toEqual([]);
  expect(notificationPaths({ entity: "item", id: "i1" })[0]).toBe("/items/i1/edit");
  expect(notificationPaths({ entity: "item" })[0]).toBe("/items");
  expect(notificationPaths({ entity: "customer", id: "a&b" })[0]).toBe("/customers/ledger?customer=a%26b");
  expect(notificationPaths({ entity: "customer" })[0]).toBe("/accounting/receivables");
});
