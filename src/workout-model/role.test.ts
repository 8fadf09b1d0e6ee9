/*
 * Checks where a role is read from and that a bare role id suffices.
 */
import { expect, test } from 'vitest';
import { isAthleteUser, isCoachUser, userRole } from './role';

// The first row disagrees with itself: the role in the price wins. An id alone gives no name.
test.each([
  [{ role: 'athlete', price: { role: { name: 'coach' } } }, 'coach', true, false],
  [{ role: { name: 'athlete' }, role_id: 3 }, 'athlete', false, true],
  [{ price: { role: { name: 'coach' } } }, 'coach', true, false],
  [{ role_id: '2' }, undefined, true, false],
  [{ role_id: 3 }, undefined, false, true],
  [null, undefined, false, false],
])('%j has the role %s', (user, role, coach, athlete) => {
  expect(userRole(user)).toBe(role);
  expect(isCoachUser(user)).toBe(coach);
  expect(isAthleteUser(user)).toBe(athlete);
});
