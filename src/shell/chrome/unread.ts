import { isDenied, recordsOf } from '#/backend/api/readers';
import type { RootState } from '#/backend/store/store';
import type { NotificationGroups, NotificationItem } from '#/backend/types';

/** Only these mean unread; a missing value counts as read. */
export const isNotificationUnread = (isRead: NotificationItem['is_read']): boolean =>
  isDenied(isRead);

export function countUnreadNotifications(groups: NotificationGroups | null | undefined): number {
  return Object.values(groups ?? {})
    .flatMap((items) => recordsOf(items))
    .filter((item) => isNotificationUnread(item.is_read)).length;
}

export const formatNotificationBadgeCount = (count: number): string =>
  count > 99 ? '99+' : String(count);

/** Every header asks after every change of the store, and the list may be long. */
const counts = new WeakMap<NotificationGroups, number>();

export function selectUnread({ notifs }: RootState): number {
  const { unread_count, notifications } = notifs ?? {};
  if (unread_count != null) return unread_count;
  if (!notifications) return 0;
  const known = counts.get(notifications) ?? countUnreadNotifications(notifications);
  counts.set(notifications, known);
  return known;
}
