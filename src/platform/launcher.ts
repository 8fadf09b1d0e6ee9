/**
 * What the app and its native launcher tell each other, through small text files in the folder of
 * a script bundle that was installed over the air (`<documents>/ota`).
 *
 * The launcher decides at every start of the script, a restart included, before any script runs:
 *
 * 1. It writes the version name of the installed package into `nativeVersion`.
 * 2. It runs the package's own script when the folder holds no `bundle`, when `baseline` isn't the
 *    package's own major and minor number, when `version` isn't above the package's own version,
 *    or when `rejected` is there. In a build with the publisher's key it also does so unless
 *    `signature` has one that was made with that key for this version and baseline.
 * 3. When `starts` stands at 2, it writes `rejected` and runs the package's own script, which then
 *    clears the folder and never takes that version again.
 * 4. Otherwise it runs `bundle`. If the user opened the app, it first raises `starts` by one; the
 *    app deletes that file once a screen has stood for a while. A start in the background, for a
 *    push message, has no screen and isn't counted.
 *
 * A package without a launcher always runs its own script. The app learns that from the first bundle
 * that it installs there, and installs no other.
 */
export const launcherFiles = {
  bundle: 'app.bundle',
  /** The version name of the installed package; only the launcher writes it. */
  nativeVersion: '.native_version',
  /** Major and minor number of the native build that the bundle was made for. */
  baseline: '.native_baseline',
  /** The packed version of the bundle. */
  version: '.bundle_version',
  /** The packed version again, once everything about the bundle is in its place. */
  committed: '.activation_committed',
  /** JSON of what the publisher signed, and the signature; absent from unsigned bundles. */
  signature: '.signature',
  /** How often the bundle was started since the app last stood. */
  starts: '.start_count',
  /** Left by the launcher when it gave up on the bundle. */
  rejected: '.start_rejected',
} as const;
