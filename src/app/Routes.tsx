import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { trackAnalyticsScreen } from '#/backend/services/analytics';
import { flushPendingPushNavigation, setupPushNotificationHandlers } from '#/backend/services/push';
import { getStoredAuthToken } from '#/backend/session/authSession';
import { launchLink, subscribeLinks } from '#/platform/links';
import { LoginRegister, Tab } from './firstScreens';
import { lazyScreen } from './lazyScreen';
import { readLink } from './navigation/links';
import { navigationRef } from './navigation/navigationRef';
import { pushNavigator } from './pushNavigator';
import { Splash } from './splash/Splash';

const Stack = createNativeStackNavigator();

const OTP = lazyScreen(async () => (await import('./sign-in/OTP')).OTP);
const Register = lazyScreen(async () => (await import('./NotAvailable')).NotAvailable);

/** The link that started the app is followed once, however often the navigation is mounted. */
let followedLaunchLink: string | undefined;

export function Routes() {
  useEffect(() => {
    launchLink()
      .then((link) => {
        if (!link || link === followedLaunchLink) return;
        followedLaunchLink = link;
        void followLink(link);
      })
      .catch(() => undefined);
    const stopLinks = subscribeLinks((link) => void followLink(link));
    const stopPush = setupPushNotificationHandlers(pushNavigator);
    return () => {
      stopLinks();
      stopPush();
    };
  }, []);

  return (
    <NavigationContainer ref={navigationRef} onReady={onMoved} onStateChange={onMoved}>
      <Stack.Navigator initialRouteName="splash" screenOptions={{ headerShown: false }}>
        <Stack.Screen name="splash" component={Splash} />
        <Stack.Screen name="loginRegister" component={LoginRegister} />
        <Stack.Screen name="OTP" component={OTP} />
        <Stack.Screen name="Register" component={Register} />
        <Stack.Screen name="Tab" component={Tab} />
      </Stack.Navigator>
    </NavigationContainer>
  );
}

function onMoved(): void {
  void flushPendingPushNavigation(pushNavigator);
  const route = navigationRef.getCurrentRoute();
  if (route) trackAnalyticsScreen(route.name, route.key);
}

/** Links come from anywhere: they open the settings, and only for someone who is signed in. */
async function followLink(link: string): Promise<void> {
  const callbacks = readLink(link);
  if (callbacks.length === 0 || !navigationRef.isReady()) return;
  if (!(await getStoredAuthToken())) return;
  for (const callback of callbacks) {
    navigationRef.navigate('Tab', {
      screen: 'setting',
      params: { screen: 'setting', params: callback },
    });
  }
}
