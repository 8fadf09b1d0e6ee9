import type { Modules } from './nativeObjects.ts';

/** React Native calls its own modules as its release has them: what isn't listed does nothing. */
export const quiet = (answers: object = {}): object =>
  new Proxy(answers, {
    has: () => true,
    get: (_, key) => (Object.hasOwn(answers, key) ? Reflect.get(answers, key) : () => ({})),
  });

const no = (answer: (value: boolean) => void) => answer(false);
/** The phone is a new one, which has kept nothing. */
const nothing = (_: unknown, answer: (error: null, rows: []) => void) => answer(null, []);
const size = { width: 390, height: 844, scale: 3, fontScale: 1 };
const frame = { x: 0, y: 0, ...size };

/** Every movement is over at once. */
type Movement = [animation: number, node: number, config: object, ended: (end: object) => void];
const animated = quiet({
  queueAndExecuteBatchedOperations: undefined,
  startAnimatingNode: (...[, , , ended]: Movement) => setTimeout(() => ended({ finished: true })),
});

/** What react-native-mmkv finds in the phone's global object. */
export const keyValues = {
  createHybridObject: () => ({
    existsMMKV: () => false,
    createMMKV: () => {
      const rows = new Map<string, string>();
      return { getString: (key: string) => rows.get(key), set: rows.set.bind(rows) };
    },
  }),
};

/** Modules of React Native, of packages written for it alone, and of the app itself. */
export const reactNativeModules: Modules = {
  AccessibilityInfo: quiet({ isReduceMotionEnabled: no }),
  AccessibilityManager: quiet({ getCurrentReduceMotionState: no }),
  AppState: quiet({ getConstants: () => ({ initialAppState: 'active' }) }),
  Appearance: quiet({ getColorScheme: () => 'light' }),
  BlobModule: quiet(),
  DeviceInfo: quiet({
    getConstants: () => ({ Dimensions: { window: size, windowPhysicalPixels: size } }),
  }),
  GarminUsbModule: null,
  I18nManager: quiet(),
  IntentAndroid: quiet({ getInitialURL: async () => null }),
  KeyboardObserver: quiet(),
  LinkingManager: quiet({ getInitialURL: async () => null }),
  NativeAnimatedModule: animated,
  NativeAnimatedTurboModule: animated,
  NativeDOMCxx: quiet({ getParentNode: () => null }),
  NativeIdleCallbacksCxx: quiet({
    requestIdleCallback: (work: (idle: object) => void) =>
      setTimeout(() => work({ didTimeout: false, timeRemaining: () => 20 })),
  }),
  NativeMicrotasksCxx: { queueMicrotask },
  NativePerformanceCxx: quiet({ now: () => performance.now() }),
  NativeReactNativeFeatureFlagsCxx: new Proxy({}, { has: () => true, get: () => () => false }),
  PlatformConstants: quiet(),
  RNBackgroundActions: { start: async () => {}, stop: async () => {} },
  RNCAsyncStorage: { multiGet: nothing, multiSet: nothing, multiRemove: nothing },
  RNCNetInfo: {
    addListener() {},
    removeListeners() {},
    configure() {},
    getCurrentState: async () => ({ type: 'wifi', isConnected: true, details: {} }),
  },
  RNCSafeAreaContext: {
    getConstants: () => ({
      initialWindowMetrics: { insets: { top: 44, left: 0, right: 0, bottom: 34 }, frame },
    }),
  },
  RNSModule: {},
  SourceCode: quiet(),
  StatusBarManager: quiet(),
  XeltoAppInfoModule: { getVersionName: async () => '3.14.76' },
  XeltoMessaging: null,
  XeltoRecordingRuntime: null,
  // Other names for what has one here already.
  NativeModulesProxy: null,
  NativeUnimoduleProxy: null,
  PlatformLocalStorage: null,
  RNC_AsyncSQLiteDBStorage: null,
};
