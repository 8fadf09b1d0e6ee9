/*
 * Mounts the navigation with its root stack and lets links, notifications and the browser's back
 * button act on it. Once the container is ready, onStarted handles the first screen and the launch
 * link; later moves go through onMoved. The launch link and links that arrive later meet in
 * followLink, which waits until the start has been decided and then opens the settings. The
 * functions outside the component reach the navigation through the shared navigationRef.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { trackAnalyticsScreen } from '#/backend/services/analytics';
import { flushPendingPushNavigation, setupPushNotificationHandlers } from '#/backend/services/push';
import { useAppThemePreference } from '#/design/theme/preference';
import { RingConnectionProvider } from '#/devices/connections/provider/RingConnectionProvider';
import { startLocale } from '#/locale/startLocale';
import { loadSignUpTexts, subscribeLocale } from '#/locale/translate';
import { followBrowserBack } from '#/platform/backButton';
import { launchLink, subscribeLinks } from '#/platform/links';
import { readLink } from '#/shell/navigation/links';
import { insideTab } from '#/shell/navigation/navigate';
import { areTabsOpen, getRootRouteName, navigationRef } from '#/shell/navigation/navigationRef';
import { statusBarOptions } from '#/shell/navigation/ScreenStatusBar';
import { leaveForTab } from '#/shell/navigation/unsavedForms';
import { lazyScreen } from './lazyScreen';
import { openFromOutside } from './openFromOutside';
import { nameBrowserPage } from './pageTitle';
import { pushNavigator } from './pushNavigator';
import { LoginRegister } from './sign-in/LoginRegister';
import { Splash } from './splash/Splash';
import { Tab } from './tabScreen';

const Stack = createNativeStackNavigator();

const OTP = lazyScreen(async () => (await import('./sign-in/OTP')).OTP);
/**
 * The screen is handed over only when its code and the sign-up texts are both there, so it isn't
 * drawn without its words. The two load side by side, but the texts wait for startLocale.
 */
const Register = lazyScreen(async () => {
  const [{ Register: Screen }] = await Promise.all([
    import('#/accounts/Register'),
    startLocale().then(loadSignUpTexts),
  ]);
  return Screen;
});

/** The link that opened the window is followed once, however often the navigation is mounted. */
let followedLaunchLink: string | undefined;

/** Android may open another window for the same script, and its user may press the same link again. */
export function forgetLaunchLink(): void {
  followedLaunchLink = undefined;
}

export function Routes() {
  const theme = useAppThemePreference();
  // Subscribes once per mount. The four stops must all be called, or a second mount would have a
  // link or notification handled twice.
  useEffect(() => {
    const stopLinks = subscribeLinks((link) => void followLink(link));
    const stopPush = setupPushNotificationHandlers(pushNavigator);
    const stopBack = followBrowserBack(goBack);
    const stopTitle = subscribeLocale(nameBrowserPage);
    return () => {
      stopTitle();
      stopBack();
      stopLinks();
      stopPush();
    };
  }, []);

  return (
    <RingConnectionProvider>
      <NavigationContainer
        ref={navigationRef}
        documentTitle={{ enabled: false }}
        onReady={onStarted}
        onStateChange={onMoved}
      >
        <Stack.Navigator
          initialRouteName="splash"
          screenOptions={{
            headerShown: false,
            ...statusBarOptions({ statusBarStyle: theme === 'dark' ? 'light' : 'dark' }),
          }}
        >
          <Stack.Screen name="splash" component={Splash} />
          <Stack.Screen name="loginRegister" component={LoginRegister} />
          <Stack.Screen name="OTP" component={OTP} />
          <Stack.Screen name="Register" component={Register} />
          <Stack.Screen name="Tab" component={Tab} />
        </Stack.Navigator>
      </NavigationContainer>
    </RingConnectionProvider>
  );
}

/** Whether there was a screen to go back to. */
function goBack(): boolean {
  // Also false while the container isn't ready, so this can be called at any time.
  const isThere = navigationRef.isReady() && navigationRef.canGoBack();
  if (isThere) navigationRef.goBack();
  return isThere;
}

/**
 * The container reports changes of state but not the first state, so onMoved is called by hand for
 * the screen that the app starts on.
 */
function onStarted(): void {
  onMoved();
  followLaunchLink().catch(() => undefined);
}

async function followLaunchLink(): Promise<void> {
  const link = await launchLink();
  // Ends for a start without a link and for a link that was already followed, as when Routes is
  // mounted again in the same window.
  if (!link || link === followedLaunchLink) return;
  // Noted before the wait below, so a second mount that comes in the meantime doesn't follow the
  // link again.
  followedLaunchLink = link;
  await followLink(link);
}

/**
 * Runs for the first screen and after each change of state. A notification that couldn't be opened
 * yet gets another chance here, since the move may have made its screen reachable.
 */
function onMoved(): void {
  void flushPendingPushNavigation(pushNavigator);
  nameBrowserPage();
  const route = navigationRef.getCurrentRoute();
  if (route) trackAnalyticsScreen(route.name, route.key);
}

/** Links come from anywhere: they open the settings, and only for someone who is in already. */
async function followLink(link: string): Promise<void> {
  const callbacks = readLink(link);
  if (callbacks.length === 0 || !navigationRef.isReady()) return;
  await startIsOver();
  await openFromOutside(() => {
    // One link may carry several callbacks, and each has its own params for the settings. The
    // navigation is passed as a function, so it happens when leaveForTab calls it.
    for (const callback of callbacks) {
      const params = insideTab('setting', callback);
      leaveForTab('setting', true, () =>
        navigationRef.navigate('Tab', { screen: 'setting', params }),
      );
    }
  });
}

/** What is opened over the splash is gone as soon as that has decided where the app starts. */
function startIsOver(): Promise<void> {
  // On "splash" the start isn't over, and on "Tab" only once areTabsOpen says so. Another root,
  // such as "loginRegister", means that it is over. A missing name becomes an empty text, which
  // isn't in the list and so counts as over too.
  const isOver = () => areTabsOpen() || !['splash', 'Tab'].includes(getRootRouteName() ?? '');
  if (isOver()) return Promise.resolve();
  return new Promise((resolve) => {
    // Asks again after each change of state. The listener is removed at the first yes; until then
    // the promise stays pending and the link waits with it.
    const stop = navigationRef.addListener('state', () => {
      if (!isOver()) return;
      stop();
      resolve();
    });
  });
}
