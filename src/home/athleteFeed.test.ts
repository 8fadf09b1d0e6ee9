/*
 * Checks that the feed gives the home of the phone's day even when the server's home is of the day
 * before or after. Both sources are faked, and the form tells which one was used: a tsb of 1 comes
 * from the home, 2 from the calendar.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiService } from '#/backend/api/apiService';
import { addDays, phoneDay } from '#/locale/serverDay';
import { createAthleteFeed } from './athleteFeed';
import { knowsDay, workoutsOfDay } from './snapshot';

const zone = process.env.TZ;
// Only the clock is faked; promises and timers run as usual.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => {
  process.env.TZ = zone;
  vi.useRealTimers();
});

/**
 * The id follows from the day, so an event of one day has the same id from either source.
 */
const dated = (name: string, day: string) => ({ id: Date.parse(day), name, event_date: day });

/** A server whose home is of its own day, with a workout and an event on every day. */
function serve(day: string) {
  // The title carries the date, which shows the day a workout was served for.
  const workouts = (date: string) => [{ id: 1, title: date, workout_day: `${date} 00:00:00` }];
  vi.spyOn(ApiService, 'getAthleteHome').mockResolvedValue({
    data: {
      workouts: workouts(day),
      events: [dated('race', day)],
      up_coming_events: [dated('race', addDays(day, 1)), dated('race', addDays(day, 2))],
      today_trends: { tsb: 1 },
    },
  });
  return vi.spyOn(ApiService, 'getCalenderEvents').mockImplementation(async (_, date) => ({
    data: [{ workouts: workouts(date), events: [dated('race', date)], today: { tsb: 2 } }],
  }));
}

// The last column is the expected form, and one less is the number of calendar requests: 2 means
// one request, and 1, where both days agree, means none.
test.each([
  ['America/Los_Angeles', '2026-03-20T21:00-07:00', '2026-03-21', 2],
  ['Europe/Berlin', '2026-03-20T23:00+01:00', '2026-03-21', 2],
  ['Pacific/Auckland', '2026-03-21T07:00+13:00', '2026-03-20', 2],
  ['Asia/Tehran', '2026-03-21T00:10+03:30', '2026-03-21', 1],
])('in %s the home of %s is that of the phone’s day', async (place, time, serversDay, form) => {
  process.env.TZ = place;
  vi.setSystemTime(new Date(time));
  const today = time.slice(0, 10);
  const calendar = serve(serversDay);
  const feed = createAthleteFeed(5);
  await feed.load();
  const { value } = feed.getState();
  expect(phoneDay()).toBe(today);
  expect(value).toMatchObject({
    day: today,
    workouts: [{ title: today }],
    events: [{ event_date: today }],
    today_trends: { tsb: form },
  });
  // In Auckland the server is still on the 20th and calls the 21st upcoming; as that is today
  // there, it has to drop out.
  expect(value?.up_coming_events?.every(({ event_date = '' }) => String(event_date) > today)).toBe(
    true,
  );
  expect(calendar).toHaveBeenCalledTimes(form - 1);
});

test('an evening in the west without the calendar shows what is known, and keeps what was', async () => {
  process.env.TZ = 'America/Los_Angeles';
  vi.setSystemTime(new Date('2026-03-20T21:00-07:00'));
  const down = Object.assign(new Error('down'), { status: 500 });
  // Just the next request fails; later ones get the calendar's answer again.
  const calendar = serve('2026-03-21').mockRejectedValueOnce(down);
  const feed = createAthleteFeed(5);
  const shown = () => {
    const { value } = feed.getState();
    const titles = workoutsOfDay(value, '2026-03-20').map(({ title }) => title);
    return [value?.today_trends?.tsb, titles, knowsDay(value, '2026-03-20')];
  };
  await feed.load();
  // The server's workout is of the 21st, so none is left for the 20th, and the day counts as
  // unknown rather than empty.
  expect(shown()).toEqual([1, [], false]);
  await feed.load();
  expect(shown()).toEqual([2, ['2026-03-20'], true]);
  // A failure after a good load must not take the shown day back to the first state.
  calendar.mockRejectedValueOnce(down);
  await feed.load({ pull: true });
  expect(shown()).toEqual([2, ['2026-03-20'], true]);
});

test('an evening in the west asks for both at a time: a slow line isn’t waited for twice', async () => {
  process.env.TZ = 'America/Los_Angeles';
  vi.setSystemTime(new Date('2026-03-20T21:00-07:00'));
  const calendar = serve('2026-03-21');
  // This home never answers. Were the calendar asked only after it, the count would be 0.
  vi.spyOn(ApiService, 'getAthleteHome').mockReturnValue(new Promise(() => undefined));
  void createAthleteFeed(5).load();
  expect(calendar).toHaveBeenCalledTimes(1);
});
