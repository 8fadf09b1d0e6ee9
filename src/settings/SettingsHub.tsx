/*
 * Draws the settings page as a column of cards whose rows open other screens. The signed-in user
 * and the id of the selected athlete are read from the store, and together they decide which cards
 * appear. The cards defined here keep no state: their rows call open with a route and, where the
 * target needs it, parameters that tell it whose data to show or where to return.
 */
import { StyleSheet, View } from 'react-native';
import { APP_VERSION } from '#/backend/config';
import { useAppSelector } from '#/backend/store/store';
import { DataText } from '#/design/text/DataText';
import { Heading } from '#/design/text/Heading';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoColors } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { useScreen } from '#/shell/navigation/useScreen';
import { SettingsMenuRow } from '#/shell/page/SettingsMenuRow';
import { isAthleteUser } from '#/workout-model/role';
import { CoachingCard } from './CoachingCard';
import { HubProfile } from './HubProfile';
import { localeLabels } from './localeLabels';
import { MenuCard } from './MenuCard';
import { menuRow } from './menuRow';
import { SignOutRow } from './SignOutRow';
import { AppUpdateSettingsSection } from './update/AppUpdateSettingsSection';

const { green, blue, pink } = xeltoColors;

/** The way to everything about the account. */
export function SettingsHub() {
  const { open } = useScreen<'setting'>();
  const user = useAppSelector(({ Me }) => Me?.user);
  const selected = useAppSelector(({ athlete }) => athlete?.id);
  // The role decides more than the label of the profile. An athlete's profile card cannot be
  // pressed, because the account row stands in the athlete card below; any other user opens the
  // own account from the profile card with type 1.
  const isAthlete = isAthleteUser(user);

  // The athlete card needs an athlete user or a selected athlete: a coach who has selected athlete
  // 7 sees it, a coach without a selection does not. While no user is known, the profile and the
  // coaching card are left out, but the general card, the sign-out row and the version are still
  // drawn.
  return (
    <View style={styles.page}>
      <Heading ofScreen style={styles.title}>
        {t('headerParity.settings')}
      </Heading>
      {user && (
        <HubProfile
          user={user}
          role={t(isAthlete ? 'settingsHub.athleteAccount' : 'settingsHub.coachAccount')}
          onPress={isAthlete ? undefined : () => open('account', { data: { type: 1 } })}
        />
      )}
      {(isAthlete || selected) && (
        <>
          <Heading kind="title">{t('app.athleteSettings')}</Heading>
          <AthleteCard own={isAthlete} />
        </>
      )}
      <GeneralCard />
      {user && isAthlete && <CoachingCard user={user} />}
      <AppUpdateSettingsSection />
      <SignOutRow />
      <DataText selectable kind="small" tone="subtle" style={styles.version}>
        {t('updates.bundleVersion', { version: APP_VERSION })}
      </DataText>
    </View>
  );
}

/** Of the athlete in view. */
function AthleteCard({ own }: { own: boolean }) {
  // With own set, the card begins with an account row that passes type 2, which the account page
  // takes as the athlete in view, not as the user's own profile. A coach gets only the zones and
  // the metrics here. Those two routes carry no id.
  const { open } = useScreen<'setting'>();
  return (
    <MenuCard>
      {own && (
        <SettingsMenuRow
          {...menuRow('account')}
          iconColor={green[600]}
          onPress={() => open('account', { data: { type: 2 } })}
        />
      )}
      <SettingsMenuRow
        {...menuRow('zones')}
        iconColor={pink[500]}
        onPress={() => open('settingZones')}
      />
      <SettingsMenuRow
        last
        {...menuRow('metrics')}
        iconColor={blue[500]}
        onPress={() => open('SettingMetrics')}
      />
    </MenuCard>
  );
}

function GeneralCard() {
  // The theme and the locale are read for the descriptions: the appearance row names the theme in
  // use, where any theme but the dark one counts as light, and the language row names the current
  // language.
  const theme = useXeltoTheme();
  const { locale } = useLocale();
  // The assistant is the one row that gives open a third argument, 'calendarStack'. It also passes
  // the setting tab as the place to return to, since it is opened under another stack than this
  // page.
  const { open } = useScreen<'setting'>();
  return (
    <MenuCard>
      <SettingsMenuRow
        {...menuRow('connections')}
        iconColor={green[600]}
        onPress={() => open('connections', { connectionScope: 'account' })}
      />
      <SettingsMenuRow
        label={t('health.title')}
        description={t('health.subtitle')}
        icon="ion/heart-outline"
        iconColor={pink[500]}
        onPress={() => open('health')}
      />
      <SettingsMenuRow
        label={t('assistant.title')}
        description={t('assistant.subtitle')}
        icon="ion/sparkles-outline"
        iconColor={green[600]}
        onPress={() => open('aiAssistant', { returnTo: { tab: 'setting' } }, 'calendarStack')}
      />
      <SettingsMenuRow
        label={t('settings.appearance')}
        description={t(theme.name === 'dark' ? 'settings.themeGraphite' : 'settings.themeLight')}
        icon="ion/moon-outline"
        iconColor={blue[500]}
        onPress={() => open('appearance')}
      />
      <SettingsMenuRow
        label={t('settings.language')}
        description={t(localeLabels[locale])}
        icon="ion/language-outline"
        iconColor={green[600]}
        onPress={() => open('language')}
      />
      <SettingsMenuRow
        last
        hideChevron
        label={t('headerParity.notifications')}
        description={t('settingsHub.notifications')}
        icon="ion/notifications-outline"
        iconColor={blue[500]}
        onPress={() => open('notificationSetting')}
      />
    </MenuCard>
  );
}

const styles = StyleSheet.create({
  page: { gap: 16 },
  title: { fontSize: 22, lineHeight: 34 },
  version: { textAlign: 'center' },
});
