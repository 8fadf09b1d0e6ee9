// @vitest-environment node
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Bench, bundleArchive, dyingPhone, openBench } from './otaBench.fixture';

// The package counts as 3.14.76, so a bundle must fit baseline 3.14 and be at least 31476: 31477
// passes, 31470 is outdated and 31380 belongs to 3.13. The rest of the module stays real.
vi.mock('./otaVersion', async (original) => ({
  ...(await original<object>()),
  APK_VERSION_NAME: '3.14.76',
}));

let bench: Bench;
beforeEach(async () => {
  bench = await openBench();
});
afterEach(() => bench.close());

test('what the launcher goes by never comes from an archive', async () => {
  // Three of these names are launcher markers. prepareStagedOta deletes them from the staging
  // folder after unzipping and then writes its own, so none may show up in the exact list below.
  bench.offer(
    31480,
    bundleArchive('new', { '.native_version': '9.9.9', '.start_rejected': '', '.signature': '{}' }),
  );
  await bench.start().checkForUpdates();
  expect((await bench.files.list(`${bench.files.documents}/ota`)).sort()).toEqual([
    '.activation_committed',
    '.bundle_version',
    '.native_baseline',
    'app.bundle',
    'drawable-mdpi',
  ]);
});

test.each([
  ['an installation', false],
  ['taking one back', true],
])(
  'a phone that dies at any step of %s keeps a whole bundle',
  async (_, takesBack) => {
    // A store that loses the new version makes the installation take itself back.
    const lossy = {
      ...bench.store,
      // Without 31480 among the copies, storedVersion can't equal the new version, so
      // commitOtaInstallation returns false and install goes on to rollbackStagedOtaActivation.
      getStorageCopies: async (entry: { key: string }) =>
        (await bench.store.getStorageCopies(entry)).filter(({ value }) => value !== 31480),
    };
    // Each pass lets the phone die one step later, and the loop ends with the first pass that it
    // survives. Steps added to the installation are therefore covered without a count to maintain.
    for (let step = 0, died = true; died; step += 1) {
      // Folder and stored values are reset so that every pass starts from the same bundle, script
      // 77.
      await bench.files.remove(`${bench.files.documents}/ota`);
      bench.values.clear();
      await bench.startWithBundle();
      bench.offer(31480, bundleArchive('script 80'));
      const phone = dyingPhone(bench.files, takesBack ? lossy : bench.store, step);
      await bench.start(phone).checkForUpdates();
      died = phone.died();

      // The next start: once more cut short by one step, then undisturbed.
      await bench
        .start(dyingPhone(bench.files, bench.store, step % 3))
        .checkOtaUpdateStatus()
        .catch(() => undefined);
      // With no update to fetch, the state checked below can only come from the repair.
      bench.answerCheck({ status: 503 });
      const engine = bench.start();
      await engine.checkOtaUpdateStatus();
      const script = await bench.bundle();
      const label = await engine.getInstalledOtaLabel();
      const picture = `${bench.files.documents}/ota/drawable-mdpi/a.png`;
      // Script, label and picture must all be of one version; a new script beside an old picture
      // would be a half-finished swap. The step is on both sides only so that a failure shows
      // where the phone died.
      expect({ step, script, label, picture: await bench.files.readText(picture) }).toEqual(
        script === 'script 77'
          ? { step, script, label: '3.14.77', picture: script }
          : { step, script: 'script 80', label: '3.14.80', picture: 'script 80' },
      );
      expect(await bench.exists('ota-backup')).toBe(false);

      // A repaired phone must also still be able to install the next version.
      bench.offer(31481, bundleArchive('script 81'));
      expect(await engine.installOtaUpdate()).toEqual({ ok: true, action: 'restarted' });
      expect(await bench.bundle()).toBe('script 81');
    }
  },
  60_000,
);

/**
 * What an earlier run left behind: files by their path under the documents folder, and stored
 * values by key.
 */
interface Left {
  files: Record<string, string>;
  values?: Record<string, unknown>;
}
const bundle = { 'ota/app.bundle': 'old' };
// A null script means that the bundle was cleared, and a missing version that its stored key went
// too. Without a baseline marker the version decides: 31477 fits 3.14, 31380 doesn't, and with
// neither version nor baseline nothing fits.
test.each<[string, Left, { script: string | null; version?: number }]>([
  [
    'a swap cut short',
    {
      files: { 'ota-backup/app.bundle': 'old', 'ota/a.png': '' },
      values: { ota_bundle_version: 31477 },
    },
    { script: 'old', version: 31477 },
  ],
  [
    'a version without a bundle',
    { files: {}, values: { ota_bundle_version: 31477 } },
    { script: null },
  ],
  [
    'a bundle of another baseline',
    { files: { ...bundle, 'ota/.native_baseline': '3.13' }, values: { ota_bundle_version: 31380 } },
    { script: null },
  ],
  [
    'an unmarked bundle of another baseline',
    { files: bundle, values: { ota_bundle_version: 31380, ota_native_baseline: '3.13' } },
    { script: null },
  ],
  [
    'an unmarked bundle that fits',
    { files: bundle, values: { ota_bundle_version: 31477 } },
    { script: 'old', version: 31477 },
  ],
  ['a bundle nobody knows', { files: bundle }, { script: null }],
  [
    'a bundle older than the installed package',
    { files: { ...bundle, 'ota/.native_baseline': '3.14', 'ota/.bundle_version': '31470' } },
    { script: null },
  ],
  [
    'a marker that knows better than the store',
    {
      files: { ...bundle, 'ota/.native_baseline': '3.14', 'ota/.bundle_version': '31479' },
      values: { ota_bundle_version: 31477 },
    },
    { script: 'old', version: 31479 },
  ],
])('after %s', async (_, left, expected) => {
  for (const [path, text] of Object.entries(left.files)) await bench.write(path, text);
  for (const [key, value] of Object.entries(left.values ?? {})) bench.values.set(key, value);
  bench.answerCheck({ status: 503 });
  // Two checks at once must not take the folders from each other.
  const engine = bench.start();
  await Promise.all([engine.checkOtaUpdateStatus(), engine.checkForUpdates()]);
  expect(await bench.bundle()).toBe(expected.script);
  expect(bench.values.get('ota_bundle_version')).toBe(expected.version);
});

test('a bundle that the launcher gave up on goes and never comes back', async () => {
  const engine = await bench.startWithBundle();
  // An empty file is enough, as reconcile only asks whether the marker exists.
  await bench.write('ota/.start_rejected', '');
  expect((await engine.checkOtaUpdateStatus()).kind).toBe('up_to_date');
  await engine.checkForUpdates();
  expect(await bench.bundle()).toBeNull();
  // Failures are remembered by version, so the rejection of the earlier bundle doesn't hold back
  // 31478.
  bench.offer(31478, bundleArchive('script 78'));
  await engine.checkForUpdates();
  expect(await bench.bundle()).toBe('script 78');
});

test('a package that starts no bundles is offered none after the first', async () => {
  bench.hasLauncher = false;
  bench.offer(31480, bundleArchive('script 80'));
  await bench.start().checkForUpdates();
  expect(bench.restart).toHaveBeenCalledOnce();

  // A new engine stands for the next start. Its first look still finds bundle 31480, whose restart
  // was awaited, so the bundle is cleared and the package itself is remembered as ignoring
  // bundles.
  const engine = bench.start();
  expect((await engine.checkOtaUpdateStatus()).kind).toBe('up_to_date');
  expect(await engine.getInstalledOtaLabel()).toBe('3.14.76');
  expect(await bench.bundle()).toBeNull();
  bench.offer(31481, bundleArchive('script 81'));
  await engine.checkForUpdates();
  expect(await engine.installOtaUpdate()).toEqual({ ok: false, reason: 'skipped' });
  // The one download and the one restart both belong to 31480; the offer of 31481 caused neither.
  expect([bench.downloads(), bench.restart.mock.calls.length]).toEqual([1, 1]);
});

test('a new package that passes over an old bundle is offered the next one', async () => {
  // Being passed over counts against the package only if the pending version equals the installed
  // one. Otherwise the bundle is just cleared, and 31480 stays on offer.
  await bench.startWithBundle();
  bench.hasLauncher = false;
  bench.offer(31480, bundleArchive('script 80'));
  expect((await bench.start().checkOtaUpdateStatus()).kind).toBe('update_available');
});
