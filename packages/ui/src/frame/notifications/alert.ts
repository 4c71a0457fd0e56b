/*
 * Turns an alert's type and params into the title and description that a row shows, and its moment
 * into a relative phrase. Both text functions look up a pair of keys by type, choose between the
 * two from a number in the params, and leave the filling in to translate. The relative time stands
 * apart from them and works on elapsed milliseconds alone.
 */
import { shopTime } from "#shared/rules/business-date.ts";
import type { Notification, NotificationType } from "#shared/settings/notifications.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupeesRounded } from "#ui/lib/money-format.ts";

type Alert = Pick<Notification, "type" | "params">;

/** A type's texts: for one, and for several. */
type Texts = Record<NotificationType, readonly [one: TextKey, several: TextKey]>;

const TITLES: Texts = {
  stock_out: ["notifications.types.stockOut.titleOne", "notifications.types.stockOut.titleMany"],
  stock_low: ["notifications.types.stockLow.titleOne", "notifications.types.stockLow.titleMany"],
  stock_expiring: [
    "notifications.types.stockExpiring.titleOne",
    "notifications.types.stockExpiring.titleMany",
  ],
  payment_overdue: ["notifications.types.paymentOverdue.title", "notifications.types.paymentOverdue.title"],
};

const DESCRIPTIONS: Texts = {
  stock_out: ["notifications.types.stockOut.descOne", "notifications.types.stockOut.descMany"],
  stock_low: ["notifications.types.stockLow.descOne", "notifications.types.stockLow.descMany"],
  stock_expiring: ["notifications.types.stockExpiring.descOne", "notifications.types.stockExpiring.descMany"],
  payment_overdue: [
    "notifications.types.paymentOverdue.descOneDay",
    "notifications.types.paymentOverdue.desc",
  ],
};

export function notificationTitle({ type, params }: Alert): string {
  const [one, several] = TITLES[type];
  return translate(Number(params.count ?? 0) === 1 ? one : several, params);
}

export function notificationDescription({ type, params }: Alert): string {
  const [one, several] = DESCRIPTIONS[type];
  const isPayment = type === "payment_overdue";
  // A payment goes by its days, so "1" takes the one-day text and "3" the other. The stock types
  // go by more, where "0" or nothing at all takes the first text.
  const isOne = isPayment ? Number(params.days ?? 0) === 1 : Number(params.more ?? 0) === 0;
  const values = isPayment ? { ...params, amount: formatRupeesRounded(params.amount ?? 0) } : params;
  return translate(isOne ? one : several, values);
}

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;

/** "59 min ago", "Yesterday" */
export function relativeAlertTime(occurredAt: string, now = shopTime().getTime()): string {
  const at = Date.parse(occurredAt);
  // Without this a NaN would fail every comparison below and end up in the text for days.
  if (Number.isNaN(at)) return occurredAt;
  const elapsed = now - at;
  const counted = (key: TextKey, unit: number) => translate(key, { count: Math.floor(elapsed / unit) });
  // A moment later than now gives a negative number and lands here too.
  if (elapsed < MINUTE_MS) return translate("notifications.time.now");
  if (elapsed < HOUR_MS) return counted("notifications.time.minutes", MINUTE_MS);
  // The count is 1 all through this range: 90 minutes give floor(1.5) = 1. The next line therefore
  // starts at 2.
  if (elapsed < 2 * HOUR_MS) return counted("notifications.time.hours", HOUR_MS);
  if (elapsed < DAY_MS) return counted("notifications.time.hoursMany", HOUR_MS);
  // Counted in hours, not by the calendar: 30 hours ago falls here, 3 hours ago does not, even
  // across midnight.
  if (elapsed < 2 * DAY_MS) return translate("notifications.time.yesterday");
  return counted("notifications.time.days", DAY_MS);
}
