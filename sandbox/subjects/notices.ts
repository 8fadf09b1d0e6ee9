/*
 * Builds, keeps and serves the notifications of coaches and athletes. pastNotices derives a month
 * of them from workouts, measurements, events and coach requests, and noticesOf holds that list as
 * a part of the store. addNotice appends to the same list, and the mark-as-read routes change its
 * entries in place. A notice stores only the type and id of what it points at; noticeRecord looks
 * the record up when the notice is read, so it shows the present state.
 */
import { addDays } from '../data/days.ts';
import { ftpRecommendation } from '../data/ftpOffers.ts';
import { BUSY_COACH_ID, fullName } from '../data/people.ts';
import type { Store } from '../data/store.ts';
import { dayOf } from '../data/workouts.ts';
import { list, number } from '../http/fields.ts';
import { demand } from '../http/problem.ts';
import { type App, bodyOf, type Call, done, forCoaches, ok } from '../http/session.ts';
import { type Said, say } from '../http/texts.ts';
import { coachRequests } from './coachRequests.ts';
import { metricSummary } from './metrics.ts';
import { annualRecords } from './peakRecords.ts';
import { briefPerson, workoutSummary } from './workoutRecords.ts';

type Kind = 'Workout' | 'Event' | 'UserMetricData' | 'CoachAthleteRequest' | 'News';

/**
 * What a caller of addNotice supplies; id, time and read state are filled in on this side.
 */
interface NoticeText {
  /** Who reads it, and whom it is about. */
  to: number;
  about: number;
  type: Kind;
  /**
   * Measurement sets are found by a text code and the other records by number, so referenced
   * converts this to suit the type.
   */
  item: number | string;
  description: Said;
}

interface Notice extends NoticeText {
  id: number;
  created_at: string;
  is_read: boolean;
  /**
   * Set only for a broken record, where it also makes noticeRecord add the details.
   */
  workout_kind: string | null;
}

const PAGE = 20;
const SHOWN_DAYS = 30;

/** What the last month would have told everyone. */
function pastNotices(store: Store): Notice[] {
  const notices: Notice[] = [];
  const since = addDays(store.today, -SHOWN_DAYS);
  const unreadSince = addDays(store.today, -2);
  const tell = (text: NoticeText, created_at: string, workout_kind: string | null = null) => {
    // The comparison is between texts. With today at 2024-05-10 the bound is "2024-05-08": a
    // notice of "2024-05-08 10:05:00" is longer, sorts after it and is unread, while one of the
    // evening before counts as read.
    const is_read = created_at < unreadSince;
    notices.push({ id: store.newId(), created_at, is_read, workout_kind, ...text });
  };
  // Workout notices hang on the link between coach and athlete, so an athlete without a link gets
  // none from this loop, not even for a record.
  for (const { coachId, athleteId } of store.links) {
    const records = annualRecords(store, athleteId);
    for (const workout of store.workoutsBetween(athleteId, since, store.today)) {
      if (!workout.recording) continue;
      const day = dayOf(workout);
      const about = { about: athleteId, type: 'Workout' as const, item: workout.id };
      // The fixed times put the notices of one workout in order: recorded at 10:05, record broken
      // at 10:06, threshold offer at 10:07, comment at 20:15.
      tell({ to: coachId, ...about, description: 'تمرین جدید ثبت شد.' }, `${day} 10:05:00`);
      if (records.has(workout.id)) {
        const description = 'یک رکورد جدید ثبت شد.';
        tell({ to: athleteId, ...about, description }, `${day} 10:06:00`, 'workout_record_broken');
      }
      // The cheap test on if_actual comes first, so ftpRecommendation is asked only for workouts
      // above 1. Coach and athlete both get the offer.
      if ((workout.if_actual ?? 0) > 1 && ftpRecommendation(store, workout).status === 'ready') {
        const offer = { ...about, description: 'ftp_suggested' as const };
        for (const to of [coachId, athleteId]) tell({ to, ...offer }, `${day} 10:07:00`);
      }
      if (workout.comments.some((comment) => comment.user_id === coachId)) {
        const description = 'مربی برای این تمرین نظر نوشت.';
        tell({ to: athleteId, ...about, description }, `${day} 20:15:00`);
      }
    }
  }
  for (const set of store.metricSets.values()) {
    const coach = store.coachOf(set.user_id);
    // A colon in the code marks a set from a check-in or a linked source, which is not announced.
    // The bound is strict: with today at 2024-05-10, a set of 2024-05-03 is already too old and
    // one of 2024-05-04 still counts.
    const typed =
      !set.unique_code.includes(':') && set.date.slice(0, 10) > addDays(store.today, -7);
    if (!coach || !typed) continue;
    const about = { about: set.user_id, type: 'UserMetricData' as const, item: set.unique_code };
    tell({ to: coach.coachId, ...about, description: 'مقدار جدید ثبت شد.' }, set.date);
  }
  for (const event of store.events.values()) {
    // An event on 2024-06-01 is announced on 2024-05-11. Announcements still ahead, or older than
    // the shown days, are skipped by the next line.
    const notify = addDays(event.event_date.slice(0, 10), -21);
    if (notify < since || notify > store.today) continue;
    const about = { about: event.user_id, type: 'Event' as const, item: event.id };
    const description = 'سه هفته تا مسابقه مانده است.';
    const readers = [event.user_id, store.coachOf(event.user_id)?.coachId];
    // An athlete without a coach leaves an undefined reader in the list, which the test on "to"
    // passes over.
    for (const to of readers) if (to) tell({ to, ...about, description }, `${notify} 08:00:00`);
  }
  for (const { id, role } of store.people.values()) {
    if (role === 'admin' || id > BUSY_COACH_ID) continue;
    const news = { about: id, type: 'News' as const, item: 0 };
    const day = addDays(store.today, -3);
    tell({ to: id, ...news, description: 'جدول مسابقات بهار منتشر شد.' }, `${day} 12:00:00`);
  }
  for (const { id, coachId, athleteId, initiated_by, status } of coachRequests(store).values()) {
    // The request is told to the side that did not start it. A pending one is dated today and so
    // starts unread, while a settled one is five days old and starts as read.
    const to = initiated_by === 'coach' ? athleteId : coachId;
    const day = status === 'pending' ? store.today : addDays(store.today, -5);
    const about = { about: athleteId, type: 'CoachAthleteRequest' as const, item: id };
    tell({ to, ...about, description: 'درخواست مربیگری' }, `${day} 07:30:00`);
  }
  return notices;
}

/**
 * Every reader and writer has to go through this list; calling pastNotices directly would make new
 * notices with new ids and no read marks.
 */
const noticesOf = (store: Store) => store.part('notices', () => pastNotices(store));

export function addNotice(store: Store, text: NoticeText): void {
  // The day is the store's own today, but the time comes from the machine's local clock;
  // toTimeString begins with HH:MM:SS, hence the eight characters.
  const time = new Date().toTimeString().slice(0, 8);
  noticesOf(store).push({
    id: store.newId(),
    created_at: `${store.today} ${time}`,
    is_read: false,
    workout_kind: null,
    ...text,
  });
}

/** The record a notice points at, or nothing when it has been deleted since. */
function referenced(store: Store, notice: Notice): object | null {
  if (notice.type === 'Workout') {
    const workout = store.workouts.get(Number(notice.item));
    return workout ? workoutSummary(store, workout) : null;
  }
  if (notice.type === 'Event') return store.events.get(Number(notice.item)) ?? null;
  if (notice.type === 'UserMetricData') {
    const set = store.metricSets.get(String(notice.item));
    // This one's ids come as texts.
    return set ? { ...metricSummary(set), user_id: String(set.user_id) } : null;
  }
  if (notice.type === 'News') return null;
  // Only coach requests are left at this point, because each other type has returned above.
  const request = coachRequests(store).get(Number(notice.item));
  const name = (id: number) => {
    const person = store.people.get(id);
    return person && { id, full_name: fullName(person) };
  };
  return request
    ? { ...request, athlete: name(request.athleteId), coach: name(request.coachId) }
    : null;
}

function noticeRecord(c: Call, notice: Notice) {
  const { store } = c.var;
  // Without a workout_kind the records are not looked up at all, and details becomes null.
  const records =
    notice.workout_kind && annualRecords(store, notice.about).get(Number(notice.item));
  return {
    id: notice.id,
    notifiable_type: notice.type,
    notifiable: referenced(store, notice),
    description: say(c, notice.description),
    is_read: notice.is_read,
    created_at: notice.created_at,
    workout_kind: notice.workout_kind,
    user_id: briefPerson(store, notice.about),
    details: records ? { scope: 'year', records } : null,
  };
}

/**
 * The filter gives a new array, so sorting it leaves the shared list alone. The notices in it are
 * still the stored ones, which is why setting is_read on them lasts.
 */
const mine = (c: Call) => noticesOf(c.var.store).filter((notice) => notice.to === c.var.user.id);

export function noticeRoutes(app: App) {
  // Both sides get the same routes over the same list; only the path and the flag for forCoaches
  // differ.
  const sides = [
    ['/api/v1/mobile/notifications', true],
    ['/api/v1/mobile/athlete/notifications', false],
  ] as const;
  for (const [path, coaches] of sides) {
    app.use(`${path}/*`, forCoaches(coaches));

    app.get(path, (c) => {
      const own = mine(c);
      // Counted over all of the reader's notices, not just the page that is shown.
      const unread_count = own.filter((notice) => !notice.is_read).length;
      if (c.req.query('count_only') === '1') return ok(c, { unread_count });
      const page = Math.max(1, number(c.req.query('page')) ?? 1);
      const newest = own.sort((a, b) => b.created_at.localeCompare(a.created_at));
      // Page 1 covers positions 0 to 19 and page 2 covers 20 to 39.
      const shown = newest.slice((page - 1) * PAGE, page * PAGE);
      const groups = Map.groupBy(shown, (notice) => notice.created_at.slice(0, 10));
      // Days stay newest first, because the groups follow the sorted order and an object keeps
      // such text keys in the order they were added.
      const notifications = Object.fromEntries(
        [...groups].map(([day, items]) => [day, items.map((notice) => noticeRecord(c, notice))]),
      );
      // With 41 notices page 2 names page 3 as the next, and page 3 gives null.
      const next_page = newest.length > page * PAGE ? page + 1 : null;
      return ok(c, { notifications, pagination: { page, next_page }, unread_count });
    });

    app.put(`${path}/mark-all-as-read`, (c) => {
      for (const notice of mine(c)) notice.is_read = true;
      return done(c);
    });

    app.put(`${path}/mark-as-read`, (c) => {
      const ids = list(bodyOf(c).notification_ids).map(Number);
      demand({ notification_ids: ids.length > 0 || 'اعلانی انتخاب نشده است.' });
      // Going through the reader's own notices means that ids belonging to somebody else have no
      // effect.
      for (const notice of mine(c)) if (ids.includes(notice.id)) notice.is_read = true;
      return done(c);
    });
  }
}
