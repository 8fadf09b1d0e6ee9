import { readFileSync } from 'node:fs';
import { createContext, Script } from 'node:vm';
import { dateOf, now } from './clock.ts';
import { type Modules, NativeObject, SharedObject, standIns } from './nativeObjects.ts';
import type { Presence } from './presence.ts';
import { quiet } from './reactNativeModules.ts';
import type { Screen } from './screen.ts';
import type { Fail, Settings, System, Tell } from './system.ts';
import { createTimers } from './timers.ts';

type Module = Record<string, (...args: unknown[]) => void>;

const compiled = new Map<System, Script>();

/** Reading it takes longer than running it. */
function scriptOf(system: System): Script {
  const known = compiled.get(system);
  if (known) return known;
  const { fileMetadata } = JSON.parse(readFileSync('dist/phones/metadata.json', 'utf8'));
  const filename = `dist/phones/${fileMetadata[system].bundle}`;
  const script = new Script(readFileSync(filename, 'utf8'), { filename });
  compiled.set(system, script);
  return script;
}

/** How native modules reach the script. */
export interface ScriptCalls {
  tell: Tell;
  /** One that goes on without any screen. */
  startTask: (name: string) => void;
}

interface Host {
  system: System;
  settings: Settings;
  screen: Screen;
  presence: Presence;
  chance: () => number;
  fail: Fail;
  /** What the package for small values finds in the phone's global object. */
  hybridObjects: object;
  modules: (calls: ScriptCalls) => Modules;
  restart: () => void;
}

/** Runs the bundle as the phone's host does. */
export function startScript({ system, settings, screen, presence, ...host }: Host) {
  const { chance, fail } = host;
  const failWith = (error: unknown) => fail(String((error as Error | null)?.stack ?? error));
  const timers = createTimers(presence);

  /** What the script lets the phone call. */
  const callable: Record<string, () => Module> = {};
  let ended = false;
  const tell: Tell = (event, about) =>
    presence.whenAwake(() => {
      if (!ended) callable.RCTDeviceEventEmitter?.().emit?.(event, about);
    });

  const startTask = (name: string) => callable.AppRegistry?.().startHeadlessTask?.(1, name);
  const install = () => void Object.assign(phone, { NitroModulesProxy: host.hybridObjects });
  /** It has its turn also while timers stand still. */
  const requestIdleCallback = (work: (idle: object) => void) =>
    setTimeout(() => ended || work({ didTimeout: false, timeRemaining: () => 20 }));
  const modules = standIns(
    {
      ...host.modules({ tell, startTask }),
      NativeIdleCallbacksCxx: quiet({ requestIdleCallback }),
      NitroModules: { install },
    },
    fail,
  );

  process.env.TZ = settings.zone;
  const phone = createContext({
    ...timers.globals,
    ...{ TextEncoder, TextDecoder, atob, btoa, chance },
    Date: dateOf(() => settings.dateOffMs),
    performance: { now },
    requestAnimationFrame: (draw: (time: number) => void) =>
      timers.globals.setTimeout(() => draw(now()), 16),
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
    nativeFabricUIManager: screen.begin(),
    nativeModuleProxy: modules,
    expo: {
      modules,
      EventEmitter: NativeObject,
      NativeModule: NativeObject,
      SharedObject,
      uuidv4: () =>
        `00000000-0000-4000-8000-${String(Math.floor(chance() * 1e12)).padStart(12, '0')}`,
      reloadAppAsync: async () => host.restart(),
      getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
    },
  });
  new Script('globalThis.global = globalThis; Math.random = chance').runInContext(phone);
  scriptOf(system).runInContext(phone);

  return {
    tell,
    open: () =>
      callable.AppRegistry?.().runApplication?.('Xelto', { rootTag: 1, initialProps: {} }),
    modules: modules as Record<string, NativeObject>,
    end() {
      ended = true;
      timers.end();
    },
  };
}
