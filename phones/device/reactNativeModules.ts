import { now } from './clock.ts';
import type { Modules } from './nativeObjects.ts';
import type { System } from './system.ts';

/** React Native calls its own modules as its release has them: what isn't listed does nothing. */
export const quiet = (answers: object = {}): object =>
  new Proxy(answers, {
    has: () => true,
    get: (_, key) => (Object.hasOwn(answers, key) ? Reflect.get(answers, key) : () => ({})),
  });

const no = (answer: (value: boolean) => void) => answer(false);

/** Android tells pixels, an iPhone points. */
const SCALE = { scale: 3, fontScale: 1 };
const POINTS = { width: 390, height: 844, ...SCALE };
const PIXELS = { width: 1170, height: 2532, ...SCALE };
const dimensions = {
  android: { windowPhysicalPixels: PIXELS, screenPhysicalPixels: PIXELS },
  ios: { window: POINTS, screen: POINTS },
};
const frame = { x: 0, y: 0, width: POINTS.width, height: POINTS.height };

const reactNativeVersion = { major: 0, minor: 88, patch: 2 };
const iPhone = { osVersion: '18.2', systemName: 'iOS', interfaceIdiom: 'phone' };
const androids = { 10: { Version: 29, Release: '10' }, 14: { Version: 34, Release: '14' } };
export type AndroidVersion = keyof typeof androids;

/** The script of the package itself. */
const PACKAGE_SCRIPT = { android: 'assets://index.android.bundle', ios: 'file:///main.jsbundle' };

const FRAME_MS = 1000 / 60;
interface Movement {
  /** Where it is in each picture. */
  frames?: number[];
}
type Moves = [animation: number, node: number, config: Movement, ended: (end: object) => void];
const animated = quiet({
  queueAndExecuteBatchedOperations: undefined,
  startAnimatingNode: (...[, , { frames = [] }, ended]: Moves) =>
    setTimeout(() => ended({ finished: true }), frames.length * FRAME_MS),
});

const links = quiet({
  getInitialURL: async () => null,
  canOpenURL: async () => true,
  openURL: async () => null,
  openSettings: async () => null,
});

const MAP = ['Camera', 'GeoJSONSource', 'Images', 'Location', 'Log', 'MapView', 'Network'];
const MORE_OF_MAP = ['Offline', 'StaticMap', 'TransformRequest', 'VectorSource'];
/** Its functions take listeners, or tell nothing back. */
const map = new Proxy(
  {},
  {
    has: () => true,
    get: () => () => Object.assign(Promise.resolve(null), { remove() {} }),
  },
);

/** Modules of React Native, of packages written for it alone, and of the app itself. */
export const otherReactNativeModules = (system: System, version: AndroidVersion): Modules => ({
  AccessibilityInfo: quiet({ isReduceMotionEnabled: no }),
  AccessibilityManager: quiet({ getCurrentReduceMotionState: no }),
  Appearance: quiet({ getColorScheme: () => 'light' }),
  BlobModule: quiet(),
  Clipboard: quiet(),
  DeviceInfo: quiet({ getConstants: () => ({ Dimensions: dimensions[system] }) }),
  FrameRateLogger: quiet(),
  GarminUsbModule: null,
  I18nManager: quiet(),
  ImageLoader: quiet({ getSize: async () => [800, 600], prefetchImage: async () => true }),
  IntentAndroid: links,
  KeyboardObserver: quiet(),
  LinkingManager: links,
  ...Object.fromEntries([...MAP, ...MORE_OF_MAP].map((name) => [`MLRN${name}Module`, map])),
  NativeAnimatedModule: animated,
  NativeAnimatedTurboModule: animated,
  NativeMicrotasksCxx: { queueMicrotask },
  NativePerformanceCxx: quiet({ now }),
  NativeReactNativeFeatureFlagsCxx: new Proxy({}, { has: () => true, get: () => () => false }),
  PlatformConstants: quiet({
    getConstants: () => ({
      ...(system === 'ios' ? iPhone : androids[version]),
      reactNativeVersion,
    }),
  }),
  RNCSafeAreaContext: {
    getConstants: () => ({
      initialWindowMetrics: { insets: { top: 44, left: 0, right: 0, bottom: 34 }, frame },
    }),
  },
  RNSModule: {},
  SoundManager: quiet(),
  SourceCode: quiet({ getConstants: () => ({ scriptURL: PACKAGE_SCRIPT[system] }) }),
  StatusBarManager: quiet(),
  Vibration: { vibrate() {} },
  XeltoAppInfoModule: { getVersionName: async () => '3.14.76' },
  XeltoDeviceSync: null,
  XeltoGarminClassic: null,
  XeltoMessaging: null,
  XeltoPackageCheckModule: null,
  XeltoRecordingExport: null,
  XeltoRecordingRuntime: null,
  // Other names for what has one here already.
  NativeModulesProxy: null,
  NativeUnimoduleProxy: null,
  PlatformLocalStorage: null,
  RNC_AsyncSQLiteDBStorage: null,
});
