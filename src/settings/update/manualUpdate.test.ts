/*
 * Runs the manual update check against chosen findings and looks at what the user is told. The
 * finding comes from a spy on `checkManualAppUpdate`, while toasts, alerts and the download of
 * scripts are mocks. `toast` reads the last toast and `answer` presses a button of the last alert,
 * so a test can walk through a whole dialogue.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { loadAllTexts } from '#/locale/allTexts.fixture';
import { setRuntimeLocale } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { Toaster } from '#/shell/chrome/Toaster';
import { startApkGate } from '#/updates/apkGate';
import * as apkVersion from '#/updates/apkVersion';
import { checkForUpdate } from './manualUpdate';

/**
 * Hoisted, because `vi.mock` is moved above the imports and its factory needs these functions by
 * then.
 */
const ota = vi.hoisted(() => ({ install: vi.fn(), restart: vi.fn() }));
vi.mock('#/updates/otaUpdates', () => ({
  installOtaUpdate: ota.install,
  restartForPendingOta: ota.restart,
}));
vi.mock('#/shell/chrome/Toaster', () => ({ Toaster: vi.fn() }));
vi.mock('#/platform/alert', () => ({ systemAlert: vi.fn() }));

const reply = (needs_update: boolean) => ({
  result: { needs_update, is_force: false, latest_version: '3.15.0' },
  currentVersion: '3.14.76',
});
const find = (found: object) =>
  vi.spyOn(apkVersion, 'checkManualAppUpdate').mockResolvedValue(found as never);
const show = { installed: vi.fn(), installing: vi.fn() };
const toast = () => vi.mocked(Toaster).mock.lastCall?.[0];
/**
 * Finds the button by its English label, which is why the texts are loaded and the locale is set
 * first.
 */
const answer = (text: string) => {
  const [, , buttons = []] = vi.mocked(systemAlert).mock.lastCall ?? [];
  return buttons.find((button) => button.text === text)?.onPress?.();
};

beforeAll(async () => {
  await loadAllTexts();
  setRuntimeLocale('en');
});
beforeEach(() => {
  // `toast` and `answer` read the last call, so calls of an earlier test must not remain.
  vi.clearAllMocks();
});
afterEach(() => vi.useRealTimers());

// Scripts that are up to date don't make a success by themselves: with no package answer (null)
// the check counts as failed.
test.each<[string, object | null, string, string]>([
  ['up_to_date', reply(false), 'success', 'The app is up to date'],
  ['baseline_mismatch', reply(false), 'success', 'The app is up to date'],
  ['unavailable', reply(false), 'error', 'Could not reach the update server'],
  ['up_to_date', null, 'error', 'Could not check for updates'],
])('scripts %s, package %j', async (kind, apkCheck, type, text1) => {
  find({ kind: 'ota', apkCheck, otaStatus: { kind } });
  await checkForUpdate(show);
  expect(toast()).toMatchObject({ type, text1 });
});

test('a package that was dismissed is offered again', async () => {
  vi.spyOn(apkVersion, 'checkApkUpdateOnce').mockResolvedValue(reply(true));
  const visible: boolean[] = [];
  const gate = startApkGate((state) => visible.push(state.visible));
  await vi.waitFor(() => expect(visible).toEqual([true]));
  gate.dismiss();
  find({ kind: 'apk', check: reply(true) });
  await checkForUpdate(show);
  // Shown by the gate, dismissed, then shown again by the manual check. No toast follows, as the
  // offer was taken up by the gate.
  expect(visible).toEqual([true, false, true]);
  expect(toast()).toBeUndefined();
  gate.stop();
});

test('new scripts are downloaded and started when the user agrees', async () => {
  find({
    kind: 'ota',
    apkCheck: null,
    otaStatus: { kind: 'update_available', serverVersion: 31477 },
  });
  await checkForUpdate(show);
  // 31477 is the number given as the server's version, and reads as 3.14.77 in the question.
  expect(vi.mocked(systemAlert).mock.lastCall?.[1]).toContain('3.14.77');
  ota.install.mockResolvedValueOnce({ ok: false, reason: 'busy' });
  answer('Download');
  await vi.waitFor(() => expect(toast()?.text1).toBe('Could not download the update'));
  ota.install.mockResolvedValueOnce({ ok: true, action: 'installed' });
  // The failure brought only a toast, so the last alert is still the question and can be answered
  // again.
  answer('Download');
  await vi.waitFor(() =>
    expect(vi.mocked(systemAlert).mock.lastCall?.[0]).toBe('The update is ready'),
  );
  // The rejection must end in a toast, since nothing awaits the restart.
  ota.restart.mockRejectedValueOnce(new Error('No'));
  answer('Restart');
  await vi.waitFor(() => expect(toast()?.text1).toBe('Could not restart the app'));
});
