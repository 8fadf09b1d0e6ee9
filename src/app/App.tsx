/*
 * Draws the root of the app and starts the services that run beside the screens. On the first draw
 * the tree is still empty, because it waits for the fonts; the services don't wait, so their
 * effect has run before Routes is mounted. Theme and language are read at the top, so a change of
 * either draws the tree again. When App is unmounted, the function that startServices returned
 * calls the collected stops one after the other.
 */
import { useEffect, useState } from 'react';
import { StatusBar, View } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { removeOldCopies } from '#/backend/files/serverFiles';
import { removeLeftovers } from '#/backend/files/userFiles';
import { startConnectivityMonitoring } from '#/backend/http/connectivity';
import { startAnalytics } from '#/backend/services/analytics';
import { DebugLogger } from '#/backend/services/logger';
import {
  initPushMessaging,
  listenForFcmTokenRefresh,
  startPushMessagingResilience,
} from '#/backend/services/push';
import { provideUnfinishedRecordings } from '#/backend/services/restartHolds';
import { ModalFront } from '#/design/sheets/AppModal';
import { Announcements } from '#/design/text/announce';
import { restoreThemePreference, useAppThemePreference } from '#/design/theme/preference';
import { LocaleProvider } from '#/locale/LocaleProvider';
import { appLayoutDirection } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { loadFonts } from '#/platform/fonts';
import { endForgottenService } from '#/platform/foregroundService';
import { noteAppTouch } from '#/platform/systemViews';
import { startRecordingDiagnostics } from '#/recording/diagnostics/recordingDiagnostics';
import { findUnfinished } from '#/recording/storage/findUnfinished';
import { startRides } from '#/rides/startRides';
import { AppToastHost } from '#/shell/chrome/AppToastHost';
import { late } from '#/shell/late/late';
import { startUpdates } from '#/updates/startUpdates';
import './cleanUps';
import { LogViewerTarget } from './diagnostics/LogViewerTarget';
import { initUXCam } from './diagnostics/sessionReplay';
import { ERROR_REPORTS_URL } from './errorReports';
import { followOtherTabs } from './followOtherTabs';
import { followTimezone } from './followTimezone';
import { RootErrorBoundary } from './RootErrorBoundary';
import { forgetLaunchLink, Routes } from './Routes';
import { SignInAgainHost } from './sign-in/SignInAgainHost';

// A page has nothing to install. The build knows its platform and leaves the rest out.
const AppUpdateGate =
  process.env.EXPO_OS === 'web'
    ? null
    : late(
        async () => (await import('#/updates/AppUpdateGate')).AppUpdateGate,
        () => null,
      );

/**
 * The keys are the theme names that useAppThemePreference answers with. Without "as const"
 * barStyle would widen to string, which StatusBar's props don't take.
 */
const bar = {
  dark: { backgroundColor: '#2B2B2B', barStyle: 'light-content' },
  light: { backgroundColor: '#E8ECF2', barStyle: 'dark-content' },
} as const;

/**
 * Built outside App, so the element stays the same object from one draw to the next. It is used
 * twice in front: beside SignInAgainHost and handed to it.
 */
const messages = (
  <>
    <AppToastHost />
    <Announcements />
  </>
);
/**
 * Also one fixed element in two places: ModalFront gets it as its value, and App draws it after
 * the screens. Since it is never rebuilt, a new draw of App doesn't hand ModalFront a new value.
 */
const front = (
  <>
    <SignInAgainHost front={messages} />
    {messages}
  </>
);

export function App() {
  const theme = useAppThemePreference();
  // The whole tree follows the language: texts are looked up while drawing.
  useLocale();
  // The empty list ties the services to the mount: a change of theme or language doesn't restart
  // them.
  useEffect(startServices, []);

  const [fontsReady, setFontsReady] = useState(false);
  useEffect(() => {
    // Without its fonts the app is still readable.
    const draw = () => setFontsReady(true);
    // Success and failure both lead to draw, so a font that can't be loaded doesn't keep the
    // screen empty.
    loadFonts().then(draw, draw);
  }, []);

  return (
    <LocaleProvider>
      {fontsReady && (
        <View onTouchStart={noteAppTouch} style={[{ flex: 1 }, appLayoutDirection]}>
          <StatusBar {...bar[theme]} />
          <SafeAreaProvider initialMetrics={initialWindowMetrics}>
            <LogViewerTarget>
              <RootErrorBoundary>
                <ModalFront value={front}>
                  <Routes />
                  {AppUpdateGate && <AppUpdateGate />}
                </ModalFront>
                {front}
              </RootErrorBoundary>
            </LogViewerTarget>
          </SafeAreaProvider>
        </View>
      )}
    </LocaleProvider>
  );
}

/** Starts what runs beside the screens; the answer stops it all. */
function startServices(): () => void {
  const stopConnectivity = startConnectivityMonitoring();
  const stopTabs = followOtherTabs();
  const stopTimezone = followTimezone();
  // Nothing here is awaited: "void" marks work that goes on by itself while the next services
  // start.
  void removeLeftovers();
  void removeOldCopies();
  void restoreThemePreference().catch(() => undefined);
  initUXCam();
  const stopAnalytics = startAnalytics();
  const stopDiagnostics = startRecordingDiagnostics(ERROR_REPORTS_URL);
  // Hands over the function and not its result, so the receiver decides when to search.
  provideUnfinishedRecordings(findUnfinished);
  // The sources are functions around import(), so their modules load when startRides calls them
  // and not with the app's first script.
  const stopRides = startRides([
    async () => (await import('#/recording/summary/recordedRides')).recordedRides,
    async () => {
      // The move of the archive is only set going. The rides from files are handed over without
      // waiting for its end.
      const { moveArchive } = await import('#/devices/connections/sync/archive');
      void moveArchive();
      return (await import('#/rides/fileRides')).fileRides;
    },
  ]);
  const stopUpdates = startUpdates();
  void endForgottenService().catch(() => undefined);
  void initPushMessaging({ eager: true, startupDelay: true });
  const stopPush = startPushMessagingResilience();
  const stopTokens = listenForFcmTokenRefresh(() => DebugLogger.log('FCM', 'Token refreshed'));
  // forgetLaunchLink is the one entry without a start above: it clears the link that Routes
  // remembers at module level, which would otherwise outlive this mount.
  return () => {
    for (const stop of [
      forgetLaunchLink,
      stopConnectivity,
      stopTabs,
      stopTimezone,
      stopTokens,
      stopPush,
      stopUpdates,
      stopRides,
      stopDiagnostics,
      stopAnalytics,
    ])
      stop();
  };
}
