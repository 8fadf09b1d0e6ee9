import { NavigationContainer, StackActions } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { GET_ME, GET_PROFILE, RESET_HEADER } from '#/backend/store/actions';
import { dispatch } from '#/backend/store/store';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { resetStack } from '#/shell/navigation/navigate';
import { focusedTab, navigationRef, tabsState } from '#/shell/navigation/navigationRef';
import { MyTabs } from './MyTabs';

vi.mock('#/backend/http/client', { spy: true });
const alerted = vi.hoisted(() => vi.fn());
vi.mock('#/platform/alert', () => ({ systemAlert: alerted }));

const Root = createNativeStackNavigator();

const here = () => navigationRef.getCurrentRoute()?.name;
const open = (tab: string, params?: object) =>
  act(async () => navigationRef.navigate('Tab', { screen: tab, params } as object));

const signIn = (user: object) => act(() => void dispatch({ type: GET_ME, payload: { user } }));
async function press(label: string): Promise<void> {
  const [button] = await screen.findAllByLabelText(label, { selector: 'button' });
  await act(async () => void (button && fireEvent.click(button)));
}

/** The screens that lie on one another in the tab in front. */
function pile(): string[] | undefined {
  const tabs = navigationRef.getRootState()?.routes[0]?.state;
  return tabs?.routes[tabs.index ?? 0]?.state?.routes.map(({ name }) => name);
}

beforeEach(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
  render(
    <NavigationContainer ref={navigationRef}>
      <Root.Navigator screenOptions={{ headerShown: false }}>
        <Root.Screen name="splash">{() => null}</Root.Screen>
        <Root.Screen name="Tab" component={MyTabs} />
      </Root.Navigator>
    </NavigationContainer>,
  );
  await act(() => resetStack(navigationRef, 'Tab'));
  await waitFor(() => expect(here()).toBe('homeDashboard'));
});

test('a coach whose roster turns out empty is led home', async () => {
  signIn({ id: 1, role_id: 2 });
  await open('calendarStack');
  expect(here()).toBe('calendar');
  act(() => void dispatch({ type: GET_PROFILE, payload: { athletes: [] } }));
  await waitFor(() => expect(here()).toBe('homeDashboard'));
});

test('a coach is told to ask for athletes only once it is known that there are none', async () => {
  signIn({ id: 1, role_id: 2 });
  act(() => void dispatch({ type: RESET_HEADER }));
  await press('Add');
  expect(alerted.mock.lastCall?.[1]).toMatch(/^Your athletes haven’t been loaded/);
  act(() => void dispatch({ type: GET_PROFILE, payload: { athletes: [] } }));
  await press('Add');
  expect(alerted.mock.lastCall?.[1]).toMatch(/^First send a coaching request/);
});

test('the header opens what it names from within the settings too', async () => {
  signIn({ id: 3, role_id: 3 });
  await open('setting', { screen: 'appearance', initial: false });
  await press('Connect devices and Garmin');
  expect(pile()).toEqual(['setting', 'appearance', 'connections']);
  await press('Settings');
  expect(pile()).toEqual(['setting']);
});

test('the bar leads back to where a tab begins and to the recorder, never to second ones', async () => {
  signIn({ id: 3, price: { role: { name: 'athlete' } } });
  await press('Start recording');
  await open('calendarStack', { screen: 'upcoming' });
  expect(pile()).toEqual(['calendar', 'recordWorkout', 'upcoming']);
  await press('Start recording');
  expect(pile()).toEqual(['calendar', 'recordWorkout']);
  // The recorder takes the room of the bar.
  await open('calendarStack', { screen: 'upcoming' });
  await press('Calendar');
  expect(pile()).toEqual(['calendar']);
  await open('homeTab', { screen: 'health', initial: false });
  await press('Home');
  expect(pile()).toEqual(['homeDashboard']);
});

const swipe = () =>
  act(async () => {
    const source = navigationRef.getCurrentRoute()?.key;
    const setting = tabsState()?.routes.find(({ name }) => name === 'setting')?.state;
    navigationRef.dispatch({ ...StackActions.pop(), source, target: setting?.key } as object as {
      type: string;
    });
  });

test.each([
  ['its arrow', () => press('Back')],
  ['the phone’s button', () => act(async () => navigationRef.goBack())],
  ['a swipe', swipe],
])('%s leads from a screen of another tab to where it was opened', async (_, goBack) => {
  signIn({ id: 3, role_id: 3 });
  await open('setting', { screen: 'appearance', initial: false });
  await open('records');
  await press('Connect devices and Garmin');
  expect(pile()).toEqual(['setting', 'appearance', 'connections']);
  await goBack();
  await waitFor(() => expect(focusedTab()).toBe('records'));
  await open('setting');
  expect(pile()).toEqual(['setting', 'appearance']);
});

test('what is added from the home leads back there', async () => {
  signIn({ id: 3, role_id: 3 });
  await press('Add');
  await press('Note');
  expect(pile()).toEqual(['calendar', 'textForm']);
  await press('Back');
  expect(focusedTab()).toBe('homeTab');
});

test('no key leads into a tab that isn’t shown or lies under the shortcuts', async () => {
  signIn({ id: 3, role_id: 3 });
  await open('records');
  const [heading] = await screen.findAllByText('Every record, a step forward');
  expect(heading?.closest('[inert]')).toBeNull();
  await press('Add');
  expect(heading?.closest('[inert]')).toBeTruthy();
  await press('Add');
  expect(heading?.closest('[inert]')).toBeNull();
  await open('homeTab');
  expect(heading?.closest('[inert]')).toBeTruthy();
});
