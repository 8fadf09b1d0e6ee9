import { expect, test } from 'vitest';
import type { NotificationItem } from '#/backend/types';
import {
  canRespondToCoachRequest,
  isCoachRequestNotification,
  isMetricNotification,
  isWorkoutNotification,
  notificationAthleteId,
  workoutNotificationKind,
} from './kinds';

const notice = (notifiable_type: string, notifiable: object | null, more: object = {}) =>
  ({ id: 1, notifiable_type, notifiable, ...more }) as NotificationItem;

test('a notice is of a kind only with the record that goes with it', () => {
  expect(isWorkoutNotification(notice('Workout', { id: null }))).toBe(true);
  expect(isWorkoutNotification(notice('Workout', {}))).toBe(false);
  expect(isWorkoutNotification(notice('Workout', null))).toBe(false);
  expect(isCoachRequestNotification(notice('CoachAthleteRequest', { status: null }))).toBe(true);
  expect(isMetricNotification(notice('UserMetricData', {}))).toBe(true);
});

test.each([
  [{ user_id: '15' }, 15],
  [{ athlete_id: 7 }, 7],
  [{ user_id: 0, athlete_id: 7 }, 30],
  [{ user_id: 'x', athlete: { id: 8 } }, 8],
  [{ user: 9, athlete: { id: 8 } }, 8],
  [null, 30],
])('%j is about athlete %i', (notifiable, id) => {
  expect(notificationAthleteId(notice('Workout', notifiable, { user_id: { id: 30 } }))).toBe(id);
});

test.each([
  [' FTP_SUGGESTED ', null, 'workout_ftp_suggested'],
  ['ftp_applied and ftp_suggested', null, 'workout_ftp_suggested'],
  ['ftp_applied', null, 'workout_ftp_applied'],
  ['ftp_applied', 'workout_record_broken', 'record_broken'],
  ['یک رکورد جدید ثبت شد.', null, 'record_broken'],
  ['تمرین', 'other', undefined],
])('%j with the kind %j says %s', (description, kind, said) => {
  expect(workoutNotificationKind(description, kind)).toBe(said);
});

test.each([
  [true, 'pending', 'athlete', true],
  [true, 'pending', 'coach', false],
  [true, 'pending', null, false],
  [false, 'pending', undefined, true],
  [false, 'pending', 'athlete', false],
  [false, 'accepted', 'coach', false],
])('coach %s, %s, asked by %s: may answer %s', (isCoach, status, by, may) => {
  expect(canRespondToCoachRequest(isCoach, status, by)).toBe(may);
});
