import { StyleSheet, View } from 'react-native';
import { athleteOf } from '#/backend/api/athleteDetails';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { Row } from '#/design/Row';
import { DataText } from '#/design/text/DataText';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { athleteRecord } from '#/shell/chrome/athleteRecord';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { ProfilePhoto } from '#/shell/chrome/ProfilePhoto';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { SettingsMenuRow } from '#/shell/page/SettingsMenuRow';
import { useRead } from '#/shell/requests/useRead';
import { useProfileId } from './account/useProfileForm';
import { MenuCard } from './MenuCard';
import { menuRow } from './menuRow';

/** The settings of the athlete in view. */
export function AthleteSettings() {
  const id = useProfileId(false);
  return <Menu key={id} id={id} />;
}

function Menu({ id }: { id: Id | undefined }) {
  const theme = useXeltoTheme();
  useLocale();
  const { open } = useScreen<'athleteSettings'>();
  const known = useAppSelector((state) => athleteRecord(state, id));
  const own = useAppSelector(({ Me }) => sameId(Me?.user?.id, id));
  const what = id === undefined ? undefined : athleteOf(id);
  const { data: details, error, loading, retry } = useRead(what);
  // The app's own record has what was saved since.
  const person = { ...details, ...known };

  const rows = () =>
    error && !details ? (
      <View style={styles.failure}>
        <DataText accessibilityRole="alert" kind="large" tone="error" style={styles.text}>
          {t('athleteSettings.loadFailed')}
        </DataText>
        <DSButton variant="ghost" label={t('athleteSettings.retry')} onPress={retry} />
      </View>
    ) : (
      <MenuCard>
        {own && (
          <SettingsMenuRow
            {...menuRow('account')}
            onPress={() => open('account', { data: { type: 2 } })}
          />
        )}
        <SettingsMenuRow {...menuRow('zones')} onPress={() => open('settingZones')} />
        <SettingsMenuRow {...menuRow('metrics')} onPress={() => open('SettingMetrics')} />
        <SettingsMenuRow
          last
          {...menuRow('connections')}
          onPress={() => open('connections', { connectionScope: 'profile' })}
        />
      </MenuCard>
    );

  return (
    <Page title={t('athleteSettings.title')} icon="ion/person-outline">
      <Row style={styles.person}>
        <ProfilePhoto
          user={person}
          size={36}
          isDark={theme.name === 'dark'}
          showEditBadge={false}
        />
        <View style={styles.names}>
          <DataText style={[styles.name, { color: theme.text, fontFamily: theme.fontBold }]}>
            {person.full_name ?? ''}
          </DataText>
        </View>
      </Row>
      <LoadingContent loading={loading} renderContent={rows} />
    </Page>
  );
}

const styles = StyleSheet.create({
  person: { gap: 12 },
  names: { flex: 1 },
  name: { fontSize: 16, lineHeight: 26 },
  failure: { alignItems: 'center', gap: 8, paddingVertical: 16 },
  text: { textAlign: 'center' },
});
