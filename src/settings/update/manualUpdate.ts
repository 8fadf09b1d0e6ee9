/*
 * Looks for an update when the user asks and turns the finding into one toast, alert or offer. A
 * newer package goes first and ends the check; otherwise the state of the scripts decides.
 * Downloading and restarting hang on the buttons of alerts, so they run after `checkForUpdate` has
 * returned and report by themselves, through toasts and the callbacks of the row.
 */
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { systemAlert } from '#/platform/alert';
import { Toaster } from '#/shell/chrome/Toaster';
import { offerApkUpdate } from '#/updates/apkGate';
import { type ApkVersionCheck, checkManualAppUpdate } from '#/updates/apkVersion';
import { formatOtaVersionLabel } from '#/updates/otaEngine';
import { installOtaUpdate, restartForPendingOta } from '#/updates/otaUpdates';

/** What the button shows of the work. */
interface ShownUpdate {
  /** The version of the installed package, once it is known. */
  installed: (version: string) => void;
  installing: (running: boolean) => void;
}

const fail = (text: TextKey) =>
  Toaster({ type: 'error', text1: t(text), text2: t('appUpdate.connection') });

/**
 * `unreachable` changes the tone and the title; the installed version is told either way.
 */
const sayUpToDate = (version: string, unreachable = false) =>
  Toaster({
    type: unreachable ? 'error' : 'success',
    text1: t(unreachable ? 'appUpdate.unreachable' : 'appUpdate.upToDate'),
    text2: t('appUpdate.installed', { p0: version }),
  });

const askToRestart = () =>
  systemAlert(t('appUpdate.ready'), t('appUpdate.restartQuestion'), [
    { text: t('native.nbae3fdab589d'), cancel: true },
    {
      text: t('appUpdate.restart'),
      // Nobody waits for a button's handler, so a rejection has to be caught here to be heard of.
      onPress: () =>
        void restartForPendingOta().catch(() =>
          Toaster({ type: 'error', text1: t('appUpdate.restartFailed') }),
        ),
    },
  ]);

async function installAvailableOta({ installing }: ShownUpdate): Promise<void> {
  installing(true);
  // The new scripts don't start by themselves: `askToRestart` leaves the moment to the user.
  const { ok } = await installOtaUpdate({ restartImmediately: false });
  installing(false);
  if (ok) askToRestart();
  else fail('appUpdate.downloadFailed');
}

/**
 * Without a package check there is no version to name, so this is a failure even where the scripts
 * are up to date.
 */
function sayNoPackage(check: ApkVersionCheck, unreachable: boolean, show: ShownUpdate): void {
  if (!check) return void fail('appUpdate.checkFailed');
  show.installed(check.currentVersion);
  sayUpToDate(check.currentVersion, unreachable);
}

/** Looks for a newer package and then for newer scripts, and offers what it finds. */
export async function checkForUpdate(show: ShownUpdate): Promise<void> {
  const found = await checkManualAppUpdate();
  if (found.kind === 'apk') {
    show.installed(found.check.currentVersion);
    // When the offer isn't taken up, a toast says that it comes after the recording.
    if (!offerApkUpdate(found.check)) {
      Toaster({ type: 'info', text1: t('appUpdate.afterRecording') });
    }
    return;
  }
  const { apkCheck, otaStatus } = found;
  // Only a skip for 'busy' is told as a running update; one for another reason goes on to
  // `sayNoPackage`.
  if (otaStatus.kind === 'skipped' && otaStatus.reason === 'busy') {
    Toaster({ type: 'info', text1: t('appUpdate.running') });
  } else if (otaStatus.kind === 'pending_restart') askToRestart();
  else if (otaStatus.kind === 'update_available') {
    const p0 = formatOtaVersionLabel(otaStatus.serverVersion);
    systemAlert(t('appUpdate.available'), t('appUpdate.question', { p0 }), [
      { text: t('native.nfa7af603d430'), cancel: true },
      { text: t('appUpdate.download'), onPress: () => void installAvailableOta(show) },
    ]);
  } else sayNoPackage(apkCheck, otaStatus.kind === 'unavailable', show);
}
