/*
 * Checks which values pass as user ids and whose id a profile uses.
 */
import { expect, it } from 'vitest';
import { requireUserId, resolveProfileUser, validUserId } from './ids';

// Texts may hold digits only, so ' 12' fails though Number would read it. 2 ** 53 fails as the
// first whole number beyond the safe range.
it.each([
  [7, true],
  ['12', true],
  ['007', true],
  [0, false],
  [-3, false],
  [1.5, false],
  ['', false],
  ['12a', false],
  [' 12', false],
  [2 ** 53, false],
  [null, false],
])('knows whether %j is a user id', (value, valid) => {
  expect(validUserId(value)).toBe(valid);
  if (valid) expect(requireUserId(value)).toBe(Number(value));
  else expect(() => requireUserId(value)).toThrow('User identity is not available.');
});

it('finds the user that a profile is about', () => {
  const [athlete, self] = [{ id: 5 }, { id: '6' }];
  expect(resolveProfileUser(athlete, self)).toBe(athlete);
  expect(resolveProfileUser(athlete, self, true)).toBe(self);
  expect(resolveProfileUser({ id: undefined }, self)).toBe(self);
  // Preferring the fallback is strict: with its id invalid, the valid athlete isn't used instead.
  expect(resolveProfileUser(athlete, { id: 0 }, true)).toBeUndefined();
});
