/*
 * Draws one alert as a button over the full width: an icon by type in the colour of its severity,
 * then title, description and relative time. It holds no state of its own and hands the click to
 * its parent.
 */
import type { Notification, NotificationSeverity, NotificationType } from "#shared/settings/notifications.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { notificationDescription, notificationTitle, relativeAlertTime } from "./alert.ts";

/**
 * Keyed by the full type union, so a new notification type does not compile until it has an icon.
 */
const ICONS: Record<NotificationType, IconName> = {
  stock_out: "alertCircle",
  stock_low: "itemBox",
  stock_expiring: "calendar",
  payment_overdue: "rupeeSign",
};

const TONES: Record<NotificationSeverity, string> = {
  critical: "text-danger-ink",
  warning: "text-warning-ink",
  info: "text-accent-ink",
};

interface NotificationRowProps {
  alert: Notification;
  /** Has the focus when the panel opens: Enter then reads one alert, not all of them. */
  isFirst?: boolean;
  onOpen: () => void;
}

/**
 * The start mark is an empty string on the first row and undefined on the others, which leaves the
 * attribute out there. A row without a target has the plain cursor but still takes the click,
 * since the panel marks it as read.
 */
export function NotificationRow({ alert, isFirst = false, onOpen }: NotificationRowProps) {
  return (
    <PlainButton
      data-start={isFirst ? "" : undefined}
      className={classList(
        "flex w-full gap-2 border-b border-line-soft px-4 py-2 text-left -outline-offset-2 last:border-0",
        alert.read ? "hover:bg-hover" : "bg-accent-soft hover:bg-accent-soft-2",
        !alert.target && "cursor-default",
      )}
      onClick={onOpen}
      guide="nav.notifications.row"
    >
      <Icon name={ICONS[alert.type]} className={classList("mt-0.5", TONES[alert.severity])} />
      <span className="flex min-w-0 flex-col">
        <span className={classList(!alert.read && "font-medium")}>{notificationTitle(alert)}</span>
        <span className="text-label text-ink-2">{notificationDescription(alert)}</span>
        <span className="text-label text-ink-3">{relativeAlertTime(alert.occurredAt)}</span>
      </span>
    </PlainButton>
  );
}
