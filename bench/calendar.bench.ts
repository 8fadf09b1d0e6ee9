import { act, createElement, useMemo } from 'react';
import { createRoot } from 'react-dom/client';
import { ApiService } from '#/backend/api/apiService';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { keepEqualDays, monthDays } from '#/calendar/data/monthDays';
import { useCalendarData } from '#/calendar/data/useCalendarData';
import { useCalendarSelection } from '#/calendar/data/useCalendarSelection';
import { useShownAthlete } from '#/calendar/data/useShownAthlete';
import { buildDayMap } from '#/calendar/days/dayMap';
import { dayStatus } from '#/calendar/days/dayStatus';
import { getJalaliWeekDays, jalaliDateKey } from '#/locale/jalali';
import type { Figure } from './figure';
import { monthText, readMonth } from './monthAnswer';

const ROUNDS = 60;

/** Milliseconds of the fastest of several runs: other work disturbed the slower ones. */
function fastest<T>(prepare: () => T, work: (prepared: T) => unknown): number {
  let least = Number.POSITIVE_INFINITY;
  for (let round = 0; round < ROUNDS; round += 1) {
    const prepared = prepare();
    const start = performance.now();
    work(prepared);
    least = Math.min(least, performance.now() - start);
  }
  return least;
}

type Calendar = ReturnType<typeof useCalendarData> & ReturnType<typeof useCalendarSelection>;

/** The calendar without its looks: the marks of the shown week. */
function Week({ onDrawn }: { onDrawn: (calendar: Calendar) => void }) {
  const shown = useShownAthlete();
  const selection = useCalendarSelection(shown.athleteId);
  const { selectedDateKey, weekAnchor, today } = selection;
  const data = useCalendarData({ shown, selectedDateKey, onError: () => {} });
  const days = useMemo(() => buildDayMap(data.items), [data.items]);
  onDrawn({ ...data, ...selection });
  return getJalaliWeekDays(weekAnchor.year, weekAnchor.month, weekAnchor.day)
    .map(({ dateKey }) => JSON.stringify(dayStatus(days.get(dateKey), today)))
    .join();
}

/** A calendar with so many years of months loaded; gives the milliseconds from a press to its week. */
async function calendarWith(years: number): Promise<(day: number) => number> {
  let calendar: Calendar | undefined;
  const onDrawn = (drawn: Calendar) => {
    calendar = drawn;
  };
  const root = createRoot(document.createElement('div'));
  await act(async () => root.render(createElement(Week, { onDrawn })));
  for (let month = 0; month < 12 * years; month += 1) {
    const year = 1400 + Math.floor(month / 12);
    await act(async () => calendar?.ensureMonth({ year, month: (month % 12) + 1 }));
  }
  return (day) => {
    const start = performance.now();
    act(() => calendar?.selectDay(jalaliDateKey(1400, 6, day)));
    return performance.now() - start;
  };
}

/** How many times as long a press takes with five years as with one, pressed in turns. */
async function comparePresses(): Promise<number> {
  const [five, one] = [await calendarWith(5), await calendarWith(1)];
  let [many, few] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
  for (let round = 0; round < 5 * ROUNDS; round += 1) {
    const day = round % 2 ? 5 : 15;
    many = Math.min(many, five(day));
    few = Math.min(few, one(day));
  }
  return many / few;
}

export async function bench(): Promise<Figure[]> {
  const never = async () => new Promise<never>(() => {});
  Object.assign(ApiService, {
    getMe: never,
    getNotification: never,
    getCalenderEvents: async () => ({ data: readMonth() }),
  });
  dispatch({ type: GET_ME, payload: { user: { id: 3, role: 'athlete' } } });

  const month = { year: 1404, month: 1 };
  const parse = fastest(() => {}, readMonth);
  const first = fastest(readMonth, (answer) => buildDayMap(monthDays(month, answer)));
  const shown = monthDays(month, readMonth());
  const again = fastest(readMonth, (answer) =>
    buildDayMap(keepEqualDays(shown, monthDays(month, answer))),
  );
  const size = `${Math.round(monthText.length / 1000)} kB`;
  return [
    {
      name: `a month of ${size} to its days, against JSON.parse`,
      ratio: first / parse,
      aim: 'at most 1',
    },
    {
      name: 'the same when it is read again and nothing changed',
      ratio: again / parse,
      aim: 'at most 1',
    },
    {
      name: 'a press on a day with five years loaded, against one',
      ratio: await comparePresses(),
      aim: 'at most 1.2',
    },
  ];
}
