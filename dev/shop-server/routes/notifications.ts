/*
 * Works out alerts on stock and late payments from the shop's current records at each request;
 * only the time at which a person read an alert is stored. The feed asks the settings which alerts
 * are on, builds those, marks them read or unread and puts the newest first. Marking alerts as
 * read saves the time under person and alert key, then answers with a feed built anew, so an alert
 * with later news turns unread again by itself.
 */
import { type Paise, toRupees } from "#shared/money/paise.ts";
import { addDays, businessDate } from "#shared/rules/business-date.ts";
import {
  type Notification,
  type NotificationSeverity,
  NotificationsReadSchema,
  type NotificationType,
} from "#shared/settings/notifications.ts";
import type { Call } from "../call.ts";
import { route } from "../router.ts";
import type { ItemRow } from "../store.ts";
import { dueOn } from "../trade/bill-money.ts";
import { currentStock, stockStatusOf } from "../trade/item-view.ts";
import { listedHere } from "../trade/owners.ts";
import { layersAt } from "../trade/stock.ts";
import { daysBetween } from "../trade/windows.ts";

/**
 * Caps the customers listed, in the order their first late bill was met, not by amount.
 */
const OVERDUE_SHOWN = 20;

/**
 * Folds a whole group of items into one alert, or none for an empty group. Its key depends on the
 * type alone, so one read mark covers the group even as items come and go.
 */
function stockAlert(
  call: Call,
  type: NotificationType,
  severity: NotificationSeverity,
  items: ItemRow[],
  days?: number,
): Notification[] {
  const [first] = items;
  if (!first) return [];
  const params = { count: String(items.length), name: first.name, more: String(items.length - 1) };
  // The last movement of each item counts; items without movements drop out through the empty
  // array. The times are compared as text.
  const moved = items.flatMap((item) => call.shop.movements.get(item.id)?.at(-1)?.createdAt ?? []);
  return [
    {
      key: `${type}:all`,
      type,
      category: "stock",
      severity,
      occurredAt: moved.sort().at(-1) ?? first.updatedAt,
      read: false,
      params: days === undefined ? params : { ...params, days: String(days) },
      target: items.length === 1 ? { entity: "item", id: first.id } : { entity: "items" },
    },
  ];
}

/** One for each customer: what is late in all, and since when. */
function overduePayments(call: Call): Notification[] {
  const today = businessDate(call.now);
  const owed = new Map<string, { name: string; amount: Paise; since: string; latest: string }>();
  for (const bill of call.shop.bills.all()) {
    const { customerId, customerName, dueDate } = bill;
    // A bill due today isn't late yet: the dates compare as text, and equal ones are skipped.
    if (bill.status !== "finalized" || !customerId || !dueDate || dueDate >= today) continue;
    const due = dueOn(call.shop, bill);
    if (due === 0n) continue;
    const known = owed.get(customerId);
    // Bills due on the 1st and the 5th give since the 1st, which the days count from, and latest
    // the 5th, which dates the alert.
    owed.set(customerId, {
      name: customerName ?? "",
      amount: due + (known?.amount ?? 0n),
      since: known && known.since < dueDate ? known.since : dueDate,
      latest: known && known.latest > dueDate ? known.latest : dueDate,
    });
  }
  // 18:30 UTC is midnight in India, so the alert dates from the moment the latest due date had
  // passed. A further bill falling late moves it past an older read mark.
  return [...owed].slice(0, OVERDUE_SHOWN).map(([id, { name, amount, since, latest }]) => ({
    key: `payment_overdue:${id}`,
    type: "payment_overdue",
    category: "payments",
    severity: "warning",
    occurredAt: `${latest}T18:30:00.000Z`,
    read: false,
    params: { name, amount: toRupees(amount), days: String(daysBetween(since, today)) },
    target: { entity: "customer", id },
  }));
}

function feed(call: Call): { items: Notification[]; unreadCount: number } {
  const { inventory, notifications } = call.settings;
  const branches = call.viewedBranches;
  const active = listedHere(call, call.shop.items.all()).filter((item) => item.status === "active");
  const inState = (wanted: string) =>
    active.filter(
      (item) =>
        stockStatusOf(currentStock(call.shop, item, branches), item.lowStockAlertQty, inventory) === wanted,
    );
  const days = notifications.expiryWindowDays;
  const lastDay = addDays(businessDate(call.now), days);
  // Stock already past its date counts too, as there is no lower bound. A layer without a date
  // gets "9999", which sorts after the last day.
  const expiring = () =>
    active.filter((item) =>
      layersAt(call.shop, item.id, branches).some(
        (layer) => layer.remaining > 0 && (layer.expiryDate ?? "9999") <= lastDay,
      ),
    );
  const raised = [
    ...(notifications.stockOut ? stockAlert(call, "stock_out", "critical", inState("out")) : []),
    ...(notifications.stockLow ? stockAlert(call, "stock_low", "warning", inState("low")) : []),
    ...(notifications.stockExpiring ? stockAlert(call, "stock_expiring", "warning", expiring(), days) : []),
    ...(notifications.paymentOverdue ? overduePayments(call) : []),
  ];
  // An alert is read if nothing happened since its mark. Without a mark, the empty text sorts
  // before every time and leaves it unread.
  const items = raised
    .map((alert) => ({ ...alert, read: alert.occurredAt <= (readAt(call, alert.key) ?? "") }))
    .sort((one, other) => other.occurredAt.localeCompare(one.occurredAt));
  return { items, unreadCount: items.filter((alert) => !alert.read).length };
}

/**
 * The person is part of the key, so one reader's mark leaves the alert unread for the others.
 */
const readKey = (call: Call, key: string) => `${call.person.id} ${key}`;
const readAt = (call: Call, key: string) => call.shop.readNotifications.get(readKey(call, key));

export const notificationRoutes = [
  route("GET /notifications", "shop", feed),
  route("POST /notifications/read", "shop", (call) => {
    for (const key of call.read(NotificationsReadSchema).keys) {
      call.shop.readNotifications.set(readKey(call, key), call.time);
    }
    return feed(call);
  }),
];
