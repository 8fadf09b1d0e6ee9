import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import { stackRoots, wayBackListeners } from '#/shell/navigation/navigate';
import { ScreenInput } from '#/shell/navigation/ScreenInput';
import { screenOptions } from '#/shell/navigation/screenOptions';
import { Visit } from '#/shell/navigation/Visit';
import {
  calendarScreens,
  chartScreens,
  homeScreens,
  initialParams,
  settingScreens,
} from '../screens';
import { SettledScreen } from './SettledScreen';

const options = {
  headerShown: false,
  presentation: 'card',
  // Charts and sliders are dragged sideways: newer iPhones would take that for the way back as well.
  fullScreenGestureEnabled: false,
} as const;

function stack(screens: Record<string, ComponentType>, first: string) {
  const { Navigator, Screen } = createNativeStackNavigator();
  const screenListeners = wayBackListeners();
  // biome-ignore lint/correctness/noComponentHookFactories: called once a stack, at module level
  return function TabStack() {
    return (
      <Navigator
        initialRouteName={first}
        screenOptions={options}
        screenListeners={screenListeners}
        screenLayout={({ children }) => (
          <SettledScreen>
            <ScreenInput>
              <Visit>{children}</Visit>
            </ScreenInput>
          </SettledScreen>
        )}
      >
        {Object.entries(screens).map(([name, component]) => (
          <Screen
            key={name}
            name={name}
            component={component}
            getId={screenOptions.get(name)?.getId}
            initialParams={initialParams[name]}
          />
        ))}
      </Navigator>
    );
  };
}

export const HomeStack = stack(homeScreens, stackRoots.homeTab);
export const CalendarStack = stack(calendarScreens, stackRoots.calendarStack);
export const SettingStack = stack(settingScreens, stackRoots.setting);
export const ChartStack = stack(chartScreens, stackRoots.charts);
