import { readFileSync } from 'node:fs';
import { createContext, runInContext } from 'node:vm';
import { expoModules } from './expoModules.ts';
import { type Fail, NativeObject, SharedObject, standIns } from './nativeObjects.ts';
import { type Ask, type System, sendRequest, type Tell } from './networking.ts';
import { keyValues, quiet, reactNativeModules } from './reactNativeModules.ts';
import type { Screen } from './screen.ts';

const timers = { setTimeout, clearTimeout, setInterval, clearInterval };
const encoders = { TextEncoder, TextDecoder, atob, btoa };

type Module = Record<string, (...args: unknown[]) => void>;

/** Runs the bundle as the phone's host does, and opens the app. */
export function startScript(system: System, screen: Screen, ask: Ask, fail: Fail): void {
  const failWith = (error: unknown) => fail(String((error as Error | null)?.stack ?? error));
  process.on('uncaughtException', failWith);
  process.on('unhandledRejection', failWith);

  /** What the script lets the phone call. */
  const callable: Record<string, () => Module> = {};
  const tell: Tell = (event, args) => callable.RCTDeviceEventEmitter?.().emit?.(event, args);

  const native = standIns(
    {
      ...reactNativeModules,
      ...expoModules,
      Networking: quiet({ sendRequest: sendRequest(system, ask, tell) }),
      NitroModules: { install: () => void Object.assign(phone, { NitroModulesProxy: keyValues }) },
    },
    fail,
  );

  const phone = createContext({
    ...timers,
    ...encoders,
    performance,
    requestAnimationFrame: (draw: (time: number) => void) =>
      setTimeout(() => draw(performance.now()), 16),
    cancelAnimationFrame: clearTimeout,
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
}
