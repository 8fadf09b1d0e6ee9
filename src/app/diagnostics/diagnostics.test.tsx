import { expect, test, vi } from 'vitest';
import type { LogEntry } from '#/backend/services/logger';
import * as replay from '#/platform/replay';
import { countTaps } from './LogViewerTarget';
import { filterLogs, shortTs } from './logRows';
import { initUXCam } from './sessionReplay';

const entry = (id: number, changes: Partial<LogEntry>): LogEntry => ({
  id,
  ts: '2027-01-01T10:00:00.000Z',
  level: 'error',
  tag: 'http',
  message: 'failed',
  ...changes,
});
const entries = [
  entry(1, { tag: 'OTA' }),
  entry(2, { level: 'http-err', data: 'GET /ota-bundle' }),
  entry(3, { message: 'Other' }),
];

test.each([
  ['all', ' ota ', [1, 2]],
  ['http-err', '', [2]],
  ['error', 'OTHER', [3]],
  ['warn', '', []],
])('level %s and search %j leave %j', (level, search, ids) => {
  expect(filterLogs(entries, level, search).map(({ id }) => id)).toEqual(ids);
});

test('times are local; what is no time stays', () => {
  const time = new Date(2027, 0, 1, 7, 5, 3, 9);
  expect(shortTs(time.toISOString())).toBe('07:05:03.009');
  expect(shortTs('yesterday')).toBe('yesterday');
});

test('ten taps in a row, and ten more for the next time', () => {
  vi.useFakeTimers();
  const tap = countTaps();
  const taps = (count: number) => Array.from({ length: count }, tap).lastIndexOf(true);
  expect(taps(9)).toBe(-1);
  vi.advanceTimersByTime(3001);
  expect(taps(9)).toBe(-1);
  vi.advanceTimersByTime(2999);
  expect(taps(10)).toBe(0);
  vi.useRealTimers();
});

test('session replay starts once, and only with a key', () => {
  const start = vi.spyOn(replay, 'startReplay');
  initUXCam();
  expect(start).not.toHaveBeenCalled();
  vi.stubEnv('EXPO_PUBLIC_UXCAM_KEY', 'key');
  initUXCam();
  initUXCam();
  expect(start).toHaveBeenCalledOnce();
  vi.unstubAllEnvs();
});
