import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { NotificationFeed } from "#shared/settings/notifications.ts";
import { api } from "#ui/api/endpoints.ts";
import { useOpenPath } from "#ui/session/places.ts";
import { notificationPaths } from "./alert-paths.ts";

export const notificationFeedKey = ["notifications", "feed"] as const;

const POLL_MS = 120_000;

/** What the shop's server says needs somebody now, without what this person could not see to. */
export function useNotificationFeed() {
  const openPath = useOpenPath();
  return useQuery({
    queryKey: notificationFeedKey,
    queryFn: api.notifications.feed,
    staleTime: POLL_MS,
    refetchInterval: POLL_MS,
    select: ({ items }) =>
      feedOf(items.filter(({ target }) => !target || openPath(notificationPaths(target)) !== undefined)),
  });
}

const feedOf = (items: NotificationFeed["items"]): NotificationFeed => ({
  items,
  unreadCount: items.filter((alert) => !alert.read).length,
});

export const markRead = ({ items }: NotificationFeed, keys: readonly string[]): NotificationFeed =>
  feedOf(items.map((alert) => (keys.includes(alert.key) ? { ...alert, read: true } : alert)));

/** Shown as read at once, and unread again when the server refuses. */
export function useMarkNotificationsRead() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: api.notifications.markRead,
    async onMutate(keys) {
      // A feed that is under way still has the old state.
      await queryClient.cancelQueries({ queryKey: notificationFeedKey });
      const before = queryClient.getQueryData<NotificationFeed>(notificationFeedKey);
      if (before) queryClient.setQueryData(notificationFeedKey, markRead(before, keys));
      return before;
    },
    onError(_error, _keys, before) {
      if (before) queryClient.setQueryData(notificationFeedKey, before);
    },
  });
}
