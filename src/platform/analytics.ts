import AsyncStorage from '@react-native-async-storage/async-storage';
import type { PostHog } from 'posthog-react-native';
import { androidApiLevel, platformName } from './device';

export type AnalyticsProperties = Record<string, string | number | boolean>;

export interface AnalyticsClient {
  capture(event: string, properties: AnalyticsProperties): void;
  screen(name: string, properties: AnalyticsProperties): void;
  identify(id: string, properties: AnalyticsProperties): void;
  /** Forgets the user: what follows belongs to nobody known. */
  reset(): void;
  /** Sends at once what still waits. */
  flush(): void;
}

/**
 * The client of the analytics service, or null without a key. The service's code is loaded with
 * the first call; calls run in their order and never fail.
 */
export function openAnalytics(
  key: string,
  host: string,
  appVersion: string,
): AnalyticsClient | null {
  if (!key) return null;
  let loading: Promise<PostHog> | undefined;
  const run = (work: (client: PostHog) => unknown) => {
    loading ??= load(key, host, appVersion);
    loading.catch(() => {
      loading = undefined;
    });
    loading.then(work).catch(() => undefined);
  };
  return {
    capture: (event, properties) => run((client) => client.capture(event, properties)),
    screen: (name, properties) => run((client) => client.screen(name, properties)),
    identify: (id, properties) => run((client) => client.identify(id, properties)),
    reset: () => run((client) => client.reset()),
    flush: () => run((client) => client.flush()),
  };
}

async function load(key: string, host: string, appVersion: string): Promise<PostHog> {
  const { PostHog } = await import('posthog-react-native');
  return new PostHog(key, {
    host,
    customStorage: AsyncStorage,
    customAppProperties: {
      $app_name: 'XELTO',
      $app_namespace: 'com.xelto',
      $app_version: appVersion,
    },
    captureAppLifecycleEvents: false,
    rageClickConfig: { enabled: false },
    errorTracking: { autocapture: false },
    capturePushNotificationSubscriptions: false,
    capturePushNotificationOpened: false,
    disableGeoip: true,
    disableRemoteFeatureFlags: true,
    preloadFeatureFlags: false,
    disableSurveys: true,
    flushAt: 20,
    flushInterval: 10_000,
    maxQueueSize: 1000,
    requestTimeout: 10_000,
    // Records only where the service's native part is built in.
    enableSessionReplay: platformName === 'ios' || androidApiLevel >= 26,
    sessionReplayConfig: {
      maskAllTextInputs: true,
      maskAllImages: true,
      maskAllSandboxedViews: true,
      captureLog: false,
      captureNetworkTelemetry: false,
      captureTouches: false,
      throttleDelayMs: 1000,
      verifyScreenshotMaskAlignment: true,
    },
  });
}
