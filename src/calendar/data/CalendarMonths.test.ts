/*
 * Tests how CalendarMonths loads, keeps and publishes days, with requests that the test answers by
 * hand. The mocked call adds to requests in the order of sending, so requests[1] is the second
 * load that really left. Its answer resolves the call, while copy hands over the phone's copy
 * before that. Published lists gather in published, and shown reads the first workout of 1 Aban
 * from the latest.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import * as offline from '#/backend/storage/offlineReads';
import type { Answer, CalendarDayExtra, CalendarDayItem, WorkoutRecord } from '#/backend/types';
import { buildDayMap, getDayWorkouts } from '../days/dayMap';
import { CalendarMonths } from './CalendarMonths';

type Days = Answer<CalendarDayExtra[]>;
interface Request {
  answer: (body: Days) => Promise<void>;
  copy: (body: Days) => void;
}

const aban = { year: 1403, month: 8 };
const azar = { year: 1403, month: 9 };

let requests: Request[];
let published: CalendarDayItem[][];
let current: boolean;
let months: CalendarMonths;
/**
 * Marks bodies as the phone's copies by identity: an equal body that didn't go through stored
 * counts as the server's.
 */
const copies = new WeakSet<object>();

beforeEach(() => {
  vi.useFakeTimers();
  requests = [];
  published = [];
  current = true;
  vi.spyOn(offline, 'isStoredCopy').mockImplementation((body) => copies.has(body as object));
  vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation((_id, _start, _end, options) => {
    const { promise, resolve } = Promise.withResolvers<Days>();
    requests.push({
      async answer(body) {
        resolve(body);
        // Lets the waiting promise callbacks run, so that a queued reload has sent its request
        // before the test goes on.
        await vi.advanceTimersByTimeAsync(0);
      },
      copy: (body) => options?.onCached?.(stored(body)),
    });
    return promise;
  });
  months = new CalendarMonths(
    3,
    (items) => published.push(items),
    () => current,
  );
});
afterEach(() => vi.useRealTimers());

function stored(body: Days): Days {
  copies.add(body);
  return body;
}

/** An answer in which the first day has a workout of that title. */
const titled = (title: string): Days => ({ data: [{ workouts: [{ id: 7, title }] }] });
/**
 * Undefined as long as nothing was published.
 */
const shown = (): WorkoutRecord | undefined =>
  getDayWorkouts(buildDayMap(published.at(-1) ?? []).get('1403/8/1'))[0];

test('a reload asked for after a write shows that write', async () => {
  void months.load(aban);
  // Loads that aren't forced share the promise of the one under way, not merely its result.
  expect(months.load(aban)).toBe(months.load(aban));
  // Forced, so it can't join a request that may have left before the write. It waits for that one
  // to end.
  void months.load(aban, true);
  await requests[0]?.answer(titled('before'));
  // The second request is under way by now and may have missed the latest write, so this queues a
  // third.
  const last = months.load(aban, true);
  await requests[1]?.answer(titled('after the first write'));
  await requests[2]?.answer(titled('after the second'));
  await last;
  expect(requests).toHaveLength(3);
  expect(shown()?.title).toBe('after the second');
});

test('days keep their entries where the server leaves others out', async () => {
  const load = months.load(aban);
  const entry = (day: string, id: number) => ({ day, workouts: [{ id }] });
  // 24 October 2024 is 3 Aban 1403. Entries find their day by date, not by their place in the
  // list.
  await requests[0]?.answer({ data: [entry('2024-10-24', 7), entry('2024-10-26', 9)] });
  await load;
  const days = buildDayMap(published.at(-1) ?? []);
  const ids = [2, 3, 4, 5].map((day) => getDayWorkouts(days.get(`1403/8/${day}`))[0]?.id);
  expect(ids).toEqual([undefined, 7, undefined, 9]);
});

test('a load that slips in before a queued reload holds nobody up', async () => {
  const first = months.load(aban);
  // Attached to the first load before the queued reload is, so it runs first and takes its place.
  // The queued one then finds a load under way and must queue again. Were its old entry still in
  // the map, it would get its own promise back and fail.
  const slipped = first.then(() => months.load(aban, true));
  const queued = months.load(aban, true);
  for (let at = 0; at < 3; at += 1) await requests[at]?.answer(titled(`answer ${at}`));
  await Promise.all([slipped, queued]);
  expect(months.has(aban)).toBe(true);
});

test('after a change the days stay, and count as old until they were asked for anew', async () => {
  void months.load(aban);
  await requests[0]?.answer(titled('old'));
  void months.load(azar);
  // Azar was asked for before this, so its answer is shown but doesn't count as fresh.
  months.invalidate();
  await requests[1]?.answer({ data: [] });
  expect(published.at(-1)?.filter(({ day }) => day !== '-')).toHaveLength(60);
  expect([months.has(aban), months.has(azar)]).toEqual([false, false]);
  // Needs no force, because a month that isn't fresh is asked for again.
  void months.load(aban);
  await requests[2]?.answer(titled('new'));
  expect(months.has(aban)).toBe(true);
});

test('the phone’s copy is shown, but stands for nothing once the server is back', async () => {
  void months.load(aban);
  // A damaged copy is passed over without an error, unlike a damaged answer, which makes the load
  // fail.
  requests[0]?.copy({ data: 'damaged' } as never);
  expect(published).toEqual([]);
  requests[0]?.copy(titled('copy'));
  expect(shown()?.title).toBe('copy');
  // The request itself ends with a stored copy. The month is known already, so nothing is replaced
  // and it stays out of date.
  await requests[0]?.answer(stored(titled('copy')));
  expect(months.has(aban)).toBe(false);
  void months.load(aban);
  // Ignored, since what is shown is no older than the phone's copy.
  requests[1]?.copy(titled('a copy from before'));
  expect(shown()?.title).toBe('copy');
  await requests[1]?.answer(titled('server'));
  expect(shown()?.title).toBe('server');
  expect(months.has(aban)).toBe(true);
});

test('only what changed is a new day', async () => {
  // The second day never changes, to show that it keeps its object when the first one does.
  const days = (title: string): Days => ({ data: [...(titled(title).data ?? []), { notes: [] }] });
  void months.load(aban);
  await requests[0]?.answer(days('same'));
  void months.load(aban, true);
  await requests[1]?.answer(days('same'));
  // Equal days keep the old list, and an unchanged list isn't published again.
  expect(published).toHaveLength(1);
  void months.load(aban, true);
  await requests[2]?.answer(days('other'));
  const [before = [], after = []] = published;
  // Blank cells are left out because they are made anew for each list and would look changed.
  const changed = after.filter((item, at) => item.day !== '-' && item !== before[at]);
  expect(changed.map(({ day }) => day)).toEqual([1]);
});

test('months follow each other behind the blanks of the first', async () => {
  // Loaded in the wrong order on purpose: the list is sorted by year and month.
  void months.load(azar);
  void months.load(aban);
  // Holds a missing day, and workouts that aren't objects.
  const holes = { data: [null, { workouts: [null, 5] }] } as never;
  for (const request of requests) await request.answer(holes);
  const items = published.at(-1) ?? [];
  // 1 Aban 1403 was a Tuesday.
  expect(items.slice(0, 4).map(({ day }) => day)).toEqual(['-', '-', '-', 1]);
  // Weekdays count from Sunday as 0, so 2 is Tuesday. The Jalali week begins on Saturday, which
  // leaves three blanks before it.
  expect(items[3]).toMatchObject({ dayOfWeek: 2, extra: {} });
  expect(items.slice(3).map(({ month }) => month)).toEqual([
    ...Array(30).fill(8),
    ...Array(30).fill(9),
  ]);
  expect(getDayWorkouts(items[4])).toEqual([]);
});

test('a saved workout is shown until an answer that knows it', async () => {
  void months.load(aban);
  await requests[0]?.answer(titled('run'));
  void months.load(aban, true);
  // Two loads have begun by now, so the change is kept with load 2. The text '7' has to find the
  // workout with the number 7.
  months.showSaved('7', { feeling: 4 });
  expect(shown()).toMatchObject({ title: 'run', feeling: 4 });
  await requests[1]?.answer(titled('longer run'));
  // Load 2 began before the save was confirmed, so the feeling is laid over its answer.
  expect(shown()).toMatchObject({ title: 'longer run', feeling: 4 });
  void months.load(aban, true);
  await requests[2]?.answer(titled('longer run'));
  // Load 3 began after the save, so its answer stands alone, even without a feeling.
  expect(shown()?.feeling).toBeUndefined();
});

test('a load ends after 15 seconds, and what comes later is dropped', async () => {
  // The expectation is attached before the clock moves, or the rejection would be unhandled.
  const late = expect(months.load(aban)).rejects.toMatchObject({ code: 'ETIMEDOUT' });
  await vi.advanceTimersByTimeAsync(15_000);
  await late;
  // The load has ended, so neither its copy nor its answer is taken.
  requests[0]?.copy(titled('late'));
  await requests[0]?.answer(titled('late'));

  // The timed-out load no longer stands in the way, so this one sends a new request.
  const bad = expect(months.load(aban)).rejects.toThrow('Invalid calendar response');
  await requests[1]?.answer({ message: 'ok' });
  await bad;
  const unwanted = months.load(aban);
  // The answer is dropped without an error, and the load still resolves.
  current = false;
  await requests[2]?.answer(titled('for nobody'));
  await unwanted;
  // Returns at once when nobody wants answers, so no fourth request leaves.
  await months.load(aban);
  expect(requests).toHaveLength(3);
  expect(published).toEqual([]);
});
