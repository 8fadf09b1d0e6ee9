import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { ApiError } from '#/backend/http/errors';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { weekdayOfDay } from '#/locale/serverDay';
import { setRuntimeLocale } from '#/locale/translate';
import { createAssigner } from './assignWorkout';
import { dateLabel, nextWeekday, quickDays } from './quickDays';

beforeAll(loadAllTexts);
afterEach(() => setRuntimeLocale('fa'));

const exercise = { id: 7, title: 'Tempo', workout_type: { id: 2 } };
const date = '1403/01/05';
const silence = () => new ApiError('', '', {});

const post = vi.fn();
const readDay = vi.fn();
beforeEach(() => {
  vi.spyOn(ApiService, 'addExerciseToWorkout').mockImplementation(post.mockReset());
  vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation(readDay.mockReset());
});

test('a workout for many athletes goes out six at a time, each to its own day', async () => {
  let under = 0;
  let most = 0;
  post.mockImplementation(async () => {
    most = Math.max(most, (under += 1));
    await Promise.resolve();
    under -= 1;
    return {};
  });
  const athleteIds = Array.from({ length: 24 }, (_, at) => at + 1);
  const outcomes = await createAssigner()({ exercise, athleteIds, date });
  expect(outcomes).toEqual(athleteIds.map((id) => ({ id })));
  expect(most).toBe(6);
  expect(post).toHaveBeenCalledWith(7, { user_id: 24, selected_day: '2024-03-24' });
});

test('whoever stops it hears who has the workout already', async () => {
  let begun = 0;
  post.mockImplementation(async () => (begun += 1));
  const isWanted = () => begun < 6;
  const athleteIds = Array.from({ length: 24 }, (_, at) => at + 1);
  const outcomes = await createAssigner()({ exercise, athleteIds, date, isWanted });
  expect(outcomes).toEqual(athleteIds.slice(0, begun).map((id) => ({ id })));
  expect(begun).toBeLessThan(10);
});

test('nothing is sent any more for whom a day was being read when it was stopped', async () => {
  let wanted = true;
  readDay.mockImplementation(async () => (wanted = false));
  const assign = createAssigner();
  const job = { exercise, athleteIds: [1, 2], date };
  expect(await assign({ ...job, isWanted: () => wanted })).toEqual([]);
  expect(post).not.toHaveBeenCalled();
  expect(await assign(job)).toEqual([{ id: 1 }, { id: 2 }]);
});

test.each([403, 500])(
  'a day that is refused with %s keeps nobody from the workout',
  async (status) => {
    readDay.mockRejectedValue(new ApiError('', '', { status }));
    expect(await createAssigner()({ exercise, athleteIds: [1], date })).toEqual([{ id: 1 }]);
  },
);

test('what arrived without an answer is no failure, and nothing is sent twice', async () => {
  const refusal = new ApiError('', '', { status: 403 });
  const tempo = { id: 90, title: 'Tempo ', workout_type_id: '2' };
  const days: Record<number, object> = {};
  post.mockImplementationOnce(async () => {
    days[1] = { workouts: [tempo] };
    throw silence();
  });
  post.mockRejectedValueOnce(refusal).mockRejectedValueOnce(silence());
  readDay.mockImplementation(async (id) => ({ data: [days[Number(id)] ?? {}] }));

  const assign = createAssigner();
  const outcomes = await assign({ exercise, athleteIds: [1, 2, 3], date });
  expect(outcomes.map(({ failure }) => Boolean(failure))).toEqual([false, true, true]);

  days[3] = { workouts: [tempo] };
  post.mockClear();
  expect(await assign({ exercise, athleteIds: [3], date })).toEqual([{ id: 3 }]);
  expect(post).not.toHaveBeenCalled();
  // The same workout a second time on that day is meant by now.
  await assign({ exercise, athleteIds: [3], date });
  expect(post).toHaveBeenCalledTimes(1);
});

test('who may have it on another day as well is known', async () => {
  const assign = createAssigner();
  post.mockRejectedValueOnce(silence());
  readDay.mockResolvedValueOnce({ data: [{}] }).mockRejectedValueOnce(silence());
  await assign({ exercise, athleteIds: [1], date });
  readDay.mockResolvedValue({ data: [{}] });
  const next = { exercise, athleteIds: [1, 2], date: '1403/01/06' };
  expect(await assign(next)).toEqual([{ id: 1, hasEarlier: true }, { id: 2 }]);
});

test('an older workout of the same name isn’t taken for one that never arrived', async () => {
  readDay.mockResolvedValue({
    data: [{ workouts: [{ id: 80, title: 'Tempo', workout_type_id: 2 }] }],
  });
  post.mockRejectedValueOnce(silence());
  const assign = createAssigner();
  const [outcome] = await assign({ exercise, athleteIds: [1], date });
  expect(outcome?.failure).toBeDefined();
  expect(await assign({ exercise, athleteIds: [1], date })).toEqual([{ id: 1 }]);
  expect(post).toHaveBeenCalledTimes(2);
});

// From a Saturday on.
test.each([
  ['2024-03-23', 2, 6],
  ['2024-03-24', 1, 5],
  ['2024-03-25', 7, 4],
  ['2024-03-29', 3, 7],
])('after %s Monday is %d days away and Friday %d', (day, toMonday, toFriday) => {
  const [monday, friday] = [1, 5].map((weekday) => nextWeekday(day, weekday));
  const distance = (to = '') => (Date.parse(to) - Date.parse(day)) / 86_400_000;
  expect([distance(monday), distance(friday)]).toEqual([toMonday, toFriday]);
  expect([monday, friday].map((each = '') => weekdayOfDay(each))).toEqual([1, 5]);
});

test('days are named in the language in use', () => {
  expect(dateLabel('1403/1/1')).toBe('چهارشنبه 1 فروردین 1403');
  expect(dateLabel('1403/13/1')).toBe('1403/13/1');
  expect(quickDays('2024-03-19').map((each) => `${each.label} ${each.date}`)).toEqual([
    'امروز 1402/12/29',
    'فردا 1403/01/01',
    'دوشنبه 6 فروردین 1403/01/06',
    'جمعه 3 فروردین 1403/01/03',
  ]);
  setRuntimeLocale('en');
  expect(dateLabel('1403/01/01', false)).toBe('Wed 20 Mar');
});
