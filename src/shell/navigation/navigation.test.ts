import { expect, test, vi } from 'vitest';
import { GET_ME } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { readLink } from './links';
import { Back, navigate, resolveReturnTarget } from './navigate';
import { navigateMainTab, registerMainTabNavigation } from './tabRegistry';
import { holdForm, leaveForAthlete } from './unsavedForms';

test.each([
  ['xelto://x/Garmin-CALLBACK?a=1&b=x%20y&c&d=e=f', { a: '1', b: 'x y', c: '', d: 'e' }],
  ['https://app.example/garmin-auth', {}],
])('%s opens the settings with what it carries', (link, garminCallback) => {
  expect(readLink(link)).toEqual([{ garminCallback }]);
});

test('a link for two services asks for both, one after the other', () => {
  const names = readLink('xelto://integration-auth/garmin-auth?x=1').map((p) => Object.keys(p)[0]);
  expect(names).toEqual(['garminCallback', 'cloudIntegrationCallback']);
});

test.each([null, '', 'xelto://home', 'xelto://wahoo-auth?a=%E0%A4%A'])(
  '%s asks for nothing',
  (link) => {
    expect(readLink(link)).toEqual([]);
  },
);

test('a link brings no inherited names', () => {
  const [callback] = readLink('xelto://wahoo-auth?status=ok');
  expect(callback?.wahooCallback?.constructor).toBeUndefined();
});

test('only known origins lead back to a tab', () => {
  expect(resolveReturnTarget({ from: 'records' })).toEqual({ tab: 'records' });
  expect(resolveReturnTarget({ from: 'constructor' })).toBeUndefined();
  expect(resolveReturnTarget({ from: 'chart', returnTo: { screen: 'x' } })).toEqual({
    tab: 'charts',
  });
});

const navigator = (canGoBack: boolean) => ({
  navigate: vi.fn(),
  dispatch: vi.fn(),
  goBack: vi.fn(),
  canGoBack: () => canGoBack,
});

const toCalendar = { screen: 'calendar', initial: false, pop: true };

test.each([
  ['to the tab it came from', true, { from: 'athleteHome' }, ['homeTab', undefined], 0],
  ['one screen back', true, {}, undefined, 1],
  ['to the calendar from a lone screen', false, {}, ['calendarStack', toCalendar], 0],
])('a screen is left %s', (_, canGoBack, params, target, steps) => {
  const navigation = navigator(canGoBack);
  Back(navigation, params);
  expect(navigation.navigate.mock.calls).toEqual(target ? [target] : []);
  expect(navigation.goBack).toHaveBeenCalledTimes(steps);
});

test('a screen opened in a stack nobody visited has that stack’s first screen beneath it', () => {
  const navigation = navigator(false);
  navigate(navigation, 'workout', { id: 7 }, 'calendarStack');
  const params = { screen: 'workout', params: { id: 7 }, initial: false };
  expect(navigation.navigate).toHaveBeenCalledWith('calendarStack', params);
});

test('an old tab bar that goes late does not silence the new one', () => {
  const next = vi.fn();
  const leave = registerMainTabNavigation(vi.fn());
  registerMainTabNavigation(next);
  leave();
  expect(navigateMainTab('home')).toBe(true);
  expect(next).toHaveBeenCalledWith('home');
});

test('a form of one’s own is asked about for others, not for oneself', () => {
  dispatch({ type: GET_ME, payload: { user: { id: 7 } } });
  const requestLeave = vi.fn();
  const release = holdForm({ ofAthlete: true, close: vi.fn(), requestLeave });
  const select = vi.fn();
  leaveForAthlete(7, select);
  leaveForAthlete(8, select);
  expect([select.mock.calls.length, requestLeave.mock.calls.length]).toEqual([1, 1]);
  release();
});
