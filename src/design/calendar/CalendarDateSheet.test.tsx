import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { AccessibilityInfo } from 'react-native';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { type LocaleCode, setRuntimeLocale } from '#/locale/translate';
import { CalendarDateSheet } from './CalendarDateSheet';
import { sheetCalendar } from './dateSheet';

const onConfirm = vi.fn();
const onRequestClose = vi.fn();

beforeAll(loadAllTexts);
beforeEach(() => {
  // Without an answer nothing moves.
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise(() => undefined),
  );
  onConfirm.mockReset();
  onRequestClose.mockReset();
});
afterEach(() => {
  cleanup();
  setRuntimeLocale('fa');
  vi.useRealTimers();
});

const sheet = (value: string, visible = true, firstDay?: string) => (
  <CalendarDateSheet
    value={value}
    visible={visible}
    firstDay={firstDay}
    onConfirm={onConfirm}
    onRequestClose={onRequestClose}
  />
);
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const chosen = () =>
  screen
    .queryAllByRole('button', { pressed: true })
    .map((button) => button.getAttribute('aria-label') ?? button.textContent);

test('a day counts once it is confirmed', () => {
  setRuntimeLocale('en');
  const { rerender } = render(sheet('1405/1/1'));
  expect(chosen()).toEqual(['21 March 2026']);
  press('22 March 2026');
  press('Cancel');
  expect(onConfirm).not.toHaveBeenCalled();
  rerender(sheet('1405/1/1', false));
  rerender(sheet('1405/1/1'));
  expect(chosen()).toEqual(['21 March 2026']);
  press('Next month');
  expect(chosen()).toEqual([]);
  press('Confirm');
  expect(onConfirm.mock.calls).toEqual([['1405/01/01']]);
  expect(onRequestClose).toHaveBeenCalledTimes(2);
});

test('a year without the last day of its last month ends a day earlier', () => {
  render(sheet('1403/12/30'));
  press('اسفند ۱۴۰۳');
  expect(chosen()).toEqual(['۱۴۰۳', 'اسفند', '۳۰']);
  press('۱۴۰۴');
  press('تأیید');
  expect(onConfirm).toHaveBeenCalledWith('1404/12/29');
});

test('no day before the first one can be reached', () => {
  setRuntimeLocale('en');
  render(sheet('1398/12/1', true, '1399/1/1'));
  expect(chosen()).toEqual(['20 March 2020']);
  expect(screen.queryByRole('button', { name: '19 March 2020' })).toBeNull();
  press('Previous month');
  press('March 2020');
  expect(screen.queryByRole('button', { name: '2019' })).toBeNull();
  press('January');
  press('Confirm');
  expect(onConfirm).toHaveBeenCalledWith('1399/01/01');
});

test.each(['', '1403/5', 'soon', '1403/x/2'])('the sheet opens today for %j', (value) => {
  vi.useFakeTimers({ now: new Date(2024, 2, 20, 23, 30) });
  render(sheet(value));
  expect(chosen()).toEqual(['۱ فروردین ۱۴۰۳']);
});

// 1 June 2026 is a Monday, 1 Farvardin 1403 a Wednesday.
test.each<[LocaleCode, number, number, number]>([
  ['en', 2026, 6, 0],
  ['ar', 2026, 6, 2],
  ['fa', 1403, 1, 4],
])('weeks in %s begin on their own day', (locale, year, month, blanks) => {
  expect(sheetCalendar(locale).blanksBefore(year, month)).toBe(blanks);
});
