import { isRecord, recordsOf, withInner } from '#/backend/api/readers';
import { isStoredCopy, savedTimeOf } from '#/backend/storage/offlineReads';
import type { Answer, AthleteHomeSnapshot, CalendarDayExtra } from '#/backend/types';
import { type ServerDay, serverDay } from '#/locale/serverDay';
import { dateInZone } from '#/wellness/checkin/zoneDay';

/** The day that it is to the server, wherever the phone is. */
export const serversToday = (time?: Date): ServerDay => dateInZone('Asia/Tehran', time);

/** An athlete's home as the server last told it. All its lists are lists of records. */
export interface HomeSnapshot extends AthleteHomeSnapshot {
  /** The day that it tells of: the server's, or the phone's after `withOwnDay`. */
  day: ServerDay;
  /** The phone's copy stands in for the server. */
  isCopy: boolean;
}

const part = <T extends object>(value: T | null | undefined): T | undefined =>
  isRecord(value) ? (value as T) : undefined;

/** Reads the answer to a home; undefined when the server knows nothing of the athlete. */
export function readHomeSnapshot(
  answer: Answer<AthleteHomeSnapshot> | null | undefined,
): HomeSnapshot | undefined {
  const sent = part(answer?.data);
  if (!sent) return undefined;
  // A record called `data` may also be no more than the place of the sport.
  const home = withInner(sent);
  const devices = part(home.devices);
  const savedAt = savedTimeOf(answer);
  return {
    ...home,
    workouts: recordsOf(home.workouts),
    events: recordsOf(home.events),
    up_coming_events: recordsOf(home.up_coming_events),
    today_trends: part(home.today_trends),
    readiness: part(home.readiness),
    trend_daily: recordsOf(home.trend_daily),
    current_week_summary: { daily: recordsOf(part(home.current_week_summary)?.daily) },
    devices: devices && {
      ...devices,
      cycling: recordsOf(devices.cycling),
      recovery: recordsOf(devices.recovery),
    },
    whoop_health: part(home.whoop_health),
    day: serversToday(savedAt === undefined ? undefined : new Date(savedAt)),
    isCopy: isStoredCopy(answer),
  };
}

/**
 * The home of the phone's day, which begins earlier or later than the server's outside Iran. What differs
 * between the two is in the calendar's entry of that day.
 */
export function withOwnDay(
  home: HomeSnapshot,
  entry: CalendarDayExtra | undefined,
  today: ServerDay,
): HomeSnapshot {
  if (!entry) return home;
  const events = [...(home.events ?? []), ...(home.up_coming_events ?? [])];
  return {
    ...home,
    day: today,
    workouts: recordsOf(entry.workouts),
    events: recordsOf(entry.events),
    up_coming_events: events.filter(({ event_date }) => serverDay(event_date) > today),
    today_trends: entry.today?.tsb == null ? home.today_trends : entry.today,
  };
}

/** The workouts of the day. What tells of another one, or is old, has some of today by their dates. */
export function workoutsOfDay(home: HomeSnapshot | undefined, today: ServerDay) {
  const workouts = home?.workouts ?? [];
  if (!home || (!home.isCopy && home.day === today)) return workouts;
  return workouts.filter(({ workout_day }) => serverDay(workout_day) === today);
}

/** Whether it is certain that `workoutsOfDay` are all: a home of another day says nothing of the rest. */
export const knowsDay = (home: HomeSnapshot | undefined, today: ServerDay): boolean =>
  !home || home.day === today;

/** Whether two answers tell the same of the same day. */
export function isSameHome(one: HomeSnapshot | undefined, other: HomeSnapshot | undefined) {
  const content = (home: HomeSnapshot | undefined) =>
    JSON.stringify(home && { ...home, isCopy: undefined });
  return content(one) === content(other);
}

/** An athlete who hasn't trained yet and has nothing planned is welcomed in place of a home. */
export const shouldShowHomeWelcome = (home: AthleteHomeSnapshot | null | undefined): boolean =>
  home?.has_training_history === false && !home.workouts?.length;

/** Whether the athlete has a band whose readings can be shown. */
export const isConnectedWhoopHealth = (health: AthleteHomeSnapshot['whoop_health']): boolean =>
  health?.provider === 'whoop' && health.connected === true;
