import { registerSignOutStep } from '#/backend/session/signOutSteps';
import { createHeld, useHeld } from '#/backend/store/held';
import type { Id, NotificationGroups, NotificationItem } from '#/backend/types';
import { isNotificationUnread } from '#/shell/chrome/unread';

/**
 * What the user has read since signing in. An answer that was asked for before the server heard of it
 * still calls such a notice unread.
 */
const marks = createHeld<ReadonlySet<Id>>(new Set());
registerSignOutStep('store', () => marks.set(new Set()));

export const addReadMarks = (ids: readonly Id[]): void =>
  marks.set(new Set([...marks.get(), ...ids]));

export const removeReadMark = (id: Id): void =>
  marks.set(new Set([...marks.get()].filter((each) => each !== id)));

export const useReadMarks = (): ReadonlySet<Id> => useHeld(marks);

export const markNotificationReadInGroups = (
  groups: NotificationGroups,
  id: Id,
): NotificationGroups => markRead(groups, (each) => each === id);

/** The same groups, with the notices that pass the test marked as read. */
export const markRead = (
  groups: NotificationGroups,
  isRead: (id: Id) => boolean,
): NotificationGroups =>
  Object.fromEntries(
    Object.entries(groups).map(([day, items]) => [
      day,
      items.map((item) => (isRead(item.id) ? { ...item, is_read: true } : item)),
    ]),
  );

export const wasUnread = ({ is_read }: NotificationItem): boolean => isNotificationUnread(is_read);
