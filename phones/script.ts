import { readFileSync } from 'node:fs';
import { createContext, runInContext } from 'node:vm';
import { expoModules } from './expoModules.ts';
import { type Fail, NativeObject, SharedObject, standIns } from './nativeObjects.ts';
import { type Ask, type System, sendRequest, type Tell } from './networking.ts';
import { keyValues, quiet, reactNativeModules } from './reactNativeModules.ts';
import type { Screen } from './screen.ts';
import { createTimers } from './timers.ts';

const encoders = { TextEncoder, TextDecoder, atob, btoa };

type Module = Record<string, (...args: unknown[]) => void>;

/** Runs the bundle as the phone's host does, and opens the app. */
export function startScript(system: System, screen: Screen, ask: Ask, fail: Fail) {
  const failWith = (error: unknown) => fail(String((error as Error | null)?.stack ?? error));
  const timers = createTimers();

  /** What the script lets the phone call. */
  const callable: Record<string, () => Module> = {};
  let ended = false;
  const tell: Tell = (event, about) => {
    if (!ended) callable.RCTDeviceEventEmitter?.().emit?.(event, about);
  };

  const native = standIns(
    {
      ...reactNativeModules,
      ...expoModules(),
      HeadlessJsTaskSupport: { notifyTaskFinished: () => timers.hold({ busy: false }) },
      RNBackgroundActions: {
        async start({ taskName }: { taskName?: string }) {
          // An iPhone only grants some time.
          if (system === 'ios') return;
          timers.hold({ busy: true });
          callable.AppRegistry?.().startHeadlessTask?.(1, taskName);
        },
        updateNotification: async () => {},
        stop: async () => {},
      },
      Networking: quiet({ sendRequest: sendRequest(system, ask, tell) }),
      NitroModules: { install: () => void Object.assign(phone, { NitroModulesProxy: keyValues }) },
    },
    fail,
  );

  const phone = createContext({
    ...timers.globals,
    ...encoders,
    performance,
    requestAnimationFrame: (draw: (time: number) => void) =>
      timers.globals.setTimeout(() => draw(performance.now()), 16),
    cancelAnimationFrame: timers.globals.clearTimeout,
    HermesInternal: { hasPromise: () => true },
    RN$Bridgeless: true,
    RN$useAlwaysAvailableJSErrorHandling: true,
    RN$handleException: (error: unknown) => {
      failWith(error);
      return true;
    },
    RN$registerCallableModule: (name: string, module: () => Module) => {
      callable[name] = module;
    },
    // The levels are those of the console: 3 is an error.
    nativeLoggingHook: (text: string, level: number) => level >= 3 && fail(text),
    __nativeComponentRegistry__hasComponent: () => true,
    nativeFabricUIManager: screen.manager,
    nativeModuleProxy: native,
    expo: {
      modules: native,
      EventEmitter: NativeObject,
      NativeModule: NativeObject,
      SharedObject,
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    },
  });
  runInContext('globalThis.global = globalThis', phone);

  const { fileMetadata } = JSON.parse(readFileSync('dist/phones/metadata.json', 'utf8'));
  const path = `dist/phones/${fileMetadata[system].bundle}`;
  runInContext(readFileSync(path, 'utf8'), phone, { filename: path });
  callable.AppRegistry?.().runApplication?.('Xelto', { rootTag: 1, initialProps: {} });
  return {
    /** Locks the phone, or unlocks it. */
    putAway(away: boolean) {
      tell('appStateDidChange', { app_state: away ? 'background' : 'active' });
      if (system === 'android') timers.hold({ away });
    },
    kill() {
      ended = true;
      timers.end();
    },
  };
}
