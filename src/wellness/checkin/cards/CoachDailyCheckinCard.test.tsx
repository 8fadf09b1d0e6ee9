/*
 * Follows the coach's card through a series of polls and checks what stays on the screen after
 * each answer. The history request is replaced by a mock whose result is changed between polls,
 * and fake time moves on by a minute to bring about the next one.
 */
import { act, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { showInTabs } from '#/shell/navigation/inTabs.fixture';
import { checkinOf } from '../checkins.fixture';
import type { DailyCheckinRecord } from '../types';
import { CoachDailyCheckinCard } from './CoachDailyCheckinCard';

const history = vi.fn<(athleteId?: number) => Promise<DailyCheckinRecord[]>>();
// Vitest lifts this call above the imports, so the factory only refers to history inside a
// function that runs later.
vi.mock('../checkinApi', () => ({ dailyCheckinApi: () => ({ history }) }));

const Card = () => <CoachDailyCheckinCard athleteId={102} />;
const page = () => document.body.textContent ?? '';
/**
 * Runs inside act, so that the state changes caused by the poll are drawn before the page is read.
 */
const minute = () => act(async () => void (await vi.advanceTimersByTimeAsync(60_000)));
const failure = (status?: number) => Object.assign(new Error('failed'), { status });

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  dispatch({ type: GET_ME, payload: { user: { id: 201, role: 'coach' } } });
  // Time also moves on by itself, which lets findByText go on waiting under fake timers.
  vi.useFakeTimers({ shouldAdvanceTime: true });
});
afterEach(() => void vi.useRealTimers());

test('a lost request keeps what the coach sees, an ended right takes it away', async () => {
  history.mockResolvedValue([checkinOf('2024-05-01')]);
  await showInTabs({ notes: Card }, 'notes');
  expect(await screen.findByText('Wellness trend')).toBeTruthy();
  await minute();
  expect(page()).toContain('Sleep quality');
  // An error without a status stands for a lost request: the old records stay, with a note beside
  // them.
  history.mockRejectedValue(failure());
  await minute();
  expect(page()).toContain('Sleep quality');
  expect(page()).toContain('Could not load');
  // Status 403 means that the coach may no longer read them, so the records must go.
  history.mockRejectedValue(failure(403));
  await minute();
  expect(page()).not.toContain('Sleep quality');
  history.mockResolvedValue([]);
  await minute();
  expect(page()).toContain('No check-ins yet');
  expect(history).toHaveBeenCalledWith(102);
});
