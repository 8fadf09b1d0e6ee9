import { useEffect } from 'react';
import { StatusBar, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { startConnectivityMonitoring } from '#/backend/http/connectivity';
import { startAnalytics } from '#/backend/services/analytics';
import { DebugLogger } from '#/backend/services/logger';
import {
  initPushMessaging,
  listenForFcmTokenRefresh,
  startPushMessagingResilience,
} from '#/backend/services/push';
import { restoreThemePreference, useAppThemePreference } from '#/design/theme/preference';
import { XeltoThemeProvider } from '#/design/theme/provider';
import { LocaleProvider } from '#/locale/LocaleProvider';
import { appLayoutDirection } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { AppToastHost } from './chrome/AppToastHost';
import { LogViewerTarget } from './diagnostics/LogViewerTarget';
import { initUXCam } from './diagnostics/sessionReplay';
import { RootErrorBoundary } from './RootErrorBoundary';
import { Routes } from './Routes';
import { AppUpdateGate } from './updates/AppUpdateGate';
import { checkForUpdates, startOtaUpdateResilience } from './updates/otaUpdates';

const bar = {
  dark: { backgroundColor: '#2B2B2B', barStyle: 'light-content' },
  light: { backgroundColor: '#E8ECF2', barStyle: 'dark-content' },
} as const;

export function App() {
  const theme = useAppThemePreference();
  // The whole tree follows the language: texts are looked up while drawing.
  useLocale();
  useEffect(startServices, []);

  return (
    <LocaleProvider>
      <View style={[{ flex: 1 }, appLayoutDirection]}>
        <XeltoThemeProvider theme={theme}>
          <StatusBar {...bar[theme]} />
          <SafeAreaProvider>
            <RootErrorBoundary>
              <Routes />
              <AppUpdateGate />
              <AppToastHost />
            </RootErrorBoundary>
            <LogViewerTarget />
          </SafeAreaProvider>
        </XeltoThemeProvider>
      </View>
    </LocaleProvider>
  );
}

/** Starts what runs beside the screens; the answer stops it all. */
function startServices(): () => void {
  const stopConnectivity = startConnectivityMonitoring();
  void restoreThemePreference().catch(() => undefined);
  initUXCam();
  const stopAnalytics = startAnalytics();
  void checkForUpdates();
  const stopUpdates = startOtaUpdateResilience();
  void initPushMessaging({ eager: true, startupDelay: true });
  const stopPush = startPushMessagingResilience();
  const stopTokens = listenForFcmTokenRefresh(() => DebugLogger.log('FCM', 'Token refreshed'));
  return () => {
    for (const stop of [stopConnectivity, stopTokens, stopPush, stopUpdates, stopAnalytics]) stop();
  };
}
