import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { flushPendingPushNavigation, syncPushTokenAfterAuth } from '#/backend/services/push';
import { useAppSelector } from '#/backend/store/store';
import { calendarAddParams } from '#/calendar/addDate';
import { FloatingBarSpace } from '#/design/surfaces/SafeArea';
import { useXeltoTheme } from '#/design/theme/provider';
import { graphite } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { subscribeBackButton } from '#/platform/backButton';
import { insideTab, type Navigator, stackRoots } from '#/shell/navigation/navigate';
import { focusedTab, navigationRef } from '#/shell/navigation/navigationRef';
import type { TabName } from '#/shell/navigation/routeParams';
import { ScreenInput } from '#/shell/navigation/ScreenInput';
import { type MainTabKey, registerTabBarControl } from '#/shell/navigation/tabRegistry';
import { leaveForTab } from '#/shell/navigation/unsavedForms';
import { DailyCheckinProvider } from '#/wellness/checkin/DailyCheckinProvider';
import { isCoachUser } from '#/workout-model/role';
import { pushNavigator } from '../pushNavigator';
import { ATPScreen, AthleteRecords } from '../screens';
import { SurveyInvite } from '../survey/SurveyInvite';
import { AnimatedTabScreen } from './AnimatedTabScreen';
import { canAccessCharts, checkinOwnerOf, isCoachLocked, isTabBarHidden } from './access';
import { BAR_HEIGHT, useBarBase } from './barRoom';
import { MobileBottomTabBar } from './MobileBottomTabBar';
import { SettledScreen } from './SettledScreen';
import { CalendarStack, ChartStack, HomeStack, SettingStack } from './stacks';
import { useScreensAtHand } from './useScreensAtHand';
import { useSharedRecords } from './useSharedRecords';

const Tabs = createBottomTabNavigator();
const PUSH_FLUSH_DELAY_MS = 400;
const lockedTabs = new Set(['calendarStack', 'charts', 'records']);

/** The tabs that are one screen: in the others each screen has its own frame. */
const single: readonly string[] = ['records', 'atp'] satisfies TabName[];

/** The signed-in app: six tabs, each with its stack of screens, under one floating bar. */
export function MyTabs() {
  const theme = useXeltoTheme();
  const barBase = useBarBase();
  const navigation = useNavigation() as unknown as Navigator;
  const userId = useAppSelector(({ Me }) => Me?.user?.id);
  const rosterSize = useAppSelector(({ header }) => header?.athletes?.length);
  const locked = useAppSelector(({ Me, header }) =>
    isCoachLocked(isCoachUser(Me?.user), header?.athletes),
  );
  const checkinOwner = useAppSelector(checkinOwnerOf);
  const [fabOpen, setFabOpen] = useState(false);
  const [hideAsked, setHideAsked] = useState(false);
  const route = useDeepestRoute();
  useSharedRecords();
  useScreensAtHand();

  const barHidden = isTabBarHidden(hideAsked, route);

  useEffect(() => {
    void syncPushTokenAfterAuth();
    const timer = setTimeout(() => flushPendingPushNavigation(pushNavigator), PUSH_FLUSH_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  useEffect(
    () =>
      registerTabBarControl((hidden) => {
        setHideAsked(hidden);
        setFabOpen(false);
      }),
    [],
  );

  useEffect(() => {
    if (!fabOpen) return undefined;
    return subscribeBackButton(() => {
      setFabOpen(false);
      return true;
    });
  }, [fabOpen]);

  // Asked when the lock or the roster changes, not at every move: an open workout stays open, and so do
  // the notices, among which may be the first athlete's request.
  useEffect(() => {
    if (!locked || rosterSize === undefined || !navigationRef.isReady()) return;
    const tab = focusedTab();
    const opened = navigationRef.getCurrentRoute()?.name;
    if (tab && lockedTabs.has(tab) && opened !== 'workout' && opened !== 'notification') {
      navigation.navigate('Tab', { screen: 'homeTab' });
    }
  }, [locked, rosterSize, navigation]);

  const toTab = (tab: string, inside?: ReturnType<typeof insideTab>) =>
    leaveForTab(tab, inside?.pop === true, () =>
      navigation.navigate('Tab', { screen: tab, params: inside }),
    );
  const onTabNavigate = (key: MainTabKey) => {
    // Pressed in its own tab, the button leads back to where that begins.
    const again = key === 'home' && focusedTab() === 'homeTab';
    if (key === 'home') toTab('homeTab', again ? insideTab(stackRoots.homeTab) : undefined);
    else if (key === 'calendar') toTab('calendarStack', insideTab('calendar'));
    else toTab(key);
  };

  const canvas = theme.name === 'dark' ? graphite.canvas : theme.surface;
  return (
    <FloatingBarSpace value={barHidden ? 0 : BAR_HEIGHT + barBase}>
      <DailyCheckinProvider navigation={navigation} ownerId={checkinOwner} blocked={fabOpen}>
        <SurveyInvite userId={userId} />
        <Tabs.Navigator
          initialRouteName="homeTab"
          screenLayout={({ route, children }) => (
            <AnimatedTabScreen first={route.name === 'homeTab'} covered={fabOpen}>
              {single.includes(route.name) ? (
                <SettledScreen>
                  <ScreenInput>{children}</ScreenInput>
                </SettledScreen>
              ) : (
                <ScreenInput>{children}</ScreenInput>
              )}
            </AnimatedTabScreen>
          )}
          screenOptions={{ headerShown: false, sceneStyle: { backgroundColor: canvas } }}
          tabBar={({ state }) =>
            barHidden ? null : (
              <MobileBottomTabBar
                state={state}
                coachMenuLocked={locked}
                fabOpen={fabOpen}
                onFabOpenChange={setFabOpen}
                onCoachMenuLocked={() =>
                  systemAlert(
                    '',
                    t(`tabs.${rosterSize === undefined ? 'athletesAwaited' : 'coachLocked'}`),
                  )
                }
                onTabNavigate={onTabNavigate}
                onFabRoute={(name) =>
                  toTab('calendarStack', insideTab(name, calendarAddParams(name)))
                }
                onFabAtp={() => toTab('atp')}
              />
            )
          }
        >
          <Tabs.Screen name="homeTab" component={HomeStack} />
          <Tabs.Screen name="calendarStack" component={CalendarStack} />
          <Tabs.Screen name="charts" component={ChartsTab} />
          <Tabs.Screen name="records" component={AthleteRecords} />
          <Tabs.Screen name="atp" component={ATPScreen} />
          <Tabs.Screen name="setting" component={SettingStack} />
        </Tabs.Navigator>
      </DailyCheckinProvider>
    </FloatingBarSpace>
  );
}

function ChartsTab() {
  const navigation = useNavigation() as unknown as Navigator;
  const focused = useIsFocused();
  const allowed = useAppSelector((state) => canAccessCharts(state.Me?.user));
  useEffect(() => {
    if (focused && !allowed) navigation.navigate('homeTab');
  }, [focused, allowed, navigation]);
  return allowed ? <ChartStack /> : null;
}

/** The route that is really showing, however deep it lies. */
function useDeepestRoute(): string | undefined {
  const [name, setName] = useState(() => navigationRef.getCurrentRoute()?.name);
  useEffect(
    () => navigationRef.addListener('state', () => setName(navigationRef.getCurrentRoute()?.name)),
    [],
  );
  return name;
}
