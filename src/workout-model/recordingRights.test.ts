/*
 * Checks who may record, for whom, and who ends up owning a recording. One small roster serves the
 * list of athletes and the choice of owner, so the ids in both tests refer to the same people.
 */
import { expect, test } from 'vitest';
import type { Athlete, User } from '#/backend/types';
import { canRecordWorkout, recordingAthletes, recordingOwner } from './recordingRights';

const assistant = (id: number, edit_workouts: boolean): Athlete => ({
  id,
  coaching_relationship: 'assistant',
  assistant_permissions: { view: true, edit_workouts },
});
const coach: User = { id: 1, price: { role: { name: 'coach' } } };
/**
 * The coach's own entry stands last and has its id as text, yet must be found and put first.
 */
const roster: Athlete[] = [
  { id: 2 },
  assistant(3, false),
  assistant(4, true),
  { id: '1', name: 'me' },
];

// An administrator is known by the flag alone, not by a role's name.
test.each<[User | null, boolean]>([
  [{ id: '5', role: 'athlete' }, true],
  [{ id: 5, role: { name: 'coach' } }, true],
  [{ id: 5, is_admin: true }, true],
  [{ id: 5, role: 'admin', is_admin: false }, false],
  [{ id: 0, role: 'athlete' }, false],
  [null, false],
])('%j may record: %s', (user, allowed) => {
  expect(canRecordWorkout(user)).toBe(allowed);
});

test.each<[string, User, unknown[]]>([
  ['a coach', coach, ['1', 2, 4]],
  ['an administrator', { id: 9, is_admin: true }, [9, 2, 3, 4, '1']],
  ['an athlete', { id: 2, role: 'athlete' }, [2]],
])('%s records for themselves first', (_, user, ids) => {
  expect(recordingAthletes(user, roster).map(({ id }) => id)).toEqual(ids);
});

// A default athlete without the right gives way to the user's own roster entry; an explicit one
// gives nobody, even beside a valid default.
test('a recording belongs to the athlete it was started for, or else to nobody', () => {
  expect(recordingOwner(coach, roster, 4)?.id).toBe(4);
  expect(recordingOwner(coach, roster, 3)).toBe(roster[3]);
  expect(recordingOwner(coach, roster, 4, 3)).toBeUndefined();
  expect(recordingOwner(coach, roster, 4, '2')?.id).toBe(2);
});
