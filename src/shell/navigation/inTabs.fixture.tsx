import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import type { ComponentType } from 'react';
import { wayBackListeners } from './navigate';
import { navigationRef, tabsState } from './navigationRef';
import type { ScreenName } from './routeParams';
import { ScreenInput } from './ScreenInput';
import { screenOptions } from './screenOptions';
import { Visit } from './Visit';

const Root = createNativeStackNavigator();
const Tabs = createBottomTabNavigator();
const Home = createNativeStackNavigator();
const Calendar = createNativeStackNavigator();

/** A screen that only has to be there. */
export const Empty = () => null;

/**
 * Draws a screen as it stands in the app: in the calendar's stack, over the calendar, with the home
 * tab beside it. Screens that it leads to are empty.
 */
export async function showInTabs(
  // biome-ignore lint/suspicious/noExplicitAny: each screen types its own navigation and params
  screens: Partial<Record<ScreenName, ComponentType<any>>>,
  opened: ScreenName,
  params?: object,
): Promise<void> {
  const stack: typeof screens = { calendar: Empty, ...screens };
  const screenListeners = wayBackListeners();
  const calendarStack = () => (
    <Calendar.Navigator
      initialRouteName="calendar"
      screenListeners={screenListeners}
      screenOptions={{ headerShown: false }}
      screenLayout={({ children }) => (
        <ScreenInput>
          <Visit>{children}</Visit>
        </ScreenInput>
      )}
    >
      {Object.entries(stack).map(([name, component]) => (
        <Calendar.Screen
          key={name}
          name={name}
          component={component}
          getId={screenOptions.get(name)?.getId}
        />
      ))}
    </Calendar.Navigator>
  );
  const homeTab = () => (
    <Home.Navigator screenOptions={{ headerShown: false }}>
      <Home.Screen name="homeDashboard" component={Empty} />
    </Home.Navigator>
  );
  const tabs = () => (
    <Tabs.Navigator screenOptions={{ headerShown: false }} tabBar={() => null}>
      <Tabs.Screen name="homeTab">{homeTab}</Tabs.Screen>
      <Tabs.Screen name="calendarStack">{calendarStack}</Tabs.Screen>
    </Tabs.Navigator>
  );
  render(
    <NavigationContainer ref={navigationRef}>
      <Root.Navigator screenOptions={{ headerShown: false }}>
        <Root.Screen name="Tab">{tabs}</Root.Screen>
        <Root.Screen name="splash" component={Empty} />
      </Root.Navigator>
    </NavigationContainer>,
  );
  const inside = { screen: opened, params, initial: false };
  await act(async () => navigationRef.navigate('Tab', { screen: 'calendarStack', params: inside }));
}

/** Presses what is there or on its way, and awaits what comes of it. A search inside `act` would end it. */
export async function pressFound(target: Promise<HTMLElement>): Promise<void> {
  const found = await target;
  await act(async () => found.click());
}

/** Where the app is: the tab in front, and the screens on one another in it. */
export function place(): string {
  const tabs = tabsState();
  const tab = tabs?.routes[tabs.index ?? 0];
  if (!tab) return navigationRef.getCurrentRoute()?.name ?? '';
  return [tab.name, ...(tab.state?.routes ?? []).map(({ name }) => name)].join(' › ');
}
