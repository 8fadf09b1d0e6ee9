// @vitest-environment node
import { ed25519 } from '@noble/curves/ed25519.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { holdRestart, provideRecordingStatus } from '#/backend/services/restartHolds';
import { toBase64 } from '#/platform/base64';
import { sha256Hex } from '#/platform/hash';
import { type Answer, type Bench, bundleArchive, openBench } from './otaBench.fixture';
import { formatOtaVersionLabel } from './otaEngine';

vi.mock('./otaVersion', async (original) => ({
  ...(await original<object>()),
  APK_VERSION_NAME: '3.14.76',
}));

let bench: Bench;
let recording = 'idle';

beforeEach(async () => {
  recording = 'idle';
  provideRecordingStatus(() => recording);
  bench = await openBench();
});
afterEach(() => bench.close());

const newer = bundleArchive('script 80');
const messages = () => bench.log.error.mock.calls.map(([, message]) => message);

test('a newer bundle is fetched, installed and started, then known as current', async () => {
  bench.offer('31480', newer, { mandatory: 1 });
  const engine = bench.start();
  expect(await engine.checkOtaUpdateStatus()).toMatchObject({
    kind: 'update_available',
    currentVersion: 31476,
    serverVersion: 31480,
    mandatory: true,
  });
  await engine.checkForUpdates();
  expect(await bench.bundle()).toBe('script 80');
  expect(bench.restart).toHaveBeenCalledOnce();

  const restarted = bench.start();
  expect(await restarted.checkOtaUpdateStatus()).toEqual({
    kind: 'up_to_date',
    currentVersion: 31480,
    serverVersion: 31480,
  });
  expect(Object.fromEntries(bench.values)).toEqual({
    ota_bundle_version: 31480,
    ota_native_baseline: '3.14',
  });
  expect(await restarted.getInstalledOtaLabel()).toBe('3.14.80');
  expect((await bench.files.list(bench.files.documents)).sort()).toEqual(['ota']);
});

test('labels', async () => {
  expect([0, 31476].map(formatOtaVersionLabel)).toEqual(['—', '3.14.76']);
  expect(await bench.start().getInstalledOtaLabel()).toBe('3.14.76');
});

const reply = (value: unknown): Answer => ({ body: JSON.stringify(value) });
test.each([
  ['the running version', reply({ bundle_version: 31476, url: 'x' }), 'up_to_date', []],
  [
    'another baseline',
    reply({ bundle_version: 31500, url: 'x' }),
    'baseline_mismatch',
    ['Baseline mismatch: APK 3.14.76, server 3.15.0'],
  ],
  ['no address', reply({ bundle_version: 31480 }), 'unavailable', ['Invalid version payload']],
  [
    'no number',
    reply({ bundle_version: 'x', url: 'x' }),
    'unavailable',
    ['Invalid version payload'],
  ],
  ['an error', { status: 503 }, 'unavailable', ['Version request HTTP 503']],
  [
    'silence',
    { stalls: true },
    'unavailable',
    ['Version request failed', 'Version request HTTP network'],
  ],
])('a server that offers %s', async (_, answer: Answer, kind, errors) => {
  if (answer.stalls) bench.shortened.add(15_000);
  bench.answerCheck(answer);
  const engine = bench.start();
  expect((await engine.checkOtaUpdateStatus()).kind).toBe(kind);
  await engine.checkForUpdates();
  // Reported once, however often it is checked.
  expect(messages()).toEqual(errors);
  expect(bench.restart).not.toHaveBeenCalled();
});

test.each([
  ['part of the file', { status: 206, body: newer }, 'commit', 2],
  ['nothing', { body: '' }, 'commit', 2],
  ['silence', { stalls: true }, 'commit', 2],
  ['an archive without its end', { body: newer.slice(0, -1) }, 'download', 1],
  ['a page instead of an archive', { body: '<html>' }, 'download', 1],
])('a download that brings %s leaves the bundle in place', async (_, answer, reason, downloads) => {
  const engine = await bench.startWithBundle();
  const before = bench.downloads();
  if ('stalls' in answer) bench.shortened.add(60_000);
  bench.offer(31480, answer);
  expect(await engine.installOtaUpdate()).toEqual({ ok: false, reason });
  expect(bench.downloads() - before).toBe(downloads);
  expect(await bench.bundle()).toBe('script 77');
  expect(await engine.getInstalledOtaLabel()).toBe('3.14.77');
});

test('an archive that fails is left alone for longer and longer, but not by the user', async () => {
  const other = bundleArchive('');
  // The same archive, its bundle under another name.
  const text = new TextDecoder('latin1').decode(other).replaceAll('app.bundle', 'app_bundle');
  bench.offer(
    31480,
    Uint8Array.from(text, (letter) => letter.charCodeAt(0)),
  );
  const engine = bench.start();
  const downloadsAfter = async (minutes: number) => {
    bench.clock += minutes * 60_000;
    await engine.checkForUpdates();
    return bench.downloads();
  };
  expect(await downloadsAfter(0)).toBe(1);
  expect(messages()).toEqual(['app.bundle is missing after the staging unzip']);
  expect(await downloadsAfter(14)).toBe(1);
  expect(await downloadsAfter(2)).toBe(2);
  expect(await downloadsAfter(16)).toBe(2);
  expect(await engine.installOtaUpdate()).toEqual({ ok: false, reason: 'commit' });
  expect(bench.downloads()).toBe(3);
});

test('the launcher counts anew once the script has stood, or its user has left', async () => {
  const starts = () => bench.exists('ota/.start_count');
  await bench.startWithBundle();
  for (const leave of [true, false]) {
    if (!leave) bench.shortened.add(10_000);
    await bench.write('ota/.start_count', '2');
    const stop = bench.start().startOtaUpdateResilience();
    if (leave) {
      expect(await starts()).toBe(true);
      bench.setActive(false);
    }
    await vi.waitFor(async () => expect(await starts()).toBe(false));
    stop();
  }
});

test('no restart while something would be lost; the user is offered it later', async () => {
  bench.offer(31480, newer);
  const engine = bench.start();
  const release = holdRestart();
  await engine.checkForUpdates();
  expect(await bench.bundle()).toBe('script 80');
  expect(await engine.restartForPendingOta()).toBe(false);
  release();

  await engine.checkForUpdates();
  expect(bench.restart).not.toHaveBeenCalled();
  expect(await engine.checkOtaUpdateStatus()).toEqual({
    kind: 'pending_restart',
    serverVersion: 31480,
  });
  expect(await engine.installOtaUpdate({ restartImmediately: false })).toMatchObject({ ok: true });
  expect(await engine.restartForPendingOta()).toBe(true);
  expect(bench.restart).toHaveBeenCalledOnce();
});

test('a recording is neither disturbed nor restarted', async () => {
  bench.offer(31480, newer);
  const engine = bench.start();
  for (recording of ['preparing', 'recording', 'paused']) {
    await engine.checkForUpdates();
    expect(await engine.installOtaUpdate()).toEqual({ ok: false, reason: 'busy' });
    expect(await engine.restartForPendingOta()).toBe(false);
  }
  expect(bench.requests).toEqual([]);
});

test('in the background the restart waits, and nothing else is installed meanwhile', async () => {
  bench.offer(31480, newer);
  bench.setActive(false);
  const engine = bench.start();
  const check = engine.checkForUpdates();
  await vi.waitFor(async () => expect(await bench.bundle()).toBe('script 80'));
  expect(await engine.checkOtaUpdateStatus()).toEqual({ kind: 'skipped', reason: 'busy' });
  expect(await engine.installOtaUpdate()).toEqual({ ok: false, reason: 'busy' });
  expect(bench.restart).not.toHaveBeenCalled();
  bench.setActive(true);
  await check;
  expect(bench.restart).toHaveBeenCalledOnce();
});

test('a bundle that is awaited but missing restarts the app once, not at every start', async () => {
  await bench.startWithBundle();
  bench.offer(31480, newer);
  bench.values.set('ota_pending_restart_version', 31480);
  await bench.start().checkForUpdates();
  expect(bench.downloads()).toBe(1);
  expect(bench.restart).toHaveBeenCalledOnce();
  await bench.start().checkForUpdates();
  expect(await bench.bundle()).toBe('script 80');
});

const secretKey = new Uint8Array(32).fill(7);
const publicKey = toBase64(ed25519.getPublicKey(secretKey));
const sha256 = sha256Hex(newer);
const sign = (text: string) => toBase64(ed25519.sign(new TextEncoder().encode(text), secretKey));
const signature = sign(`31480\n3.14\n${sha256}`);
test.each([
  ['signed, wherever it lies', { sha256, signature }, { hosts: [] }, true],
  ['unsigned', {}, {}, false],
  ['unsigned with its digest', { sha256 }, {}, false],
  ['signed for another version', { sha256, signature: sign(`31479\n3.14\n${sha256}`) }, {}, false],
  ['signed without its digest', { signature }, {}, false],
  ['sent over plain http', { sha256, signature }, { plainHttp: false }, false],
  ['unsigned, in a build without a key, from the server', {}, { publicKey: '' }, true],
  ['another file than announced', { sha256: sha256Hex('other') }, { publicKey: '' }, false],
])('a bundle that is %s', async (_, more, rules, accepted) => {
  bench.offer(31480, newer, more);
  const trust = { publicKey, hosts: [bench.host], plainHttp: true, ...rules };
  const engine = bench.start({ trust });
  expect((await engine.installOtaUpdate()).ok).toBe(accepted);
  expect(await bench.bundle()).toBe(accepted ? 'script 80' : null);
});

test('a build without a key takes nothing from a host it doesn’t know', async () => {
  for (const url of [
    'https://evil.example/a.zip',
    `https://${bench.host}@evil.example/a.zip`,
    `https://evil.example\\@${bench.host}/a.zip`,
    `https://${bench.host}.evil.example/a.zip`,
  ]) {
    bench.offer(31480, newer, { url });
    expect(await bench.start().installOtaUpdate()).toEqual({ ok: false, reason: 'commit' });
  }
  expect(bench.log.error.mock.calls[0]).toEqual([
    'OTA',
    'Bundle refused: Its host is not one of those that send updates',
    'evil.example',
  ]);
  expect(bench.log.log).not.toHaveBeenCalled();
});

test('a build without a key isn’t led on to a host it doesn’t know', async () => {
  const elsewhere = bench.host.replace('127.0.0.1', 'localhost');
  const location = `http://${elsewhere}/other.zip`;
  bench.offer(31480, { status: 302, location }, { url: `http://${bench.host}/bundle.zip` });
  bench.answers['/other.zip'] = { body: newer };
  const install = (hosts: string[]) =>
    bench.start({ trust: { hosts, plainHttp: true } }).installOtaUpdate();
  expect(await install([bench.host])).toEqual({ ok: false, reason: 'commit' });
  expect(await bench.bundle()).toBeNull();
  expect((await install([bench.host, elsewhere])).ok).toBe(true);
});

test('occasions to check are merged', async () => {
  bench.answerCheck(reply({ bundle_version: 31476, url: 'x' }));
  bench.shortened.add(60_000);
  const stop = bench.start().startOtaUpdateResilience();
  /** Waits until so many checks are over, then a while for one too many. */
  const checks = async (count: number) => {
    await vi.waitFor(() => expect(bench.log.log).toHaveBeenCalledTimes(count));
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(bench.checks()).toBe(count);
  };
  bench.reportNetwork(false);
  bench.reportNetwork(true, false);
  await checks(0);
  for (let report = 0; report < 5; report += 1) bench.reportNetwork(true);
  await checks(1);
  bench.setActive(true);
  await checks(1);

  bench.clock += 60_000;
  bench.answerCheck({ status: 503 });
  bench.setActive(true);
  await checks(2);
  // One that found no server is made up for as soon as the minute is over.
  bench.reportNetwork(true);
  await checks(2);
  bench.clock += 60_000;
  await checks(3);

  stop();
  bench.clock += 60_000;
  bench.reportNetwork(true);
  bench.setActive(true);
  await checks(3);
});

test('only Android replaces its script', async () => {
  bench.offer(31480, newer);
  const engine = bench.start({ android: false });
  engine.startOtaUpdateResilience()();
  await engine.checkForUpdates();
  expect(await engine.checkOtaUpdateStatus()).toEqual({ kind: 'skipped', reason: 'ios' });
  expect(await engine.installOtaUpdate()).toEqual({ ok: false, reason: 'skipped' });
  expect(bench.requests).toEqual([]);
});
