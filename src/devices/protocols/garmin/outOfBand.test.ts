/*
 * Follows a pairing key from offer to pickup: who may take it, how long it waits and who hears of
 * it. The offers live in a map of the module that outlasts each test, so the tests use addresses
 * of their own or take what they have offered.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { offerGarminOob, onGarminOob, takeGarminOob } from './outOfBand';

// The fake timers replace the clock as well: advancing them moves both, while `setSystemTime`
// moves the clock alone, as when an app sleeps.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const key = (byte: number) => new Uint8Array(16).fill(byte);

it('hands a key over once, to the same user and watch', () => {
  offerGarminOob('3', 'aa:01', key(1));
  expect(takeGarminOob('4', 'AA:01')).toBeUndefined();
  expect(takeGarminOob('3', 'AA:01')).toEqual(key(1));
  expect(takeGarminOob('3', 'AA:01')).toBeUndefined();
  expect(() => offerGarminOob('3', 'AA:01', key(1).subarray(1))).toThrow('GARMIN_AUTH_LENGTH');
});

it('lets a key wait for a minute, also while the app sleeps', () => {
  offerGarminOob('3', 'A', key(1));
  vi.advanceTimersByTime(59_999);
  expect(takeGarminOob('3', 'A')).toEqual(key(1));
  offerGarminOob('3', 'A', key(2));
  // One millisecond more than the lifetime, as a key is still good at the very moment it expires.
  vi.setSystemTime(Date.now() + 60_001);
  expect(takeGarminOob('3', 'A')).toBeUndefined();
  offerGarminOob('3', 'A', key(3));
  // At exactly 60,000 ms the clock check would still pass, so here it is the timer that removes
  // the key.
  vi.advanceTimersByTime(60_000);
  expect(takeGarminOob('3', 'A')).toBeUndefined();
});

it('tells the latest listener of each offer', () => {
  const [older, newer] = [vi.fn(), vi.fn()];
  const endOlder = onGarminOob('3', 'B', older);
  const endNewer = onGarminOob('3', 'b', newer);
  // Ending a listener that was replaced must not silence the one that took its place.
  endOlder();
  offerGarminOob('3', 'B', key(1));
  offerGarminOob('3', 'B', key(2));
  expect(older).not.toHaveBeenCalled();
  expect(newer).toHaveBeenCalledTimes(2);
  endNewer();
  offerGarminOob('3', 'B', key(3));
  expect(newer).toHaveBeenCalledTimes(2);
  expect(takeGarminOob('3', 'B')).toEqual(key(3));
});
