/*
 * Tests the date picker through its three wheels and its confirm button, in Persian and in
 * English. Wheels are turned by setting a scroll offset and firing a scroll event, and the answer
 * is read from the shared onConfirm mock. The cases cover the two calendars, short months, leap
 * years, years outside the wheel and the fresh start at each opening.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { AccessibilityInfo } from 'react-native';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { XeltoNeumorphicDatePicker } from './XeltoNeumorphicDatePicker';

/**
 * Must equal the height of a wheel's row, since turn() makes scroll offsets out of it.
 */
const ROW_HEIGHT = 42;
const onConfirm = vi.fn();

beforeAll(loadAllTexts);
beforeEach(() => {
  // Without an answer nothing moves.
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise(() => undefined),
  );
  // The mock is shared, so without this confirmed() could read the answer of an earlier test.
  onConfirm.mockReset();
});
afterEach(() => {
  cleanup();
  // Only some tests switch to English; the others count on finding Persian here.
  setRuntimeLocale('fa');
});

/**
 * The props are spread last, so `visible: false` overrides the default.
 */
const picker = (props: {
  value: string;
  visible?: boolean;
  minYear?: number;
  maxYear?: number;
}) => (
  <XeltoNeumorphicDatePicker
    visible
    onConfirm={onConfirm}
    onRequestClose={() => undefined}
    {...props}
  />
);

/**
 * In the order year, month, day, which is what the wheel index in turn() refers to.
 */
const wheels = () => screen.getAllByRole('slider');
const shown = () => wheels().map((wheel) => wheel.getAttribute('aria-valuetext'));

/** Where a wheel stands in the middle of a flick. */
function turn(wheel: number, row: number) {
  const scroller = wheels()[wheel]?.firstElementChild as Element;
  scroller.scrollTop = row * ROW_HEIGHT;
  fireEvent.scroll(scroller);
}

/**
 * The pattern finds the button in either language. The picker stays open after it, so a test can
 * confirm more than once.
 */
function confirmed(): string {
  fireEvent.click(screen.getByText(/^(انتخاب|Select)$/));
  return onConfirm.mock.lastCall?.[0];
}

test('in English the wheels are Gregorian and the answer is Jalali', () => {
  setRuntimeLocale('en');
  // 1403 lies outside 1400 to 1402, yet the Gregorian wheel still shows 2024, because those limits
  // are Jalali.
  render(picker({ value: '1403/01/01', minYear: 1400, maxYear: 1402 }));
  expect(shown()).toEqual(['2024', 'March', '20']);
  expect(confirmed()).toBe('1403/01/01');
});

test('confirming while a wheel still turns gives the date that is seen', () => {
  render(picker({ value: '1403/05/02' }));
  // 11.2 rows are 470.4 points; the nearest row is 11, and row 0 is day 1, so day 12 is seen.
  turn(2, 11.2);
  expect(shown()[2]).toBe('12');
  expect(confirmed()).toBe('1403/05/12');
});

test('a shorter month lowers the day, and only while it is chosen', () => {
  render(picker({ value: '1403/06/31' }));
  turn(1, 6);
  expect(shown()).toEqual(['1403', 'مهر', '30']);
  expect(confirmed()).toBe('1403/07/30');
  // Row 5 is month 6, which has 31 days, so the 31st that was held back in month 7 returns.
  turn(1, 5);
  expect(confirmed()).toBe('1403/06/31');
});

test('the 30th of a leap year comes back after the years between', () => {
  render(picker({ value: '1403/12/30' }));
  // 1370 is the picker's default first year, so 1405 is row 35.
  const year = (wanted: number) => turn(0, wanted - 1370);
  year(1405);
  expect(shown()).toEqual(['1405', 'اسفند', '29']);
  year(1408);
  expect(confirmed()).toBe('1408/12/30');
});

test('a year outside the wheel stays until the wheel is turned', () => {
  render(picker({ value: '1395/02/03', minYear: 1400, maxYear: 1415 }));
  // The wheel can only rest on its first year, while the held year is still 1395.
  expect(shown()[0]).toBe('1400');
  expect(confirmed()).toBe('1395/02/03');
  turn(0, 1);
  expect(confirmed()).toBe('1401/02/03');
});

test('every opening begins at the value', () => {
  const { rerender } = render(picker({ value: '1403/05/02' }));
  turn(0, 3);
  rerender(picker({ value: '1403/05/02', visible: false }));
  // Hiding and showing again drops the turned year 1373, though the value is the same.
  rerender(picker({ value: '1403/05/02' }));
  expect(shown()).toEqual(['1403', 'مرداد', '2']);
  act(() => setRuntimeLocale('en'));
  expect(shown()).toEqual(['2024', 'July', '23']);
});
