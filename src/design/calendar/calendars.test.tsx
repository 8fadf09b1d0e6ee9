/*
 * Tests the month calendars, the week strip and the navigation bar as a user meets them, by role,
 * accessible name and status marks. Each test starts in English with animations held still, and a
 * test that needs Persian switches to it. Several render a second time with other props, since
 * what must survive or change between two renders is the point of the test.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { AccessibilityInfo } from 'react-native';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { DSCalendarNavigation } from './DSCalendarNavigation';
import type { WeekStripDay } from './WeekTile';
import { XeltoCalendar } from './XeltoCalendar';
import { XeltoCalendarRTL } from './XeltoCalendarRTL';
import { XeltoraCalendar, XeltoraCalendarFa } from './XeltoraCalendar';
import { XeltoWeekStrip } from './XeltoWeekStrip';

beforeAll(loadAllTexts);
beforeEach(() => {
  // Without an answer nothing moves.
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise(() => undefined),
  );
  // Set before each test, so one that switches to Persian doesn't affect the next.
  setRuntimeLocale('en');
});

/**
 * Gives the kinds of the marks in document order, without their common prefix; a missing element
 * gives an empty list.
 */
const marksIn = (element: Element | null) =>
  [...(element?.querySelectorAll('[data-testid^=calendar-status]') ?? [])].map((mark) =>
    mark.getAttribute('data-testid')?.replace('calendar-status-', ''),
  );

test('a day shows and says its first three marks, and any sport as planned', () => {
  // Four kinds for three places, so 'missed' is dropped. 'run' is a sport and not a status, and
  // comes out as 'planned'.
  const workouts = ['record', 'run', 'done', 'missed'];
  render(<XeltoraCalendar days={[{ day: 5, today: true, workouts }]} />);
  const day = screen.getByRole('button', { name: '5' });
  expect(marksIn(day)).toEqual(['record', 'planned', 'done']);
  // The spoken value is the label of another element, which the button refers to by its id.
  const value = document.getElementById(day.getAttribute('aria-describedby') ?? '');
  expect(value?.getAttribute('aria-label')).toBe('Today, Record, Upcoming, Completed');
});

test('a muted day can neither be pressed nor be the selected one', () => {
  const day = { day: 31, muted: true, selected: true, workouts: ['done'] };
  // A listener is passed on purpose: the day must have no button although somebody listens.
  const { container } = render(<XeltoraCalendar hideHeader days={[day]} onDayPress={vi.fn()} />);
  expect(screen.queryByRole('button')).toBeNull();
  expect(container.textContent).toContain('31');
  expect(marksIn(container)).toEqual([]);
});

test('a day that looks as before still hands over its latest data to the latest listener', () => {
  const [before, after] = [vi.fn(), vi.fn()];
  const { rerender } = render(
    <XeltoraCalendar hideHeader days={[{ day: 5, payload: 'old' }]} onDayPress={before} />,
  );
  // The day looks the same and only its payload and the listener differ, so a cell that kept its
  // first handler would call `before` with 'old'.
  rerender(<XeltoraCalendar hideHeader days={[{ day: 5, payload: 'new' }]} onDayPress={after} />);
  fireEvent.click(screen.getByRole('button', { name: '5' }));
  expect(before).not.toHaveBeenCalled();
  expect(after).toHaveBeenCalledWith({ day: 5, payload: 'new' });
});

test('the numbers follow the language', () => {
  const days = [{ day: 5, today: true }];
  // The calendar is Persian but the app is still English, and the digits follow the app. The
  // switch below turns 5 into ۵ without new props.
  render(<XeltoraCalendarFa hideHeader days={days} />);
  expect(screen.getByRole('button').textContent).toBe('5');
  act(() => setRuntimeLocale('fa'));
  expect(screen.getByRole('button').textContent).toBe('۵');
});

// Legend, upload and drawer are passed in both forms, so what is absent from the compact one was
// left out by the calendar and not by the test.
test('the compact month has no button for today and one letter for each weekday', () => {
  const month = (compact: boolean) => (
    <XeltoraCalendar
      compact={compact}
      days={[]}
      legend={[{ label: 'Run', dot: 'run' }]}
      onUpload={vi.fn()}
      onDrawerHandlePress={vi.fn()}
    />
  );
  const { container, rerender } = render(month(false));
  // The drawer handle is one of the five and goes away in the compact month.
  expect(screen.getAllByRole('button')).toHaveLength(5);
  expect(container.textContent).toContain('Run');
  rerender(month(true));
  expect(screen.getAllByRole('button')).toHaveLength(2);
  // The end of the text is matched: with no days and no legend, the weekday letters come last,
  // beginning with Monday.
  expect(container.textContent).toMatch(/MTWTFSS$/);
});

// The rows fix which mark wins. A record shows beside 'missed' but hides 'done' when there is no
// workout, an upcoming workout beats a missed one, done beats missed, and a workout alone has no
// mark.
test.each<[Partial<WeekStripDay>, string[]]>([
  [{ record: true, workout: true, missed: true }, ['record', 'missed']],
  [{ record: true, done: true }, ['record']],
  [{ workout: true, upcoming: true, missed: true }, ['future']],
  [{ workout: true, missed: true, done: true }, ['done']],
  [{ workout: true }, []],
])('in the week view, %j is marked by %j', (state, marks) => {
  const day = { key: 'a', weekday: 'Monday', day: 4, ...state };
  // The weekday is hidden from view, yet the button must still be found by "Monday 4".
  render(<XeltoWeekStrip minimal embedded hideWeekdays days={[day]} />);
  expect(marksIn(screen.getByRole('button', { name: 'Monday 4' }))).toEqual(marks);
});

test('where reading goes to the left, so do the arrows of time, and the keyboard comes to the earlier month first', () => {
  const [onPrevious, onNext] = [vi.fn(), vi.fn()];
  const labels = { previous: 'before', next: 'after', today: 'today', choose: 'choose' };
  const bar = (rtl: boolean, compact: boolean) => (
    <DSCalendarNavigation
      labels={labels}
      rtl={rtl}
      compact={compact}
      onPrevious={onPrevious}
      onNext={onNext}
      month="Mehr"
      year="1403"
      onToday={vi.fn()}
      onOpen={vi.fn()}
    />
  );
  const { rerender } = render(bar(false, true));
  // Read from the parent of the first arrow, which is the element that lays out the bar.
  const direction = () =>
    getComputedStyle(screen.getByRole('button', { name: 'before' }).parentElement as Element)
      .flexDirection;
  expect(direction()).toBe('row');
  // Both forms are checked, because each has to turn the row around.
  for (const compact of [true, false]) {
    rerender(bar(true, compact));
    expect(direction()).toBe('row-reverse');
    // Found in document order, which the keyboard follows. Only the drawing is reversed, so
    // 'before' stays first though it stands on the right.
    const buttons = screen.getAllByRole('button');
    expect(buttons.map((button) => button.getAttribute('aria-label'))).toEqual([
      'before',
      'Mehr 1403',
      'after',
      'today',
    ]);
  }
  fireEvent.click(screen.getByRole('button', { name: 'after' }));
  // The counts are for previous and next in that order: mirroring must not swap what the arrows
  // do.
  expect([onPrevious, onNext].map((listener) => listener.mock.calls.length)).toEqual([0, 1]);
});

test('the month and year sheet keeps its year until the calendar shows another', () => {
  const onDateChange = vi.fn();
  // The month stays 2 throughout, and the test alone decides when the calendar's year changes.
  const calendar = (jalaliYear: number) => (
    <XeltoCalendarRTL
      days={[]}
      jalaliMonth={2}
      jalaliYear={jalaliYear}
      onDateChange={onDateChange}
    />
  );
  const { rerender } = render(calendar(1403));
  // The start of the year is enough for the pattern, so it finds the title at 1403 and at 1400.
  const open = () => fireEvent.click(screen.getByRole('button', { name: /^اردیبهشت 140/ }));
  const choose = (month: string) => fireEvent.click(screen.getByText(month));
  open();
  fireEvent.click(screen.getByRole('button', { name: 'Next year' }));
  choose('مهر');
  expect(onDateChange).toHaveBeenLastCalledWith(7, 1404);
  // The calendar still shows 1403, as the test has not passed on the choice. The sheet
  // nevertheless opens at 1404, the year it was left at.
  open();
  choose('دی');
  expect(onDateChange).toHaveBeenLastCalledWith(10, 1404);
  // A new year from the calendar replaces the sheet's own, so the next choice is in 1400.
  rerender(calendar(1400));
  open();
  choose('دی');
  expect(onDateChange).toHaveBeenLastCalledWith(10, 1400);
});

test('in the dotted month a muted day can be pressed as long as somebody listens', () => {
  const day = { day: 3, muted: true };
  const { rerender } = render(<XeltoCalendar days={[day]} />);
  const button = () => screen.getByRole('button', { name: '3' });
  // Without a listener the muted day is still a button, only a disabled one, unlike in
  // XeltoraCalendar, where it is no button at all.
  expect(button().getAttribute('aria-disabled')).toBe('true');
  const onDayPress = vi.fn();
  rerender(<XeltoCalendar days={[day]} onDayPress={onDayPress} />);
  fireEvent.click(button());
  expect(onDayPress).toHaveBeenCalledWith(day);
});
