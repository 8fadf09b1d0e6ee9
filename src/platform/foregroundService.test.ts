import { beforeEach, expect, it, vi } from 'vitest';

type Task = () => () => Promise<void>;

const android = vi.hoisted(() => ({
  calls: [] as string[],
  refuses: false,
  task: undefined as undefined | Task,
  /** Of the service, which begins some time after its start was accepted. */
  state: 'stopped' as 'stopped' | 'starting' | 'running',
}));
const call = (name: string) => async (options?: { taskDesc?: string }) => {
  android.calls.push(options?.taskDesc ? `${name} ${options.taskDesc}` : name);
};
const backgroundActions = {
  async start(options: object) {
    await call('start')(options);
    if (android.refuses) throw new Error('refused');
    android.state = 'starting';
    setTimeout(() => {
      android.state = 'running';
      void android
        .task?.()()
        .then(() => android.calls.push('asleep'));
    }, 5);
  },
  updateNotification: call('update'),
  async stop() {
    await call(android.state === 'starting' ? 'crash' : 'stop')();
    android.state = 'stopped';
  },
};
vi.mock('./device', () => ({ platformName: 'android' }));
vi.mock('./nativeModules', () => ({ ownNativeModule: () => backgroundActions }));
vi.mock('expo-location/next', () => ({
  Location: {
    ensureBackgroundSessionStarted: call('positions'),
    stopBackgroundSession: call('no positions'),
  },
}));
vi.mock('react-native', () => ({
  AppRegistry: {
    registerHeadlessTask: (_: string, task: Task) => {
      android.task = task;
    },
  },
}));

beforeEach(() => void Object.assign(android, { calls: [], refuses: false }));

const load = () => import('./foregroundService.ts');
const text = (body: string) => ({ title: 'Recording', body });

it('runs until it is stopped, and then lets the phone sleep', async () => {
  const { endForgottenService, registerForegroundService, showForegroundService, ...service } =
    await load();
  registerForegroundService();
  expect(await showForegroundService(text('00:00'), 'location')).toBe(true);
  expect(service.isKeptAwake()).toBe(true);
  await showForegroundService(text('00:10'), 'location');
  // The screens were swiped away and opened again.
  await endForgottenService();
  await service.stopForegroundService();
  expect(android.calls).toEqual([
    'positions',
    'start 00:00',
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
  const { showForegroundService, stopForegroundService } = await load();
  android.refuses = true;
  await expect(showForegroundService(text('00:00'), 'connectedDevice')).rejects.toThrow('refused');
  android.refuses = false;
  await showForegroundService(text('00:00'), 'connectedDevice');
  // As after a recording that could not start for want of room.
  await stopForegroundService();
  expect(android.calls).toEqual([
    'start 00:00',
    'stop',
    'no positions',
    'start 00:00',
    'stop',
    'asleep',
    'no positions',
  ]);
});
