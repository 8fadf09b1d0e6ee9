import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { beforeEach, expect, test, vi } from 'vitest';
import { dispatch } from '#/backend/store/store';
import { calendarAddParams, setCalendarAddDate } from '#/calendar/addDate';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { navigateMainTab } from '#/shell/navigation/tabRegistry';
import { MobileBottomTabBar } from './MobileBottomTabBar';

const frame = { x: 0, y: 0, width: 390, height: 800 };
const insets = { top: 0, left: 0, right: 0, bottom: 0 };

let done: string[];
const bar = ({ locked = false, open = false, index = 0 } = {}) => (
  <SafeAreaProvider initialMetrics={{ frame, insets }}>
    <MobileBottomTabBar
      state={{ index }}
      coachMenuLocked={locked}
      fabOpen={open}
      onFabOpenChange={(next) => done.push(next ? 'open' : 'close')}
      onCoachMenuLocked={() => done.push('alert')}
      onTabNavigate={(key) => done.push(`tab ${key}`)}
      onFabRoute={(route) => done.push(route)}
      onFabAtp={() => done.push('atp')}
    />
  </SafeAreaProvider>
);
const show = (props: Parameters<typeof bar>[0] = {}) => act(async () => render(bar(props)));
const signIn = (user: object) =>
  dispatch({ type: 'get_me', payload: { user: { id: 1, ...user } } });
const press = (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }));
  return done.splice(0);
};

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  done = [];
  signIn({ price: { role: { name: 'coach' } } });
});

test('a coach without athletes can go home and record, the rest says what is missing', async () => {
  await show({ locked: true });
  expect(press('Athletes')).toEqual(['close', 'tab home']);
  expect(press('Start recording')).toEqual(['close', 'recordWorkout']);
  for (const name of ['Calendar', 'Add', 'Records']) expect(press(name)).toEqual(['alert']);
  expect(navigateMainTab('home')).toBe(true);
  expect(done).toEqual(['alert']);
});

test('other screens switch tabs through the bar, as long as it is there', async () => {
  const { unmount } = await show();
  expect(navigateMainTab('charts')).toBe(true);
  expect(done).toEqual([]);
  act(() => void signIn({ id: '1', is_admin: true }));
  navigateMainTab('charts');
  expect(done).toEqual(['tab charts']);
  unmount();
  expect(navigateMainTab('home')).toBe(false);
});

test('the dial closes before it leads anywhere, and has the charts for administrators only', async () => {
  vi.useFakeTimers();
  await show({ open: true });
  expect(press('Workout library')).toEqual(['close', 'library']);
  expect(screen.queryByRole('button', { name: 'Charts' })).toBeNull();
  act(() => void signIn({ is_admin: true }));
  expect(press('Charts')).toEqual(['close', 'tab charts']);
  expect(press('Annual plan')).toEqual(['close']);
  act(() => void vi.advanceTimersByTime(270));
  expect(done).toEqual(['atp']);
  vi.useRealTimers();
});

test.each([
  ['en', 'Add to Monday, 25 March 2024'],
  ['fa', 'افزودن به دوشنبه ۶ فروردین ۱۴۰۳'],
] as const)('the dial names the day it adds to (%s)', async (locale, caption) => {
  setRuntimeLocale(locale);
  setCalendarAddDate('1403/1/6');
  await show({ open: true });
  expect(document.body.textContent).toContain(caption);
  expect(calendarAddParams('add')).toEqual({ data: { date: '1403/01/06' } });
});

test('who may not record can not press the button', async () => {
  signIn({ price: { role: { name: 'guest' } } });
  await show();
  expect(press('Start recording')).toEqual([]);
});

test.each([
  [1, ['Calendar']],
  [3, ['Records']],
  [5, []],
])('screen readers are told which tab is open (%i)', async (index, open) => {
  await show({ index });
  const told = screen.queryAllByRole('button', { pressed: true });
  expect(told.map((button) => button.getAttribute('aria-label'))).toEqual(open);
});
