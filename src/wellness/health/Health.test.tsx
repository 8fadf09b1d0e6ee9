/*
 * Renders the health screen inside its tabs, with the key-value store and the request for trends
 * replaced, and checks what is shown, asked for and stored. The shared phone object holds the
 * stored texts and a promise that each read waits for, so that a test can delay the reads or let
 * them fail. Before each test the clock is set to ten minutes before midnight and user 5 is signed
 * in.
 */
import { act, cleanup, screen } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { GET_ME } from '#/backend/store/actions';
import { noteSaved } from '#/backend/store/saved';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { Health } from './Health';
import { fetchHealthTrends, type HealthTrendsReply } from './healthTrends';

/**
 * Mock calls are moved above the imports, so the object that their factories use has to be hoisted
 * too.
 */
const phone = vi.hoisted(() => ({
  stored: new Map<string, string>(),
  reading: Promise.resolve() as Promise<unknown>,
}));
vi.mock('#/platform/kv', async (original) => ({
  ...(await original<object>()),
  asyncStore: {
    // The map is looked into only once the promise settles, and a rejected one makes the read
    // fail.
    get: (key: string) => phone.reading.then(() => phone.stored.get(key) ?? null),
    set: async (key: string, text: string) => void phone.stored.set(key, text),
    remove: async (key: string) => void phone.stored.delete(key),
  },
}));
vi.mock('./healthTrends');
vi.mock('#/platform/replay', () => ({ replayMask: { testID: 'masked' } }));

const KEY = 'xelto:health:sources:v1:5';
const about = { metric: 'heart_rate', context: 'rest', method: '', aggregation: 'mean' };

/**
 * Both sources have one point on the last day, 50 for whoop and 51 for garmin, so the value on
 * screen tells which source is shown.
 */
const answer = async (from: string, to: string): Promise<HealthTrendsReply> => ({
  schema_version: 1,
  from,
  to,
  series: ['whoop', 'garmin'].map((provider, at) => ({
    ...about,
    id: provider,
    provider,
    unit: 'bpm',
    quality: '',
    points: [{ date: to, value: 50 + at, baseline: null, delta: null, sample_count: 1 }],
  })),
});

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  // The clock also runs on by itself, so that timers fire in tests that don't advance it.
  vi.useFakeTimers({ now: new Date(2024, 4, 4, 23, 50), shouldAdvanceTime: true });
  phone.stored.clear();
  phone.reading = Promise.resolve();
  // The reset removes a failure that an earlier test has set, and its recorded calls.
  vi.mocked(fetchHealthTrends).mockReset().mockImplementation(answer);
  dispatch({ type: GET_ME, payload: { user: { id: '5' } } });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const open = () => showInTabs({ health: Health }, 'health');
const latest = () => screen.queryByTestId('health-latest')?.textContent;
const press = (role: string, name: string) =>
  act(async () => screen.getByRole(role, { name }).click());
const stored = () => JSON.parse(phone.stored.get(KEY) ?? 'null');

test('a source chosen before the stored ones are known is added to them', async () => {
  phone.stored.set(KEY, JSON.stringify({ steps: 'ring', pulse: 'whoop', sleep: 3, rest: 'x' }));
  let answered = () => {};
  phone.reading = new Promise<void>((resolve) => {
    answered = resolve;
  });
  await open();
  // No source is selected before the read ends, so the card isn't there at all.
  expect(latest()).toBeUndefined();
  await press('tab', 'Garmin · Rest · Average');
  expect(latest()).toBe('51');
  await act(async () => answered());
  expect(latest()).toBe('51');
  // The new choice replaces whoop and the stored steps are kept, while the entries for sleep and
  // rest don't survive.
  expect(stored()).toEqual({ steps: 'ring', pulse: 'garmin' });
});

test('choices that can’t be read are said so, and none is written over them', async () => {
  phone.stored.set(KEY, JSON.stringify({ steps: 'ring' }));
  phone.reading = Promise.reject(new Error('locked'));
  await open();
  // After a failed read the first source is used, as if none had been chosen.
  expect(latest()).toBe('50');
  expect(screen.getByTestId('health-latest').closest('[data-testid=masked]')).toBeTruthy();
  const warning = 'Source choice was not saved. Select it again.';
  expect(screen.getByText(warning)).toBeTruthy();
  await press('tab', 'Garmin · Rest · Average');
  expect(latest()).toBe('51');
  expect(screen.getByText(warning)).toBeTruthy();
  // The choice holds on screen only: a write would have replaced the steps entry that couldn't be
  // read.
  expect(stored()).toEqual({ steps: 'ring' });
});

test('the curve of a sleep is measured in hours', async () => {
  vi.mocked(fetchHealthTrends).mockImplementation(async (from, to) => {
    const { series, ...reply } = await answer(from, to);
    const sleep = { ...about, id: 'ring', metric: 'sleep.total_duration', provider: 'qring' };
    const [point] = series[0]?.points ?? [];
    const points = point ? [{ ...point, value: 27_000 }] : [];
    return { ...reply, series: [{ ...sleep, unit: 's', quality: '', points }] };
  });
  await open();
  await press('tab', 'Sleep duration');
  // Three times run together, 7:53, 7:30 and 7:08; the middle one is the 27,000 seconds of the
  // point.
  expect(screen.getByTestId('pmc-line-chart').textContent).toBe('7:537:307:08');
});

test('a window that ends today follows into the next day; an earlier one stays', async () => {
  await open();
  const asked = () => vi.mocked(fetchHealthTrends).mock.lastCall?.slice(0, 2);
  expect(asked()).toEqual(['2024-04-05', '2024-05-04']);
  // From 23:50 this leads to 00:10 on 5 May, and both ends of the window move by a day.
  await act(() => vi.advanceTimersByTimeAsync(20 * 60_000));
  expect(asked()).toEqual(['2024-04-06', '2024-05-05']);
  await press('button', 'Previous period');
  // Today becomes 6 May, but the window was moved back to end on 5 April and keeps that day.
  await act(() => vi.advanceTimersByTimeAsync(24 * 3_600_000));
  expect(asked()).toEqual(['2024-03-07', '2024-04-05']);
  await press('tab', '90 days');
  await press('button', 'Next period');
  // Ninety days after 5 April would be 4 July, so the window ends today, on 6 May, and begins 89
  // days before.
  expect(asked()).toEqual(['2024-02-07', '2024-05-06']);
});

test('a failure leaves what was shown of the window, until the next answer', async () => {
  await open();
  vi.mocked(fetchHealthTrends).mockRejectedValue(new Error('offline'));
  await act(async () => {
    // News of a save for this user makes the screen ask again, this time in vain.
    noteSaved(5);
    await vi.advanceTimersByTimeAsync(10);
  });
  expect(screen.getByText('Could not load health data.')).toBeTruthy();
  expect(latest()).toBe('50');
  vi.mocked(fetchHealthTrends).mockImplementation(answer);
  await press('button', 'Try again');
  expect(screen.queryByText('Could not load health data.')).toBeNull();
  expect(latest()).toBe('50');
});
