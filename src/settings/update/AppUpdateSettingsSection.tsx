/*
 * Shows a settings row with the installed version, where a press looks for an update. On the web
 * the answer is given on the spot; elsewhere the update code is loaded at the press and gets two
 * state setters, through which it changes the row while it works.
 */
import { useEffect, useState } from 'react';
import { Heading } from '#/design/text/Heading';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { platformName } from '#/platform/device';
import { Toaster } from '#/shell/chrome/Toaster';
import { SettingsMenuRow } from '#/shell/page/SettingsMenuRow';
import { APK_VERSION_NAME } from '#/updates/otaVersion';
import { MenuCard } from '../MenuCard';

const android = platformName === 'android';

/** Lets the user look for a newer version of the app. */
export function AppUpdateSettingsSection() {
  useLocale();
  const [checking, setChecking] = useState(false);
  // Apart from `checking`, because the download starts from a button of an alert, after the check
  // itself may have ended.
  const [installing, setInstalling] = useState(false);
  // Empty on Android until the package has been asked; the row shows '…' meanwhile, and goes on
  // doing so if that fails.
  const [installed, setInstalled] = useState(android ? '' : APK_VERSION_NAME);

  useEffect(() => {
    if (!android) return;
    import('#/updates/apkVersion')
      .then(({ getInstalledApkVersion }) => getInstalledApkVersion())
      .then(setInstalled, () => undefined);
  }, []);

  const check = async () => {
    // A page is always the newest one there is. The build leaves out the rest where it knows that.
    if (process.env.EXPO_OS === 'web') {
      const text2 = t('appUpdate.installed', { p0: APK_VERSION_NAME });
      Toaster({ type: 'success', text1: t('appUpdate.upToDate'), text2 });
      return;
    }
    setChecking(true);
    try {
      // A failed import ends in the same catch as a failed check.
      const { checkForUpdate } = await import('./manualUpdate');
      await checkForUpdate({ installed: setInstalled, installing: setInstalling });
    } catch {
      // The row can be pressed again.
    }
    // Reached after a failure too, since the catch swallows it; otherwise the row would stay busy.
    setChecking(false);
  };

  const version = installed || '…';
  return (
    <>
      <Heading kind="title">{t('appUpdate.title')}</Heading>
      <MenuCard>
        <SettingsMenuRow
          last
          label={t(installing ? 'appUpdate.downloading' : 'appUpdate.check')}
          description={
            android
              ? t('updates.apkVersion', { version })
              : t('appUpdate.installed', { p0: version })
          }
          icon="ion/cloud-download-outline"
          accessibilityLabel={t('appUpdate.checkLabel')}
          busy={checking || installing}
          onPress={() => void check()}
        />
      </MenuCard>
    </>
  );
}
