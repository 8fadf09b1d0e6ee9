import { recordsOf } from '#/backend/api/readers';
import type { NotificationGroups, NotificationItem, NotificationPage } from '#/backend/types';
import {
  GET_NOTIFICATION,
  NOTIFICATION_ERROR,
  RESET_ME,
  RESET_NOTIFICATION,
  type StoreAction,
} from './actions';

/** The loaded pages of the coach's or the athlete's list, or only its unread count. */
export type NotificationsSlice =
  | (NotificationPage & {
      asCoach?: boolean;
      /** Why the first page could not be read. */
      error?: unknown;
      /** A later page could not be read. */
      moreError?: boolean;
    })
  | null;

export function notificationsSlice(
  state: NotificationsSlice,
  { type, payload, meta }: StoreAction,
): NotificationsSlice {
  switch (type) {
    case GET_NOTIFICATION: {
      const page = payload as NotificationPage;
      const asCoach = meta?.asCoach;
      const sameList = state?.asCoach === asCoach ? state : null;
      if (meta?.countOnly) return { ...sameList, asCoach, unread_count: page.unread_count };
      const held = (meta?.append && sameList?.notifications) || {};
      return {
        ...page,
        ...(meta?.renew
          ? renewList(sameList, page)
          : { notifications: mergeNotificationPages(held, groupsOf(page)) }),
        ...(meta?.append && sameList?.notifications && furthest(sameList, page)),
        asCoach,
        error: null,
        moreError: false,
      };
    }
    case NOTIFICATION_ERROR: {
      const sameList = state?.asCoach === meta?.asCoach ? state : null;
      const failure = meta?.append ? { moreError: true } : { error: payload ?? true };
      return { ...sameList, asCoach: meta?.asCoach, ...failure };
    }
    case RESET_NOTIFICATION:
    case RESET_ME:
      return null;
    default:
      return state;
  }
}

/** A page in the middle may have been read again: the list still ends where it did. */
function furthest(held: NotificationPage, read: NotificationPage): NotificationPage {
  const endOf = ({ pagination }: NotificationPage) => Number(pagination?.next_page ?? Infinity);
  return { pagination: (endOf(held) > endOf(read) ? held : read).pagination };
}

const groupsOf = ({ notifications }: NotificationPage): NotificationGroups =>
  Object.fromEntries(
    Object.entries(notifications ?? {}).map(([day, items]) => [day, recordsOf(items)]),
  );

/**
 * The newest page in front of those that were read before. As far down as both tell of the same
 * notices, the new page is right; where they have none in common, some may be missing in between, and
 * the list begins anew.
 */
function renewList(held: NotificationsSlice, page: NotificationPage): NotificationPage {
  const fresh = groupsOf(page);
  const ids = new Set(
    Object.values(fresh)
      .flat()
      .map(({ id }) => id),
  );
  const before = Object.entries(held?.notifications ?? {}).flatMap(([day, items]) =>
    items.map((item) => ({ day, item })),
  );
  const last = before.findLastIndex(({ item }) => ids.has(item.id));
  if (last < 0 || !page.pagination?.next_page) {
    return { notifications: mergeNotificationPages({}, fresh), pagination: page.pagination };
  }
  const older: NotificationGroups = {};
  for (const { day, item } of before.slice(last + 1)) (older[day] ??= []).push(item);
  return { notifications: mergeNotificationPages(fresh, older), pagination: held?.pagination };
}

/**
 * Newest day first. An item stays where it first occurs, with the content that came last: the
 * server's pages shift while they are read, and repeat items.
 */
export function mergeNotificationPages(
  held: NotificationGroups,
  incoming: NotificationGroups,
): NotificationGroups {
  const newest = new Map<unknown, NotificationItem>();
  for (const item of Object.values(incoming).flat()) newest.set(item.id, item);

  const merged: NotificationGroups = {};
  const seen = new Set<unknown>();
  const days = new Set([...Object.keys(held), ...Object.keys(incoming)]);
  for (const day of [...days].sort().reverse()) {
    const items: NotificationItem[] = [];
    for (const item of [...(held[day] ?? []), ...(incoming[day] ?? [])]) {
      if (seen.has(item.id)) continue;
      seen.add(item.id);
      items.push(newest.get(item.id) ?? item);
    }
    if (items.length > 0) merged[day] = items;
  }
  return merged;
}
