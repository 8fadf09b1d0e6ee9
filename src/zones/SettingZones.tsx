import { StyleSheet } from 'react-native';
import { useAppSelector } from '#/backend/store/store';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { Page } from '#/shell/page/Page';
import { SettingsMenuRow } from '#/shell/page/SettingsMenuRow';
import { isAthleteUser } from '#/workout-model/role';
import { zoneKinds } from '#/workout-model/zones/zoneKinds';

/** The menu of the training zones. */
export function SettingZones() {
  const theme = useXeltoTheme();
  const { open } = useScreen<'settingZones'>();
  const id = useAppSelector(({ Me, athlete }) =>
    isAthleteUser(Me?.user) ? Me?.user?.id : athlete?.id,
  );
  const kinds = Object.values(zoneKinds);
  return (
    <Page recordable title={t('athleteSettings.menu.zones')} icon="ion/pulse-outline" whose={id}>
      <DSGlassSurface entrance style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
        {kinds.map(({ route, menuLabel, icon }, index) => (
          <SettingsMenuRow
            key={route}
            label={t(menuLabel)}
            icon={icon}
            onPress={() => open(route)}
            last={index === kinds.length - 1}
          />
        ))}
      </DSGlassSurface>
    </Page>
  );
}

const styles = StyleSheet.create({ card: { borderRadius: 20, overflow: 'hidden' } });
