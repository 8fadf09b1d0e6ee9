/*
 * Runs the running profile as a user meets it, from the store and a mocked request to the texts on
 * the screen. Before each test a coach is signed in with athlete 2 chosen, and the request answers
 * with a matching record. The tests vary the data that comes along, the answer or the range, and
 * then press buttons by their names.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { GET_ATHLETE, GET_ME, RESET_ATHLETE } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { formatPaceSeconds } from '#/workout-model/pace';
import { ChartRunningProfile } from './ChartRunningProfile';
import { durationLabel } from './profile';

const range = { start: '2025-01-01', end: '2025-03-31' };
/**
 * It matches the athlete and the range above, which a profile must do to be accepted. The two
 * speeds differ, so a test can tell the range's effort from the one of all time.
 */
const record = {
  athlete_id: 2,
  start_date: range.start,
  end_date: range.end,
  status: 'ready',
  profile: [
    {
      duration_sec: 300,
      observed: { activity_id: 9, speed_kmh: 12 },
      all_time: { activity_id: 8, speed_kmh: 15 },
      world_benchmark: null,
    },
  ],
  classes: [],
  processing: { pending: 0 },
  benchmark: { status: 'available' },
  domain_scores: {},
  domain_coverage: {},
};
const read = vi.fn();
const unavailable = /not available yet/;

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  // The reset also removes answers that an earlier test has set.
  read.mockReset().mockResolvedValue({ data: record });
  vi.spyOn(ApiService, 'getRunningProfile').mockImplementation(read);
  // The coach's own id is 1, so a request for 2 proves that the chosen athlete is meant.
  dispatch({ type: GET_ME, payload: { user: { id: 1, role: 'coach' } } });
  dispatch({ type: GET_ATHLETE, payload: { id: 2 } });
});

/**
 * The async act lets the mocked answer arrive and be drawn before a test looks at the screen.
 */
const show = (initialData?: unknown, dateRange = range) =>
  act(async () => render(<ChartRunningProfile dateRange={dateRange} initialData={initialData} />));
const press = (name: string | RegExp) =>
  act(async () => void fireEvent.click(screen.getByRole('button', { name })));

it('shows the profile that came along, and asks for another one only on a new try', async () => {
  await show(record);
  expect(read).not.toHaveBeenCalled();
  await press('Pace');
  // 12 km/h is 3600 / 12 = 300 seconds for a kilometre, hence 5:00.
  expect(screen.getByText('5:00')).toBeDefined();
  cleanup();
  // The end is a day short of the range asked for, so this profile is refused and the server is
  // asked.
  await show({ ...record, end_date: '2025-03-30' });
  expect(read).toHaveBeenCalledWith(2, { start_date: range.start, end_date: range.end });
});

it('takes a profile of a server that has texts for numbers and lists for empty records', async () => {
  const [point] = record.profile;
  // The speed as text must come out as a number with one decimal: '12.00' becomes 12.0.
  const profile = [{ ...point, observed: { activity_id: 9, speed_kmh: '12.00' } }];
  await show({ ...record, athlete_id: '2', processing: [], domain_scores: [], profile });
  expect(read).not.toHaveBeenCalled();
  await press('Speed');
  expect(screen.getByText('12.0')).toBeDefined();
});

it.each([
  [{ response: { status: 501 } }, unavailable],
  [{ response: { status: 500 } }, /could not|failed/i],
])('says why there is no profile after %j, and tries again', async (failure, words) => {
  // Only the first request fails; the next one gets the ordinary record.
  read.mockRejectedValueOnce(failure);
  await show();
  expect(screen.getByText(words)).toBeDefined();
  await press('Try again');
  expect(screen.getByRole('button', { name: /300s All-time/ })).toBeDefined();
});

it("takes no other athlete's profile, and asks for none without an athlete or a range", async () => {
  read.mockResolvedValue({ data: { ...record, athlete_id: 3 } });
  await show();
  expect(screen.getByText(unavailable)).toBeDefined();
  cleanup();
  // Forgets the calls so far but keeps the answer, so the last check covers just what follows.
  read.mockClear();
  // Start and end are swapped, which is settled without a request.
  await show(undefined, { start: range.end, end: range.start });
  expect(screen.getByText(unavailable)).toBeDefined();
  // A coach without a chosen athlete has nobody to ask for, as the coach's own id isn't used
  // instead.
  act(() => dispatch({ type: RESET_ATHLETE }));
  expect(screen.getByText('Build your running profile')).toBeDefined();
  expect(read).not.toHaveBeenCalled();
});

it('opens the effort of all time without its change since the last range', async () => {
  await show(record);
  await press('Speed');
  await press(/300s All-time/);
  expect(screen.getByRole('heading', { name: '300s · 15.0' })).toBeDefined();
  expect(screen.queryByText(/change/i)).toBeNull();
});

it('stands an answer with gaps, and names that are new to the app', async () => {
  const effort = { activity_id: 9, speed_kmh: 12 };
  // The null must be skipped, and the unknown key is shown with a space for its underscore.
  const references = [null, { key: 'new_games', status: 'outside_reference_range' }];
  const world = { score: 80, effort, competition_references: references };
  const profile = [null, { duration_sec: 300, world_benchmark: world }];
  await show({ ...record, profile, world_benchmark: { phenotype: 'NEW_KIND' } });
  await press(/300s Your/);
  expect(screen.getByText('NEW KIND')).toBeDefined();
  expect(screen.getByText('new games')).toBeDefined();
  expect(document.body.textContent).not.toContain('undefined');
});

it('writes paces and durations', () => {
  // 299.6 is rounded to 300 before it is split, so it gives 5:00 and not 4:60.
  expect([300, 299.6, 0, null].map(formatPaceSeconds)).toEqual(['5:00', '5:00', '—', '—']);
  // 100 seconds are 1.67 minutes, shown as 1.7m, and a whole number of minutes loses its ".0".
  expect([45, 600, 90, 100].map(durationLabel)).toEqual(['45s', '10m', '1.5m', '1.7m']);
});
