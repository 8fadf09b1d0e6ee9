/*
 * Checks that stored recorder preferences are repaired value by value, and that the hook keeps
 * them for each sport apart. The first part feeds raw records straight to the parser; the second
 * drives the hook against the real key-value store, with one write made to fail.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { asyncStore } from '#/platform/kv';
import type { RecordingSport } from '../types';
import { defaultRecorderPreferences, parseRecorderPreferences } from './preferences';
import { useRecorderPreferences } from './useRecorderPreferences';

/**
 * Must equal the key used by the hook, or the damaged record below would never be read.
 */
const KEY = 'XELTO_RECORDER_PROFILES_V1';

// The last member holds only what differs from the sport's defaults, so an empty object means that
// nothing given survived. In the case with nine names, the repeat and the unknown one go first,
// leaving seven, and the limit of six then drops `lapTime`.
it.each<[string, RecordingSport, object, object]>([
  [
    'unknown and impossible values',
    'cycling',
    { powerSmoothing: 10, autoLapMeters: 2000, numberLanguage: 'ar', mainMetric: 7, cues: 'no' },
    {},
  ],
  ['numbers kept as text', 'running', { powerSmoothing: '30' }, { powerSmoothing: 30 }],
  [
    'too many fields, strange ones and repeats',
    'running',
    { fields: ['hr', 'mood', 'hr', 'power', 'pace', 'speed', 'cadence', 'distance', 'lapTime'] },
    { fields: ['hr', 'power', 'pace', 'speed', 'cadence', 'distance'] },
  ],
  ['a single field', 'cycling', { fields: ['hr'] }, {}],
  ['a former default', 'cycling', { fields: ['distance', 'speed', 'hr', 'cadence'] }, {}],
  [
    'the former default of another sport',
    'running',
    { fields: ['distance', 'elapsedTime', 'hr', 'cadence', 'averageSpeed', 'calories'] },
    { fields: ['distance', 'elapsedTime', 'hr', 'cadence', 'averageSpeed', 'calories'] },
  ],
])('repairs %s', (_, sport, raw, kept) => {
  expect(parseRecorderPreferences(raw, sport)).toEqual({
    ...defaultRecorderPreferences(sport),
    ...kept,
  });
});

beforeEach(() => asyncStore.remove(KEY));

it('keeps a choice for its sport alone, and says when it could not', async () => {
  // Text that isn't JSON must end in the defaults and not keep the hook from becoming ready.
  await asyncStore.set(KEY, '{damaged');
  const { result, rerender, unmount } = renderHook(
    ({ sport }: { sport: RecordingSport }) => useRecorderPreferences(sport),
    { initialProps: { sport: 'running' } },
  );
  expect(result.current.ready).toBe(false);
  await waitFor(() => expect(result.current.ready).toBe(true));

  const full = vi.spyOn(asyncStore, 'set').mockRejectedValue(new Error('full'));
  act(() => result.current.update({ countdown: false }));
  await waitFor(() => expect(result.current.saveError).toBe(true));
  full.mockRestore();
  // Each write holds all profiles, so this one also brings the refused countdown choice into the
  // store, as the last expectation shows.
  act(() => result.current.update({ autoLapMeters: 1000 }));
  await waitFor(() => expect(result.current.saveError).toBe(false));
  rerender({ sport: 'cycling' });
  expect(result.current.preferences.countdown).toBe(true);
  unmount();

  const next = renderHook(() => useRecorderPreferences('running'));
  await waitFor(() => expect(next.result.current.ready).toBe(true));
  expect(next.result.current.preferences).toMatchObject({ countdown: false, autoLapMeters: 1000 });
});
