/*
 * Checks that a save wakes each subscriber it concerns once, and that refresh tokens never repeat.
 * Subscribers for 12, '13' and null log their id when called, and fake timers hold those calls
 * back until a test runs them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { notifyAthleteDataChanged } from '#/backend/services/changeBus';
import { Refresher } from './loaders';
import { newRefreshToken, noteSaved, subscribeSaves } from './saved';
import { dispatch, getState } from './store';

const woken: string[] = [];
let stops: (() => void)[] = [];
beforeEach(() => {
  vi.useFakeTimers();
  woken.length = 0;
  stops = [12, '13', null].map((id) => subscribeSaves(id, () => woken.push(String(id))));
});
afterEach(() => {
  for (const stop of stops) stop();
  vi.useRealTimers();
});

test.each([
  ['of one athlete', () => noteSaved('12'), '12 null'],
  // The call that wrote wakes the views, and so does the screen that made it.
  [
    'that the server call has announced already',
    () => [notifyAthleteDataChanged(13), noteSaved(13)],
    '13 null',
  ],
  ['of nobody in particular', () => noteSaved(), '12 13 null'],
  ['that only asks for a refresh', () => Refresher(dispatch, newRefreshToken()), '12 13 null'],
])('a save %s reloads each view that it concerns once', (_, save, expected) => {
  save();
  // Wake-ups wait in a timer, which lets two signals for 13 become one call; until it runs,
  // `woken` is empty.
  vi.runAllTimers();
  expect(woken.join(' ')).toBe(expected);
});

test('no two saves share a token, whatever the clock says', () => {
  vi.setSystemTime(5000);
  const tokens = [noteSaved(1), noteSaved(1)];
  vi.setSystemTime(10);
  // The clock is now behind, so the last token plus one wins: run alone, this gives 5000, 5001 and
  // 5002.
  tokens.push(noteSaved(1));
  expect(new Set(tokens).size).toBe(3);
  expect(getState().refresh).toBe(tokens[2]);
});
