import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { addToStorage, removeFromStorage, StorageKeys } from '#/backend/storage/durableStore';
import { type CalendarDay, dayNumberToJalali, jalaliToDayNumber } from '#/locale/dayNumbers';
import { type JalaliDate, jalaliDateKey, parseJalaliDateKey } from '#/locale/jalali';
import { setCalendarAddDate } from '../addDate';
import { dateKeyOfParam } from '../days/dayKeys';
import { useCalendarToday } from '../days/useCalendarToday';
import { registerCalendarDate } from '../requests';
import { stepMonths } from './months';

interface Selection {
  /** Whose day it is; nobody's yet while the calendar has still to find out whom it shows. */
  athleteId?: number;
  /** Nothing means today, which moves on at midnight. */
  day?: CalendarDay | null;
  /** The day on which it was chosen. */
  chosenOn?: string;
}

const keyOf = ({ year, month, day }: CalendarDay): string => jalaliDateKey(year, month, day);

function isOver({ day, chosenOn }: Selection, { year, month, dat }: JalaliDate): boolean {
  if (!day || chosenOn === jalaliDateKey(year, month, dat)) return false;
  return jalaliToDayNumber(day) <= jalaliToDayNumber({ year, month, day: dat });
}

/**
 * The selected day, which is kept while other screens are looked at. It is today until one is
 * chosen or asked for by another screen, and again for every other athlete. From the next day on a choice
 * holds only as long as it is ahead.
 */
export function useCalendarSelection(athleteId: number | undefined) {
  const now = useCalendarToday();
  const { year, month, dat } = now;
  const today = { year, month, day: dat };
  // React's compiler keeps `today`, and with it the agenda's rows, only while no function is given it here.
  const chosenOn = jalaliDateKey(year, month, dat);
  const [selection, setSelection] = useState<Selection>({ athleteId });
  if (selection.athleteId !== athleteId) {
    setSelection(selection.athleteId === undefined ? { ...selection, athleteId } : { athleteId });
  }
  if (isOver(selection, now)) setSelection({ athleteId });
  const selected = selection.day ?? today;
  const selectedDateKey = keyOf(selected);

  const latest = useRef(selection);
  useLayoutEffect(() => {
    latest.current = selection;
  }, [selection]);

  useEffect(() => setCalendarAddDate(selectedDateKey), [selectedDateKey]);
  useEffect(() => keep(selection.day), [selection.day]);

  const unlessToday = (day: CalendarDay | null) =>
    day && keyOf(day) !== keyOf(today) ? day : null;
  const showRequested = useEffectEvent((date: string) => {
    // Whoever asks may have selected another athlete in the same moment: the day is theirs.
    setSelection({ day: unlessToday(parseJalaliDateKey(dateKeyOfParam(date) ?? '')), chosenOn });
  });
  useEffect(() => registerCalendarDate((date) => showRequested(date)), []);

  /** Goes on from what is selected by then, so that none of several quick presses is lost. */
  const move = (step: (from: CalendarDay) => CalendarDay) =>
    setSelection((last) => ({ ...last, day: unlessToday(step(last.day ?? today)), chosenOn }));

  /** Takes keys with and without leading zeros. */
  const selectDay = (dateKey: string) => move((from) => parseJalaliDateKey(dateKey) ?? from);

  return {
    today: { year: today.year, month: today.month, dat: today.day } satisfies JalaliDate,
    selectedDateKey,
    /** The day whose week is shown. */
    weekAnchor: selected,
    selectDay,
    selectToday: () => move(() => today),
    moveWeeks: (weeks: number) =>
      move((from) => dayNumberToJalali(jalaliToDayNumber(from) + 7 * weeks)),
    moveMonths: (months: number) => move((from) => stepMonths(from, months, today)),
    /**
     * Leads to a day that the user didn't pick, such as that of an upload. Who calls it late is
     * ignored once another day or athlete was chosen.
     */
    followTo(dateKey: string): void {
      if (latest.current === selection) selectDay(dateKey);
    },
  };
}

/** Under the name by which other parts of the app know the calendar's day. */
function keep(day: CalendarDay | null | undefined): void {
  const key = StorageKeys.CALENDAR_LAST_DATE;
  const kept = day ? addToStorage({ key, value: keyOf(day) }) : removeFromStorage({ key });
  kept.catch(() => undefined);
}
