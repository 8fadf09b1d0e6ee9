import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { NmActivityIndicator } from '#/design/sheets/NmActivityIndicator';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { platformName } from '#/platform/device';
import { Toaster } from '#/shell/chrome/Toaster';
import { APK_VERSION_NAME } from '#/updates/otaVersion';
import { MenuCard } from '../MenuCard';

const android = platformName === 'android';

/** Lets the user look for a newer version of the app. */
export function AppUpdateSettingsSection() {
  useLocale();
  const theme = useXeltoTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  const [checking, setChecking] = useState(false);
  const [installing, setInstalling] = useState(false);
  const [installed, setInstalled] = useState(android ? '' : APK_VERSION_NAME);
  const busy = checking || installing;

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
      const { checkForUpdate } = await import('./manualUpdate');
      await checkForUpdate({ installed: setInstalled, installing: setInstalling });
    } catch {
      // The row can be pressed again.
    }
    setChecking(false);
  };

  const version = installed || '…';
  return (
    <>
      <Heading style={styles.heading}>{t('appUpdate.title')}</Heading>
      <MenuCard>
        <PressTarget
          accessibilityLabel={t('appUpdate.checkLabel')}
          disabled={busy}
          busy={busy}
          onPress={() => void check()}
          style={({ pressed }) => [styles.row, row, { opacity: pressed || busy ? 0.6 : 1 }]}
        >
          <View style={[styles.well, { backgroundColor: theme.accentSoft }]}>
            <Icon name="ion/cloud-download-outline" size={20} color={theme.accentText} />
          </View>
          <View style={styles.texts}>
            <DataText style={[styles.label, { color: theme.text, fontFamily: theme.fontBold }]}>
              {t(installing ? 'appUpdate.downloading' : 'appUpdate.check')}
            </DataText>
            <DataText style={[styles.version, { color: theme.textSubtle }]}>
              {android
                ? t('updates.apkVersion', { version })
                : t('appUpdate.installed', { p0: version })}
            </DataText>
          </View>
          {busy ? (
            <NmActivityIndicator size="small" color={theme.accentText} />
          ) : (
            <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textSubtle} />
          )}
        </PressTarget>
      </MenuCard>
    </>
  );
}

const styles = StyleSheet.create({
  heading: { fontSize: 15, lineHeight: 24 },
  row: { alignSelf: 'stretch', alignItems: 'center', minHeight: 64, gap: 12, padding: 16 },
  well: {
    width: 38,
    height: 38,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, gap: 2 },
  label: { fontSize: 15, lineHeight: 24 },
  version: { fontSize: 12, lineHeight: 19 },
});
