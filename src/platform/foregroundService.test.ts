/*
 * Runs the foreground service against a phone that is played here: every native call is noted in
 * `android.calls`, and the tests compare that list with its order. Time is faked, so waits of
 * minutes pass at once. The service module is loaded once and remembers its state from test to
 * test, so each test has to leave the service ended.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

type Task = () => () => Promise<void>;

/**
 * Mocks are lifted above the imports, so the state that they share has to be lifted with them.
 */
const android = vi.hoisted(() => ({
  calls: [] as string[],
  refuses: false,
  inFront: true,
  task: undefined as undefined | Task,
  /** Of the service, which begins some time after its start was accepted. */
  state: 'stopped' as 'stopped' | 'starting' | 'running',
  locationOn: true,
  /** How often the service for positions still isn't up in time. */
  late: 0,
}));
interface Options {
  taskDesc: string;
  foregroundServiceType: string[];
}
/**
 * Notes the name with the text of the notification, such as "update 00:10", or the name alone when
 * there are no options.
 */
const call = (name: string) => async (options?: Options) => {
  android.calls.push(options ? `${name} ${options.taskDesc}` : name);
};
const backgroundActions = {
  async start(options: Options) {
    // Noted before the refusal, so a refused start is in the list too.
    await call(`start ${options.foregroundServiceType}`)(options);
    if (android.refuses) throw new Error('refused');
    android.state = 'starting';
    // The start is accepted at once, but the task begins 5 ms later. "asleep" is noted when the
    // promise of the task ends, which is when nothing keeps the phone awake any more.
    setTimeout(() => {
      android.state = 'running';
      void android
        .task?.()()
        .then(() => android.calls.push('asleep'));
    }, 5);
  },
  updateNotification: call('update'),
  async stop() {
    // A stop between the accepted start and the running service is noted as "crash". No test
    // expects that word, so stopping too early fails the comparison.
    await call(android.state === 'starting' ? 'crash' : 'stop')();
    android.state = 'stopped';
  },
};
vi.mock('./device', () => ({ platformName: 'android', androidApiLevel: 34 }));
vi.mock('./appState', () => ({ isAppActive: () => android.inFront }));
vi.mock('./nativeModules', () => ({ ownNativeModule: () => backgroundActions }));
vi.mock('expo-location/next', () => ({
  Location: {
    hasLocationServicesEnabled: () => android.locationOn,
    async ensureBackgroundSessionStarted() {
      // Counts down at each try: from 1 the first try fails at 0 and the second succeeds at -1.
      // From 0 the first one succeeds.
      android.late -= 1;
      await call(android.late < 0 ? 'positions' : 'late')();
      if (android.late >= 0) throw new Error('Not in time');
    },
    stopBackgroundSession: call('no positions'),
  },
}));
vi.mock('expo', () => ({ reloadAppAsync: () => call('restart')() }));
vi.mock('./links', () => ({ noteFollowedLink: async () => undefined }));
vi.mock('./foregroundService', () => import('./foregroundService.ts'));
vi.mock('react-native', () => ({
  AppRegistry: {
    registerHeadlessTask: (_: string, task: Task) => {
      android.task = task;
    },
  },
}));

/**
 * Loaded only here, because the mock of the positions uses `call` as soon as it is built, and a
 * static import would run before `call` has its value.
 */
const service = await import('./foregroundService.ts');
const { stopForegroundService } = service;
// Hands over the task that a start runs. Without it no start would ever lead to "asleep".
service.registerForegroundService();
const text = (body: string) => ({ title: 'Recording', body });

/** Lets the phone's time pass until the service is there. */
async function showForegroundService(...asked: Parameters<typeof service.showForegroundService>) {
  let pending = true;
  const shown = service.showForegroundService(...asked).finally(() => {
    pending = false;
  });
  // A refusal may come while the loop still moves the time. This keeps it from counting as
  // unhandled; the caller gets it from the returned promise all the same.
  shown.catch(() => undefined);
  while (pending) await vi.advanceTimersByTimeAsync(5);
  return shown;
}

beforeEach(() => {
  vi.useFakeTimers();
  // The registered task stays, as it is handed over only once. `inFront` stays too, so a test that
  // changes it has to set it back.
  Object.assign(android, { calls: [], refuses: false, locationOn: true, late: 0 });
});
afterEach(() => void vi.useRealTimers());

it('runs until it is stopped, and then lets the phone sleep', async () => {
  const begun = await showForegroundService(text('00:00'), ['location', 'connectedDevice']);
  expect(begun).toEqual({ kept: true, whole: true });
  expect(service.isKeptAwake()).toBe(true);
  await showForegroundService(text('00:10'), ['location', 'connectedDevice']);
  // The screens were swiped away and opened again.
  await service.endForgottenService();
  await stopForegroundService();
  // Positions begin before the service, which then starts with the type "location" alone although
  // two were asked for. The second call only updates the notification, and ending a forgotten
  // service adds nothing while this script knows of its own.
  expect(android.calls).toEqual([
    'positions',
    'start location 00:00',
    'update 00:10',
    'stop',
    'asleep',
    'no positions',
  ]);
  // Android starts it again for an app that it ended.
  await android.task?.()();
  expect(service.isKeptAwake()).toBe(false);
});

it('leaves nothing running that did not start as a whole', async () => {
  android.refuses = true;
  const refused = showForegroundService(text('00:00'), ['connectedDevice']);
  await expect(refused).rejects.toThrow('refused');
  android.refuses = false;
  await showForegroundService(text('00:00'), ['connectedDevice']);
  // As after a recording that could not start for want of room.
  await stopForegroundService();
  // The refused start is cleared away with "stop" and "no positions", but without "asleep", since
  // its task never began. The second round has all of them.
  expect(android.calls).toEqual([
    'start connectedDevice 00:00',
    'stop',
    'no positions',
    'start connectedDevice 00:00',
    'stop',
    'asleep',
    'no positions',
  ]);
});

it('lets whoever locks the phone at once record, and begins when it is unlocked', async () => {
  Object.assign(android, { refuses: true, inFront: false });
  const locked = await showForegroundService(text('0'), ['connectedDevice']);
  // Behind a locked screen a refusal is an answer, not a failure; in front, the test before
  // expects it to be thrown.
  expect(locked).toEqual({ kept: false, whole: false });
  android.refuses = false;
  await showForegroundService(text('1'), ['connectedDevice']);
  android.inFront = true;
  await showForegroundService(text('2'), ['connectedDevice']);
  // The call with "1" left no trace: while the app isn't in front no further start is tried, even
  // though it would be accepted by now.
  expect(android.calls).toEqual(['start connectedDevice 0', 'start connectedDevice 2']);
  await stopForegroundService();
});

it('tries once more when the service for positions is late', async () => {
  android.late = 1;
  const begun = await showForegroundService(text('0'), ['location', 'connectedDevice']);
  expect(begun).toEqual({ kept: true, whole: true });
  // The phone is kept awake meanwhile.
  const expected = ['late', 'start connectedDevice 0', 'positions', 'update 0'];
  expect(android.calls).toEqual(expected);
  await stopForegroundService();
});

// Android ends an app whose service is of the type "location" when it refuses positions.
it.each([
  {
    why: 'location is off',
    phone: { locationOn: false },
    sensors: true,
    kept: true,
    first: ['start connectedDevice 0', 'update 0'],
    later: ['positions', 'update 1'],
  },
  {
    why: 'location is off and sensors are not allowed',
    phone: { locationOn: false },
    sensors: false,
    kept: false,
    first: [],
    later: ['positions', 'start location 1'],
  },
  {
    why: 'the service for positions is late twice',
    phone: { late: 2 },
    sensors: true,
    kept: false,
    first: ['late', 'start connectedDevice 0', 'late', 'update 0'],
    later: ['positions', 'update 1'],
  },
])(
  'begins what it can, and the rest later: $why',
  async ({ phone, sensors, kept, first, later }) => {
    Object.assign(android, phone);
    const types = sensors ? (['location', 'connectedDevice'] as const) : (['location'] as const);
    expect(await showForegroundService(text('0'), types)).toEqual({ kept, whole: false });
    expect(android.calls).toEqual(first);
    // Only the location has to be switched on again. Where the positions were late, two tries have
    // brought the count from 2 to 0, so the next one succeeds.
    Object.assign(android, { calls: [], locationOn: true });
    expect(await showForegroundService(text('1'), types)).toEqual({ kept: true, whole: true });
    // Only what was lacking is made up for: a service that runs already is updated, and one that
    // never began is started.
    expect(android.calls).toEqual(later);
    await stopForegroundService();
  },
);

// The last two columns are seconds: how long an upload takes, and how long the phone stays awake.
// Below 5 it is still 5, 20 stays 20, and 300 is cut off at 60.
it.each([
  ['nothing asks for time', undefined, 5],
  ['an upload is over soon', 2, 5],
  ['an upload takes a while', 20, 20],
  ['an upload stands still', 300, 60],
])('stays awake after a ride, without positions: %s', async (_, uploadS, awakeS) => {
  await showForegroundService(text('00:00'), ['location']);
  android.calls = [];
  await service.leaveForegroundService(text('Recorded'));
  expect(android.calls).toEqual(['update Recorded', 'no positions']);
  // `askForTime` is called right away, and what it returns is called when the upload is over.
  if (uploadS) setTimeout(service.askForTime(), uploadS * 1000);
  // Looks half a second before the limit and half a second after it: for 20 seconds at 19.5 and at
  // 20.5.
  await vi.advanceTimersByTimeAsync(awakeS * 1000 - 500);
  expect(service.isKeptAwake()).toBe(true);
  await vi.advanceTimersByTimeAsync(1000);
  expect(service.isKeptAwake()).toBe(false);
  expect(android.calls.slice(2)).toEqual(['stop', 'asleep']);
  // What is asked for ends in any case.
  await vi.advanceTimersByTimeAsync(300_000);
});

it('goes on for the next ride, whatever the one before has asked for', async () => {
  await showForegroundService(text('00:00'), ['location']);
  const done = service.askForTime();
  await service.leaveForegroundService(text('Recorded'));
  android.calls = [];
  // The service of the ride before still runs, so this one only updates it and brings the
  // positions back.
  await showForegroundService(text('00:00'), ['location']);
  await vi.advanceTimersByTimeAsync(10_000);
  done();
  // With the 10 seconds before, this goes well past both the 5 and the 60 seconds after which the
  // earlier ride would have let the phone sleep.
  await vi.advanceTimersByTimeAsync(100_000);
  expect(android.calls).toEqual(['positions', 'update 00:00']);
  expect(service.isKeptAwake()).toBe(true);
  await stopForegroundService();
  android.calls = [];
  // Without a recording nothing is kept awake.
  service.askForTime()();
  expect(android.calls).toEqual([]);
});

it('lets the phone sleep before the script starts anew: the next one could not end it', async () => {
  // The mock of the service gives the very module used here, so the restart sees the service that
  // this test has started.
  const { restartApp } = await import('./restart.ts');
  await showForegroundService(text('00:00'), ['location']);
  await service.leaveForegroundService(text('Recorded'));
  android.calls = [];
  await restartApp();
  // The restart has to come last: the service and the positions are ended while this script can
  // still do it.
  expect(android.calls).toEqual(['stop', 'asleep', 'no positions', 'restart']);
  android.calls = [];
  await restartApp();
  // With nothing left running, a restart makes no other call.
  expect(android.calls).toEqual(['restart']);
});
