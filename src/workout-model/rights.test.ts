/*
 * Checks who may change an athlete's workouts and events, by asking both questions of the same
 * pair of user and athlete. Each row names the rights that should be held, and an empty text means
 * none.
 */
import { expect, test } from 'vitest';
import type { Athlete, User } from '#/backend/types';
import { canEditEvents, canEditWorkouts } from './rights';

const coach: User = { id: 1, role: { name: 'coach' } };
const shared = (permissions: Athlete['assistant_permissions']): Athlete => ({
  id: 4,
  coaching_relationship: 'assistant',
  assistant_permissions: permissions,
});

// Ids match across text and number. An assistant's right to edit is worth nothing without the
// right to view.
test.each<[string, User | null, Athlete | null, string]>([
  ['an athlete with their own', { id: '4', role_id: 3 }, { id: 4 }, 'workouts events'],
  ['an athlete with another one’s', { id: 3, role_id: 3 }, { id: 4 }, ''],
  ['an administrator', { id: 9, is_admin: true }, shared(null), 'workouts events'],
  ['the coach', coach, { id: 4 }, 'workouts events'],
  ['an assistant', coach, shared({ view: true, edit_workouts: true }), 'workouts'],
  ['an assistant who sees nothing', coach, shared({ edit_workouts: true }), ''],
  ['anybody without an athlete', coach, null, ''],
  ['nobody', null, { id: 4 }, ''],
])('%s may change the right things', (_, user, athlete, expected) => {
  const rights = {
    workouts: canEditWorkouts,
    events: canEditEvents,
  };
  // The names keep the order of the object above, which the expected texts follow.
  const held = Object.entries(rights).filter(([, may]) => may(user, athlete));
  expect(held.map(([name]) => name).join(' ')).toBe(expected);
});
