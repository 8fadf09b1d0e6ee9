/*
 * Tests how the profile's sport, its two date ranges and its pair of curves are found. The loading
 * tests replace the server call with a table of answers by kind of peak and by week or year, so a
 * single case can mix data, emptiness and failure.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import type { WorkoutRecord } from '#/backend/types';
import type { LocaleCode } from '#/locale/translate';
import { loadProfilePeakPreview, profilePeakComparison, profilePeakSport } from './profilePeaks';

// Puts the real server call back, so that the answers of one test don't reach the next.
afterEach(() => vi.restoreAllMocks());

/**
 * Records with nothing but the sport number, where 1 counts as running and 2 as cycling.
 */
const workouts = (...sports: number[]) =>
  sports.map((fit_sport) => ({ fit_sport }) as WorkoutRecord);

// A single named sport beats the workouts, even two runs for a cyclist. With several sports the
// workouts decide, here two against one, and a tie gives other. The last case is known by its name
// alone.
it.each([
  [{ primary_sport: 'cycling' }, workouts(1, 1), 'cycling'],
  [{ sports: ['swimming'] }, workouts(1), 'other'],
  [{ sports: ['cycling', 'running'] }, workouts(1, 1, 2), 'running'],
  [{}, workouts(1, 2), 'other'],
  [null, [{ workout_type: { english_name: 'Road Cycling' } } as WorkoutRecord], 'cycling'],
])('finds the sport of %j with %j', (athlete, done, sport) => {
  expect(profilePeakSport(athlete, { workouts: done })).toBe(sport);
});

// The day is a Wednesday: Saturday lies four days back and Monday two. The year before is 365 days
// long and ends on the eve of the week.
it.each<[LocaleCode, week: string, from: string, to: string]>([
  ['fa', '2024-05-11', '2023-05-12', '2024-05-10'],
  ['en', '2024-05-13', '2023-05-14', '2024-05-12'],
])('compares the week with the year before it: %s', (locale, week, from, to) => {
  expect(profilePeakComparison('2024-05-15', locale)).toEqual({
    current: { start: week, end: '2024-05-15' },
    previous: { start: from, end: to },
  });
});

const RANGES = profilePeakComparison('2024-05-15', 'en');
const CURVE = { data: { curve: [{ interval: 60, value: 300 }] } };
const NONE = { data: { curve: [] } };
const failure = (status?: number) => Object.assign(new Error('no'), { status });

/** What the server answers for this week and for the year before, by the kind of peak. */
function serve(answers: Record<string, [week: unknown, year: unknown]>): void {
  vi.spyOn(ApiService, 'getPowerDurationCurve').mockImplementation(async (_, params) => {
    const { peak_type, end_date } = params as Record<string, string>;
    const [week, year] = answers[String(peak_type)] ?? [];
    // Only the current range ends today, so the end date tells the two requests apart.
    const answer = end_date === '2024-05-15' ? week : year;
    if (answer instanceof Error) throw answer;
    return answer as never;
  });
}
const load = () => loadProfilePeakPreview(3, 'power', RANGES);

it('shows the heart rate of a cyclist without power', async () => {
  serve({ pw_peak: [NONE, NONE], hr_peak: [NONE, CURVE] });
  expect(await load()).toMatchObject({ metric: 'heart', partialError: false });
});

// A failed half may have held power data, so its emptiness is no reason to switch to the heart
// rate.
it('keeps to the power when a part of it only failed', async () => {
  serve({ pw_peak: [NONE, failure()] });
  expect(await load()).toMatchObject({ metric: 'power', partialError: true });
  serve({ pw_peak: [CURVE, failure()] });
  expect((await load()).currentCurve).toHaveLength(1);
});

// With both halves lost the first failure is passed on; a refusal is passed on even though the
// other half arrived.
it('fails when nothing came, or when the server refuses', async () => {
  serve({ pw_peak: [failure(500), failure()] });
  await expect(load()).rejects.toMatchObject({ status: 500 });
  serve({ pw_peak: [CURVE, failure(403)] });
  await expect(load()).rejects.toMatchObject({ status: 403 });
});

// The points arrive out of order and come back by interval, so 5 seconds with workout 8 goes
// before 60 with workout 7; the id given as text becomes a number.
it('knows the workout of each peak, by either name', async () => {
  const curve = [
    { interval: 60, value: 300, workout_id: 7 },
    { interval: 5, value: 900, workoutId: '8' },
  ];
  serve({ pw_peak: [{ data: { curve } }, NONE] });
  const { currentCurve } = await load();
  expect(currentCurve.map(({ workoutId }) => workoutId)).toEqual([8, 7]);
});
