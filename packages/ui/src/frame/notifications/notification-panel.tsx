/*
 * Shows the alerts in a popover, with a tab for each category and a button that marks alerts as
 * read. The feed query brings the alerts, the chosen tab narrows them, and both the rows and the
 * button work from that narrowed list. A click on a row marks its alert as read and then, if there
 * is a way to its target, closes the panel and goes there. Loading, failure and emptiness each
 * have their own text in the scrolling part.
 */
import { type RefObject, useState } from "react";
import { NOTIFICATION_CATEGORIES, type Notification } from "#shared/settings/notifications.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { useWayTo } from "#ui/session/places.ts";
import { notificationPaths } from "./alert-paths.ts";
import { NotificationRow } from "./notification-row.tsx";
import { useMarkNotificationsRead, useNotificationFeed } from "./queries.ts";

/**
 * The tabs stand in this order. Each name also goes into a text key and a guide name below, so a
 * new category needs its filter text as well.
 */
export const NOTIFICATION_FILTERS = ["all", ...NOTIFICATION_CATEGORIES] as const;
type Filter = (typeof NOTIFICATION_FILTERS)[number];

const WIDTH = 360;
const MAX_HEIGHT = 460;

interface NotificationPanelProps {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
}

export function NotificationPanel({ anchorRef, open, onClose }: NotificationPanelProps) {
  const [filter, setFilter] = useState<Filter>("all");
  const { data: feed, isPending, isError } = useNotificationFeed();
  const markRead = useMarkNotificationsRead();
  const wayTo = useWayTo();
  const title = translate("nav.notifications");

  // Until the first answer there is no feed, and the empty list stands in for it.
  const alerts = feed?.items.filter(({ category }) => filter === "all" || category === filter) ?? [];
  // Just the keys under the chosen tab, so the button leaves the other categories unread. With two
  // stock alerts and one payment, the stock tab sends two keys.
  const unread = alerts.filter((alert) => !alert.read).map((alert) => alert.key);

  function openAlert({ key, read, target }: Notification) {
    // Comes before the way is looked up, so that an alert that leads nowhere is still marked. One
    // that is read already sends nothing.
    if (!read) markRead.mutate([key]);
    // Inside this function the name means the step that leads to the target, not the panel's own
    // prop. Without such a step the panel stays open.
    const open = wayTo(...notificationPaths(target));
    if (!open) return;
    onClose();
    open();
  }

  return (
    <PopoverPanel
      anchorRef={anchorRef}
      open={open}
      onClose={onClose}
      label={title}
      guide="nav.notifications.panel"
      width={WIDTH}
      maxHeight={MAX_HEIGHT}
      scroll="inner"
      watch={filter}
    >
      <div className="flex h-10 flex-none items-center justify-between pr-2 pl-4">
        <h2 className="text-read font-semibold">{title}</h2>
        {unread.length > 0 && (
          <Button
            variant="subtle"
            size="sm"
            onClick={() => markRead.mutate(unread)}
            guide="nav.notifications.read-all"
          >
            {translate("notifications.readAll")}
          </Button>
        )}
      </div>
      <div role="tablist" aria-label={title} className="flex h-8 flex-none border-b border-line px-4">
        {NOTIFICATION_FILTERS.map((name) => (
          <TabPill
            key={name}
            label={translate(`notifications.filters.${name}`)}
            active={name === filter}
            onClick={() => setFilter(name)}
            guide={`nav.notifications.filter-${name}`}
          />
        ))}
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto">
        {isPending && (
          <p className="flex items-center gap-2 p-4 text-ink-2">
            <Spinner />
            {translate("common.loading")}
          </p>
        )}
        {isError && <Notice title={translate("notifications.errorTitle")} />}
        {feed && !isError && alerts.length === 0 && <NothingToShow isFiltered={feed.items.length > 0} />}
        {!isError &&
          alerts.map((alert, place) => (
            <NotificationRow
              key={alert.key}
              alert={alert}
              isFirst={place === 0}
              onOpen={() => openAlert(alert)}
            />
          ))}
      </div>
    </PopoverPanel>
  );
}

/**
 * A feed that has alerts, but none under the chosen tab, gets the filtered text; an empty feed
 * gets the general one. The feed query has already dropped alerts whose target this person cannot
 * open, so a feed with nothing but those counts as empty.
 */
const NothingToShow = ({ isFiltered }: { isFiltered: boolean }) =>
  isFiltered ? (
    <Notice
      title={translate("notifications.emptyFilteredTitle")}
      text={translate("notifications.emptyFilteredBody")}
    />
  ) : (
    <Notice title={translate("notifications.emptyTitle")} text={translate("notifications.emptyBody")} />
  );

const Notice = ({ title, text }: { title: string; text?: string }) => (
  <div className="px-4 py-6">
    <strong className="font-semibold">{title}</strong>
    {text && <p className="text-ink-2">{text}</p>}
  </div>
);
