import { useNavigation } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import {
  type ComponentType,
  Fragment,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useState,
} from 'react';
import { subscribeLaterDay } from '#/backend/services/appReturn';
import { stackRoots, wayBackListeners } from '#/shell/navigation/navigate';
import { movedEntry } from '#/shell/navigation/openedAgain';
import { ScreenInput } from '#/shell/navigation/ScreenInput';
import { screenOptions } from '#/shell/navigation/screenOptions';
import { isTypingInScreen } from '#/shell/navigation/unsavedForms';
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
        screenLayout={({ route, children }) => (
          <SettledScreen>
            <ScreenInput>
              {screenOptions.get(route.name)?.beginsAnew ? (
                <Visit route={route}>{children}</Visit>
              ) : (
                children
              )}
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

interface VisitProps {
  route: { key: string; params?: object };
  children: ReactNode;
}

/**
 * Begins the screen anew when it is opened again, unless something is typed there: it only gets other
 * params, and what it began with would stay. Left open, a new entry moves on with the days.
 */
function Visit({ route: { key, params }, children }: VisitProps) {
  const [visit, setVisit] = useState({ params, count: 0 });
  if (visit.params !== params) {
    setVisit({ params, count: visit.count + Number(!isTypingInScreen(key)) });
  }

  const navigation = useNavigation();
  const moveOn = useEffectEvent((seen: string, day: string) => {
    const moved = params && !isTypingInScreen(key) && movedEntry(params, seen, day);
    if (moved) navigation.setParams(moved as never);
  });
  // Never before the user's eyes.
  useEffect(() => subscribeLaterDay((...days) => moveOn(...days)), []);
  return <Fragment key={visit.count}>{children}</Fragment>;
}

export const HomeStack = stack(homeScreens, stackRoots.homeTab);
export const CalendarStack = stack(calendarScreens, stackRoots.calendarStack);
export const SettingStack = stack(settingScreens, stackRoots.setting);
export const ChartStack = stack(chartScreens, stackRoots.charts);
