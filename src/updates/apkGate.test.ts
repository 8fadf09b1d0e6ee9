/*
 * Runs the gate on fake timers and checks when it asks for a version and when it lets the update
 * show. Both check functions are replaced by one that counts its calls and returns answer, and the
 * gate's callback keeps the latest state in shown. Tests start the gate with open, change answer
 * as they go and move the clock with pass.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { provideRecordingStatus } from '#/backend/services/restartHolds';
import type { NetworkState } from '#/platform/network';
import { closedGate, type GateState, startApkGate } from './apkGate';
import type { ApkVersionCheck, ApkVersionReply } from './apkVersion';
import * as apkVersion from './apkVersion';

/**
 * Hoisted because the mock factories run before the rest of this module. The gate's own listeners
 * replace these empty setters when it subscribes, so a test can then play the phone.
 */
const phone = vi.hoisted(() => ({
  setActive: (_active: boolean) => {},
  setNetwork: (_state: NetworkState) => {},
}));
vi.mock('#/platform/appState', () => ({
  isAppActive: () => true,
  subscribeAppActive: (listener: typeof phone.setActive) => {
    phone.setActive = listener;
    return () => undefined;
  },
}));
vi.mock('#/platform/network', () => ({
  subscribeNetwork: (listener: typeof phone.setNetwork) => {
    phone.setNetwork = listener;
    return () => undefined;
  },
}));
vi.mock('./otaUpdates', () => ({}));

let answer: ApkVersionCheck;
let checks: number;
let shown: GateState;
let gate: ReturnType<typeof startApkGate>;

const offer = (changes: Partial<ApkVersionReply> = {}) => {
  const result = { needs_update: true, is_force: false, latest_version: '3.15.0', ...changes };
  answer = { result, currentVersion: '3.14.76' };
};
/**
 * The async form lets promises settle between timers; pass(0) moves no time and just lets a check
 * under way finish.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

beforeEach(() => {
  vi.useFakeTimers();
  checks = 0;
  shown = closedGate;
  offer();
  const check = async () => {
    checks += 1;
    return answer;
  };
  vi.spyOn(apkVersion, 'checkApkUpdateOnce').mockImplementation(check);
  vi.spyOn(apkVersion, 'refreshApkVersionCheck').mockImplementation(check);
});
afterEach(() => {
  gate.stop();
  provideRecordingStatus(() => 'idle');
  vi.useRealTimers();
});

function open() {
  gate = startApkGate((state) => {
    shown = state;
  });
  return pass(0);
}

test('a dismissed version stays away until a newer one comes', async () => {
  await open();
  expect(shown).toMatchObject({ visible: true, currentVersion: '3.14.76' });
  gate.dismiss();
  expect(shown.visible).toBe(false);
  await pass(60);
  // One check at the start and one from the poll at 60 seconds, which again brings the dismissed
  // 3.15.0.
  expect(checks).toBe(2);
  expect(shown.visible).toBe(false);
  offer({ latest_version: '3.15.1' });
  await pass(60);
  expect(shown.visible).toBe(true);

  offer({ needs_update: false });
  await pass(60);
  expect(shown).toMatchObject({ visible: false, reply: null });
});

test('failed checks are repeated after longer and longer pauses', async () => {
  answer = null;
  await open();
  const times: number[] = [];
  for (let second = 1, before = checks; second <= 59; second += 1, before = checks) {
    await pass(1);
    if (checks > before) times.push(second);
  }
  // The failure at 0 is repeated after 10 seconds and the next one 20 seconds later. The third
  // pause is 40 seconds and would end at 70, past this window.
  expect(times).toEqual([10, 30]);
  expect(shown.reply).toBeNull();

  // A success in between, and the next failure starts over.
  offer();
  // This reaches the poll at 60 seconds, whose success sets the pause back to 10. The poll at 120
  // fails, so the next check is due at 130.
  await pass(1);
  answer = null;
  await pass(60);
  const before = checks;
  await pass(10);
  expect(checks).toBe(before + 1);
});

test('it checks on return to the app and to the network, never in the background', async () => {
  await open();
  phone.setNetwork({ connected: false, reachable: null });
  phone.setNetwork({ connected: true, reachable: false });
  phone.setActive(false);
  phone.setNetwork({ connected: true, reachable: true });
  await pass(120);
  expect(checks).toBe(1);
  phone.setActive(true);
  await pass(0);
  expect(checks).toBe(2);
  phone.setNetwork({ connected: false, reachable: null });
  // A reachable of null counts as online; just false counts as offline.
  phone.setNetwork({ connected: true, reachable: null });
  await pass(0);
  expect(checks).toBe(3);
});

test('even a forced update waits for the end of a recording', async () => {
  let status = 'recording';
  provideRecordingStatus(() => status);
  offer({ needs_update: false, is_force: true });
  await open();
  expect(shown).toMatchObject({ visible: false, reply: { is_force: true } });
  // No check succeeds from here on, so the sheet can appear only because the poll runs update
  // again before it checks.
  answer = null;
  status = 'finished';
  await pass(60);
  expect(shown.visible).toBe(true);
});

test('nothing is shown any more once it has stopped', async () => {
  const opening = open();
  gate.stop();
  await opening;
  await pass(120);
  // The very same object as at the start shows that the callback was never called, although the
  // first check came back after the stop.
  expect(shown).toBe(closedGate);
  expect(checks).toBe(1);
});
