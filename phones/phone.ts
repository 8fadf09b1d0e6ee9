import { expect, onTestFinished } from 'vitest';
import type { Peer } from '../sandbox/radio/peer.ts';
import { startSandbox } from '../sandbox/server.ts';
import { signedInAs } from '../sandbox/testClient.ts';
import { alertModules } from './device/alerts.ts';
import { chanceOf } from './device/chance.ts';
import { HOME_ZONE, pass, restartClock } from './device/clock.ts';
import { createDatabases } from './device/databases.ts';
import { otherExpoModules } from './device/expoModules.ts';
import { createFiles } from './device/files.ts';
import { intentLauncher } from './device/intents.ts';
import { createLine, downloads, networking } from './device/line.ts';
import { expoModules, type Modules } from './device/nativeObjects.ts';
import { type Allowed, createPermissions } from './device/permissions.ts';
import { createSky, positionModules } from './device/positions.ts';
import { createPresence } from './device/presence.ts';
import { createQuestions } from './device/questions.ts';
import { bluetoothModule, createAir } from './device/radio.ts';
import {
  type AndroidVersion,
  otherReactNativeModules,
  quiet,
} from './device/reactNativeModules.ts';
import { createScreen } from './device/screen.ts';
import { type ScriptCalls, startScript } from './device/script.ts';
import { createServices } from './device/services.ts';
import { createSmallValues } from './device/smallValues.ts';
import type { Settings, System, Tell } from './device/system.ts';
import { systemViews } from './device/systemViews.ts';
import { createTray, type Message } from './device/tray.ts';

type Sensor = 'hr' | 'power' | 'speed';

export interface Options extends Allowed {
  /** Those that the user has paired, in that order. The phone has heard them before. */
  sensors?: Partial<Record<Sensor, Peer>>;
  /** Of Android. */
  version?: AndroidVersion;
  seed?: number;
}
export type Phone = Awaited<ReturnType<typeof takePhone>>;

/** A phone with the app on it, which is open, and a server that knows its user. */
export async function takePhone(system: System, options: Options = {}) {
  const { sensors = {}, isNew = false, seed = 1, version = 14, bluetooth } = options;
  restartClock();
  const chance = chanceOf(seed);
  const sandbox = await startSandbox({ port: 0 });
  onTestFinished(() => sandbox.close());
  const ask = await signedInAs(sandbox, 'athlete');
  if (!isNew) {
    const answeredToday = { dismiss: true, timezone: 'Asia/Tehran' };
    await ask('PUT', '/mobile/me/daily-checkin/preferences', answeredToday);
  }

  /** Whatever went wrong, also where the app itself got over it. */
  const faults: string[] = [];
  const fail = (fault: string) => void faults.push(fault);
  onTestFinished(() => expect(faults).toEqual([]));

  const settings: Settings = { zone: HOME_ZONE, dateOffMs: 0 };
  const files = createFiles();
  const databases = createDatabases(files);
  const kept = createSmallValues();
  const presence = createPresence(system, (state) =>
    script.tell('appStateDidChange', { app_state: state }),
  );
  const screen = createScreen(system, fail);
  const questions = createQuestions(system, presence, fail);
  const permissions = createPermissions(system, questions, options);
  const line = createLine(sandbox.ask);
  const air = createAir(Object.values(sensors));
  air.allowed = !bluetooth;
  const paired = Object.entries(sensors).map(([type, { id, name }]) => ({ id, name, type }));
  kept.texts.set('PAIRED_SENSORS', JSON.stringify(paired));
  const sky = createSky();
  const tray = createTray(presence, (name) => script.modules[name]);
  let left = 0;

  const { BackgroundSession, backgroundActions } = createServices({
    ...{ system, presence, fail },
    // Older versions let them begin, whatever they lack.
    mayBegin: (kind) => version < 14 || (kind === 'location' ? sky.on : !bluetooth),
  });

  const modules = ({ tell, startTask }: ScriptCalls): Modules => ({
    ...otherReactNativeModules(system, version),
    ...expoModules(
      otherExpoModules(files, settings, chance),
      {
        FileSystem: files.module,
        ExpoSQLite: databases,
        ExpoSecureStore: kept.secureStore,
      },
      positionModules(sky, presence, questions, { BackgroundSession, ...permissions.forPlaces }),
      systemViews(system, questions, screen.modals.over, files),
      permissions.modules,
      tray.modules,
      intentLauncher(questions, air),
      downloads(line, files.contents),
    ),
    ...alertModules(questions, presence),
    AppState: quiet({
      getConstants: () => ({ initialAppState: presence.inFront() ? 'active' : 'background' }),
    }),
    BlePlx: bluetoothModule(system, air, presence, tell),
    DeviceEventManager: {
      invokeDefaultBackPressHandler() {
        left += 1;
      },
    },
    NativeDOMCxx: screen.places,
    HeadlessJsTaskSupport: { notifyTaskFinished: () => presence.end('task') },
    Networking: quiet(networking({ system, presence, fail, tell }, line, files.contents)),
    RNBackgroundActions: backgroundActions(startTask),
    RNCAsyncStorage: kept.asyncStorage,
    RNCNetInfo: {
      addListener() {},
      removeListeners() {},
      configure() {},
      getCurrentState: async () => line.state(),
    },
  });
  const start = () =>
    startScript({
      ...{ system, settings, screen, presence, chance, fail, modules },
      restart: () => restart(true),
      hybridObjects: kept.hybridObjects,
    });
  let script = start();
  script.open();
  function end(byItself = false): void {
    script.end();
    screen.modals.end(byItself);
    sky.stop();
    presence.forget();
    questions.open.length = 0;
  }
  function restart(byItself: boolean): void {
    end(byItself);
    script = start();
    script.open();
  }
  return {
    ...{ system, settings, ask, faults, screen, questions, presence, line, air, sky, kept, tray },
    files,
    /** The system needed the memory, or the user swiped the app away; it is opened anew. */
    restart: () => restart(false),
    /** A message comes for an app that was ended: Android starts the script without a screen. */
    receiveAlone(message: Message) {
      end();
      presence.cover('home');
      script = start();
      tray.receive(message);
    },
    /** Somebody opens the app whose script runs without a screen. */
    open() {
      script.open();
      presence.uncover('home');
    },
    tell: ((event, about) => script.tell(event, about)) as Tell,
    /** How often Android's way back led out of the app. */
    timesLeft: () => left,
    notifications: () => script.modules.ExpoNotificationsEmitter,
    pass,
  };
}
