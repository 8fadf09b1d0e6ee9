/*
 * Tests how the end of an earlier app process is reported and how the recording context is kept.
 * The device, app state and native modules are mocked around one shared `phone` object, which
 * plays the part of the system: it holds the previous exit, collects the contexts written and
 * brings the app to the front.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { APP_VERSION } from '#/backend/config';
import { DebugLogger } from '#/backend/services/logger';
import { runSignOutStep } from '#/backend/session/signOutSteps';
import { startRecordingDiagnostics, updateRecordingDiagnostics } from './recordingDiagnostics';

const DAY = 24 * 60 * 60 * 1000;

/**
 * Hoisted because the `vi.mock` factories are moved above the imports and need this object by
 * then.
 */
const phone = vi.hoisted(() => ({
  contexts: [] as string[],
  exit: null as { timestamp: number; context?: string; model?: string } | null,
  /** Returns to the app. */
  activate: (_active: boolean) => {},
}));
vi.mock('#/platform/device', async (original) => ({
  ...(await original<object>()),
  platformName: 'android',
}));
vi.mock('#/platform/appState', () => ({
  isAppActive: () => true,
  subscribeAppActive(listener: (active: boolean) => void) {
    phone.activate = listener;
    // Unsubscribing does nothing here, so the listener can still be called after `stop`, and the
    // test sees whether it then stays quiet.
    return () => undefined;
  },
}));
vi.mock('#/platform/nativeModules', () => ({
  ownNativeModule: () => ({
    setContext: async (text: string) => void phone.contexts.push(text),
    getPreviousExit: async () => phone.exit,
    // Clearing the exit lets the tests see whether it was acknowledged.
    acknowledgeExit: async () => void (phone.exit = null),
  }),
}));

const context = (r: string) => JSON.stringify({ u: 7, s: '1_7', r, t: 90, v: APP_VERSION });
/**
 * Real time for the pending promises of the mocked calls to finish.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

beforeEach(() => void Object.assign(phone, { contexts: [], exit: null }));

// The columns are status, age in days, server answer, expected reports and whether the exit is
// acknowledged. Only a 200 settles a sent report; 202 and 500 leave the exit in place. One that is
// 8 days old, finished or without a readable context is acknowledged unsent.
it.each([
  ['paused', 1, 200, 1, true],
  ['recording', 1, 202, 1, false],
  ['recording', 1, 500, 1, false],
  ['recording', 8, 200, 0, true],
  ['finished', 1, 200, 0, true],
  ['none', 1, 200, 0, true],
])(
  'reports an exit while %s, %i days ago; answered with %i',
  async (status, days, answer, reports, done) => {
    const sent = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => {
      return new Response(null, { status: answer });
    });
    const timestamp = Date.now() - days * DAY;
    // A lone bracket is broken JSON and stands for a context that can't be parsed.
    phone.exit = { timestamp, context: status === 'none' ? '[' : context(status), model: 'Pixel' };
    const stop = startRecordingDiagnostics('https://server/errors');
    phone.activate(true);
    await settle();
    expect(sent).toHaveBeenCalledTimes(reports);
    expect(phone.exit === null).toBe(done);
    stop();
    // Coming back after `stop` must not send anything more.
    phone.activate(true);
    await settle();
    expect(sent).toHaveBeenCalledTimes(reports);
    if (reports === 0) return;
    const body = JSON.parse(String(sent.mock.calls[0]?.[1]?.body));
    expect(body).toMatchObject({ tag: 'RecordingProcessExit', platform: 'android' });
    // `data` is itself a JSON string inside the body, hence the second parse. The 90 comes from
    // `t` in the context.
    expect(JSON.parse(body.data)).toMatchObject({
      user_id: 7,
      elapsed_seconds: 90,
      model: 'Pixel',
    });
  },
);

it('keeps the context for reports until the finish or the sign-out', async () => {
  const kept = vi.spyOn(DebugLogger, 'setRecordingContext');
  const stop = startRecordingDiagnostics('https://server/errors');
  const running = { u: 7, s: '1_7', r: 'recording', t: 15 } as const;
  updateRecordingDiagnostics(running);
  updateRecordingDiagnostics(running);
  // Two equal updates reach the native module once, though the logger is told both times.
  expect(phone.contexts).toEqual([JSON.stringify({ ...running, v: APP_VERSION })]);
  expect(kept).toHaveBeenCalledTimes(2);
  await runSignOutStep('analytics', { expired: false });
  expect(kept).toHaveBeenLastCalledWith(null);
  updateRecordingDiagnostics({ ...running, r: 'finished' });
  expect(kept).toHaveBeenLastCalledWith(null);
  // Sign-out and finish together add just one more native write.
  expect(phone.contexts).toHaveLength(2);
  stop();
});
