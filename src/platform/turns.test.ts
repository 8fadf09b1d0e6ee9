/*
 * Compresses a long text while `setTimeout` never calls back, so work that waited for a timer
 * would hang.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { gzipText } from './gzip';

vi.mock('./device', () => ({ platformName: 'android' }));

afterEach(() => vi.unstubAllGlobals());

it('goes on with long work in an Android app that is away, whose timers stand still', async () => {
  vi.stubGlobal('setTimeout', () => 0);
  vi.stubGlobal('requestIdleCallback', (run: () => void) => queueMicrotask(run));
  // The clock gains 100 ms with each reading, well over the 12 of a turn.
  let now = 0;
  // Each piece takes longer than a turn may.
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 100));
  expect((await gzipText('ride '.repeat(100_000))).length).toBeGreaterThan(0);
});
