import type { Files } from './files.ts';
import { type Modules, NativeObject, SharedObject } from './nativeObjects.ts';
import type { Settings } from './system.ts';

/** The app only asks by it whether anybody answers. */
class Probe extends SharedObject {
  async start() {}
  cancel() {}
}

class Player extends SharedObject {
  currentTime = 0;
  play() {}
}

const done = async () => ({});

/** Modules of Expo's packages that no part of the phone stands behind. */
export const otherExpoModules = (
  { contents }: Files,
  settings: Settings,
  chance: () => number,
): Modules => {
  class Recorder extends SharedObject {
    uri = `file:///cache/spoken-${Date.now()}.m4a`;
    async prepareToRecordAsync() {}
    record() {}
    async stop() {
      contents.set(this.uri, new Uint8Array(3000));
    }
  }
  return {
    EXDevLauncher: null,
    ExpoAsset: { downloadAsync: async (uri: string) => uri },
    ExpoAudio: {
      AudioPlayer: Player,
      AudioRecorder: Recorder,
      setAudioModeAsync: done,
      setIsAudioActiveAsync: done,
    },
    ExpoBackgroundNotificationTasksModule: { registerTaskAsync: async () => null },
    ExpoBadgeModule: { setBadgeCountAsync: async () => true },
    ExpoBlur: {},
    ExpoClipboard: { setStringAsync: async () => true, getStringAsync: async () => '' },
    ExpoCrypto: {
      getRandomValues: (bytes: Uint8Array) => bytes.set(bytes.map(() => chance() * 256)),
    },
    ExpoCryptoAES: {},
    ExpoFetchModule: { NativeRequest: Probe, NativeResponse: SharedObject },
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: done },
    ExpoGo: null,
    ExpoHaptics: {
      impactAsync: done,
      notificationAsync: done,
      performHapticsAsync: done,
      selectionAsync: done,
    },
    ExpoLinearGradient: {},
    ExpoLocalization: {
      getLocales: () => [{ languageTag: 'fa-IR', languageCode: 'fa', textDirection: 'rtl' }],
      getCalendars: () => [{ timeZone: settings.zone }],
    },
    ExpoNotificationCategoriesModule: {},
    ExpoNotificationChannelManager: {
      getNotificationChannelAsync: done,
      setNotificationChannelAsync: done,
    },
    ExpoNotificationPresenter: {
      dismissAllNotificationsAsync: done,
      dismissNotificationAsync: done,
      getPresentedNotificationsAsync: async () => [],
    },
    ExpoNotificationScheduler: { cancelAllScheduledNotificationsAsync: done },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse: () => null,
      clearLastNotificationResponse() {},
    },
    ExpoNotificationsHandlerModule: {},
    ExpoPushTokenManager: {
      getDevicePushTokenAsync: async () => 'token',
      unregisterForNotificationsAsync: done,
    },
    ExpoScreenOrientation: {
      getOrientationAsync: async () => 1,
      lockAsync: done,
      lockPlatformAsync: done,
      unlockAsync: done,
    },
    ExpoUpdates: null,
    ExponentConstants: { appOwnership: null, executionEnvironment: 'bare', manifest: '{}' },
    NotificationsServerRegistrationModule: new NativeObject(),
  };
};
