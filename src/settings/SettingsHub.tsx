import { StyleSheet, View } from 'react-native';
import { APP_VERSION } from '#/backend/config';
import { useAppSelector } from '#/backend/store/store';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoColors } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { SettingsMenuRow } from '#/shell/page/SettingsMenuRow';
import { useSignOut } from '#/shell/requests/useSignOut';
import { healthCopy } from '#/wellness/health/healthCopy';
import { localeLabels } from './localeLabels';

/** The way to everything about the account that this version of the app has. */
export function SettingsHub() {
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  const { open } = useScreen<'setting'>();
  const user = useAppSelector((state) => state.Me?.user);
  const themeLabel = theme.name === 'dark' ? 'settings.themeGraphite' : 'settings.themeLight';

  return (
    <View style={styles.page}>
      <Heading style={styles.title}>{t('headerParity.settings')}</Heading>
      {user ? (
        <DSGlassSurface
          entrance
          style={[styles.card, styles.profile, { backgroundColor: theme.surfaceRaised }]}
        >
          <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
            {user.full_name ?? ''}
          </DataText>
          {user.mobile ? (
            <DataText style={[styles.mobile, { color: theme.textSubtle }]}>
              {String(user.mobile)}
            </DataText>
          ) : null}
        </DSGlassSurface>
      ) : null}
      <DSGlassSurface entrance style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
        <SettingsMenuRow
          label={t('athleteSettings.menu.connections')}
          description={t('athleteSettings.menu.connectionsDesc')}
          icon="ion/link-outline"
          iconColor={xeltoColors.green[600]}
          onPress={() => open('connections')}
        />
        <SettingsMenuRow
          label={healthCopy[locale].title}
          description={healthCopy[locale].subtitle}
          icon="ion/fitness-outline"
          iconColor={xeltoColors.blue[500]}
          onPress={() => open('health')}
        />
        <SettingsMenuRow
          label={t('athleteSettings.menu.zones')}
          description={t('athleteSettings.menu.zonesDesc')}
          icon="ion/pulse-outline"
          iconColor={xeltoColors.pink[500]}
          onPress={() => open('settingZones')}
        />
        <SettingsMenuRow
          label={t('settings.appearance')}
          description={t(themeLabel)}
          icon="ion/moon-outline"
          iconColor={xeltoColors.blue[500]}
          onPress={() => open('appearance')}
        />
        <SettingsMenuRow
          last
          label={t('settings.language')}
          description={t(localeLabels[locale])}
          icon="ion/language-outline"
          iconColor={xeltoColors.green[600]}
          onPress={() => open('language')}
        />
      </DSGlassSurface>
      <SignOutRow />
      <DataText selectable style={[styles.version, { color: theme.textSubtle }]}>
        {t('updates.bundleVersion', { version: APP_VERSION })}
      </DataText>
    </View>
  );
}

function SignOutRow() {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const { leaving, ask } = useSignOut();
  const color = theme.name === 'dark' ? xeltoColors.ember[400] : theme.errorText;

  return (
    <DSGlassSurface style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
      <PressTarget
        accessibilityLabel={t('native.nf449b26d0af6')}
        disabled={leaving}
        onPress={ask}
        style={({ pressed }) => [styles.signOut, row, { opacity: pressed || leaving ? 0.6 : 1 }]}
      >
        <Icon name="ion/log-out-outline" size={22} color={color} />
        <DataText style={[styles.signOutLabel, { color, fontFamily: theme.fontBold }]}>
          {t('native.nf449b26d0af6')}
        </DataText>
      </PressTarget>
    </DSGlassSurface>
  );
}

const styles = StyleSheet.create({
  page: { gap: 16 },
  title: { fontSize: 22, lineHeight: 34 },
  card: { borderRadius: 20, overflow: 'hidden' },
  profile: { minHeight: 92, justifyContent: 'center', padding: 16, gap: 4 },
  name: { fontSize: 17, lineHeight: 27 },
  mobile: { fontSize: 13, lineHeight: 20 },
  signOut: { alignSelf: 'stretch', minHeight: 58, gap: 12, padding: 16, alignItems: 'center' },
  signOutLabel: { flex: 1, fontSize: 15, lineHeight: 24 },
  version: { fontSize: 12, lineHeight: 19, textAlign: 'center' },
});
