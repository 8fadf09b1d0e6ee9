import type { Modules } from './nativeObjects.ts';

/** React Native calls its own modules as its release has them: what isn't listed does nothing. */
export const quiet = (answers: object = {}): object =>
  new Proxy(answers, {
    has: () => true,
    get: (_, key) => (Object.hasOwn(answers, key) ? Reflect.get(answers, key) : () => ({})),
  });

const no = (answer: (value: boolean) => void) => answer(false);

type Rows = [key: string, text: string][];
type Answer = (error: null, rows?: [key: string, text: string | null][]) => void;
const kept = new Map<string, string>();
const asyncStorage = {
  multiGet: (keys: string[], answer: Answer) =>
    answer(
      null,
      keys.map((key) => [key, kept.get(key) ?? null]),
    ),
  multiSet(rows: Rows, answer: Answer) {
    for (const [key, text] of rows) kept.set(key, text);
    answer(null);
  },
  multiRemove(keys: string[], answer: Answer) {
    for (const key of keys) kept.delete(key);
    answer(null);
  },
};

/** Questions of the system, each answered by its main button. */
export const dialogs: (() => void)[] = [];
const PRESSED = 'buttonClicked';
const MAIN = -1;
type AndroidAnswer = (action: string, button: number) => void;
type IPhoneAnswer = (button: number) => void;
type IPhoneButtons = { buttons?: object[] };
const size = { width: 390, height: 844, scale: 3, fontScale: 1 };
const frame = { x: 0, y: 0, ...size };

/** Every movement is over at once. */
type Movement = [animation: number, node: number, config: object, ended: (end: object) => void];
const animated = quiet({
  queueAndExecuteBatchedOperations: undefined,
  startAnimatingNode: (...[, , , ended]: Movement) => setTimeout(() => ended({ finished: true })),
});

const stores = new Map<string, Map<string, string>>();
/** What react-native-mmkv finds in the phone's global object. */
export const keyValues = {
  createHybridObject: () => ({
    existsMMKV: () => false,
    createMMKV: ({ id }: { id: string }) => {
      const rows = stores.get(id) ?? new Map<string, string>();
      stores.set(id, rows);
      return {
        checkContentChanged() {},
        getString: (key: string) => rows.get(key),
        set: rows.set.bind(rows),
      };
    },
  }),
};

/** Modules of React Native, of packages written for it alone, and of the app itself. */
export const reactNativeModules: Modules = {
  AccessibilityInfo: quiet({ isReduceMotionEnabled: no }),
  AccessibilityManager: quiet({ getCurrentReduceMotionState: no }),
  AlertManager: {
    alertWithArgs: ({ buttons = [] }: IPhoneButtons, answer: IPhoneAnswer) =>
      dialogs.push(() => answer(buttons.length - 1)),
  },
  AppState: quiet({ getConstants: () => ({ initialAppState: 'active' }) }),
  Appearance: quiet({ getColorScheme: () => 'light' }),
  BlobModule: quiet(),
  DeviceInfo: quiet({
    getConstants: () => ({ Dimensions: { window: size, windowPhysicalPixels: size } }),
  }),
  DialogManagerAndroid: {
    getConstants: () => ({ buttonClicked: PRESSED, buttonPositive: MAIN }),
    showAlert: (_: object, __: unknown, answer: AndroidAnswer) =>
      dialogs.push(() => answer(PRESSED, MAIN)),
  },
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
  RNCAsyncStorage: asyncStorage,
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
  Vibration: { vibrate() {} },
  XeltoAppInfoModule: { getVersionName: async () => '3.14.76' },
  XeltoMessaging: null,
  XeltoRecordingRuntime: null,
  // Other names for what has one here already.
  NativeModulesProxy: null,
  NativeUnimoduleProxy: null,
  PlatformLocalStorage: null,
  RNC_AsyncSQLiteDBStorage: null,
};
