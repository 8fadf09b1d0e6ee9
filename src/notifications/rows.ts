import { hasId } from '#/backend/store/ids';
import type { Id, NotificationGroups, NotificationItem } from '#/backend/types';
import { isWorkoutNotification, notificationAthleteId } from './kinds';

/** A line of the list: the heading of a day, or one of its notices. */
export interface NoticeRow {
  key: string;
  day: string;
  item?: NotificationItem;
}

export const allNotices = (groups: NotificationGroups): NotificationItem[] =>
  Object.values(groups).flat();

/** What is about the chosen athletes; without a choice, all. */
export function noticeRows(groups: NotificationGroups, athleteIds: readonly Id[]): NoticeRow[] {
  const isWanted = (item: NotificationItem) => {
    const about = notificationAthleteId(item);
    return athleteIds.length === 0 || hasId(athleteIds, about);
  };
  return Object.entries(groups).flatMap(([day, all]) => {
    const items = all.filter(isWanted);
    const rows: NoticeRow[] = items.map((item) => ({ key: `notice ${item.id}`, day, item }));
    // Workouts bear their day themselves.
    return items.every(isWorkoutNotification) ? rows : [{ key: `day ${day}`, day }, ...rows];
  });
}
