/*
 * Tells from a notice's raw fields what it concerns and how to word it. The four kind checks share
 * isAbout, which looks at the type name and the shape of the attached record. The other functions
 * pick out the person, a non-blank description, what a workout notice adds, and who may answer a
 * request. All of them work on their arguments alone.
 */
import { isRecord } from '#/backend/api/readers';
import type { NotificationItem } from '#/backend/types';
import { positiveNumber } from '#/workout-model/numbers';

/**
 * Only the presence of the key is tested, not its value: an `id` of null still passes, so a caller
 * that needs a number must check it.
 */
const isAbout = ({ notifiable_type, notifiable }: NotificationItem, type: string, key?: string) =>
  notifiable_type === type &&
  isRecord(notifiable) &&
  (key === undefined || Object.hasOwn(notifiable, key));

export const isWorkoutNotification = (item: NotificationItem): boolean =>
  isAbout(item, 'Workout', 'id');

export const isEventNotification = (item: NotificationItem): boolean =>
  isAbout(item, 'Event', 'id');

export const isMetricNotification = (item: NotificationItem): boolean =>
  isAbout(item, 'UserMetricData');

export const isCoachRequestNotification = (item: NotificationItem): boolean =>
  isAbout(item, 'CoachAthleteRequest', 'status');

/** Whom a notice is about. */
export function notificationAthleteId(item: NotificationItem): number | undefined {
  const about = isRecord(item.notifiable) ? item.notifiable : {};
  // Here `item.user_id` is read as a person's record, unlike `about.user_id`; a plain number there
  // gives undefined.
  const idOf = (person: unknown) => (isRecord(person) ? person.id : undefined);
  return (
    positiveNumber(about.user_id ?? about.athlete_id) ??
    positiveNumber(idOf(about.user)) ??
    positiveNumber(idOf(about.athlete)) ??
    positiveNumber(idOf(item.user_id)) ??
    undefined
  );
}

/**
 * `||` and not `??`: a text of blanks trims to an empty string, which must give way to the
 * fallback too.
 */
export const notificationDescription = (
  text: string | null | undefined,
  fallback: string,
): string => text?.trim() || fallback;

export type WorkoutNotificationKind =
  'record_broken' | 'workout_ftp_suggested' | 'workout_ftp_applied';

/** What a notice about a workout has to say besides that it was done. */
export function workoutNotificationKind(
  description: string | null | undefined,
  kind: string | null | undefined,
): WorkoutNotificationKind | undefined {
  // This kind outranks any text. Otherwise the description decides, and one with both ftp marks
  // counts as suggested, which is tested first.
  if (kind === 'workout_record_broken') return 'record_broken';
  const text = (description ?? '').trim().toLowerCase();
  if (text.includes('ftp_suggested')) return 'workout_ftp_suggested';
  if (text.includes('ftp_applied')) return 'workout_ftp_applied';
  return /رکورد جدید|رکورد رتبه/.test(text) ? 'record_broken' : undefined;
}

/** Whether the viewer is the side that was asked and hasn't answered yet. */
export const canRespondToCoachRequest = (
  isCoach: boolean,
  status: string,
  initiatedBy: string | null | undefined,
): boolean => status === 'pending' && (initiatedBy ?? 'coach') === (isCoach ? 'athlete' : 'coach');
