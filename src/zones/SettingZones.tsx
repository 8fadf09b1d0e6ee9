import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useScreen } from '#/shell/navigation/useScreen';
import { IconTile } from '#/shell/page/IconTile';
import { Page } from '#/shell/page/Page';
import { zoneKinds } from '#/workout-model/zones/zoneKinds';

/** The menu of the training zones. */
export function SettingZones() {
  const theme = useXeltoTheme();
  const { row, chevronForwardIcon } = useAppLayout();
  const { open } = useScreen<'settingZones'>();
  return (
    <Page title={t('athleteSettings.menu.zones')} icon="ion/pulse-outline">
      <DSGlassSurface entrance style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
        {Object.values(zoneKinds).map(({ route, menuLabel, icon }, index) => (
          <View key={route} style={index > 0 && [styles.line, { borderTopColor: theme.hairline }]}>
            <PressTarget
              accessibilityLabel={t(menuLabel)}
              onPress={() => open(route)}
              style={({ pressed }) => [styles.row, row, { opacity: pressed ? 0.76 : 1 }]}
            >
              <IconTile icon={icon} />
              <DataText style={[styles.label, { color: theme.text, fontFamily: xeltoFonts.bold }]}>
                {t(menuLabel)}
              </DataText>
              <Icon name={`ion/${chevronForwardIcon}`} size={18} color={theme.textSubtle} />
            </PressTarget>
          </View>
        ))}
      </DSGlassSurface>
    </Page>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 20, overflow: 'hidden' },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  row: { alignSelf: 'stretch', gap: 12, paddingHorizontal: 16, paddingVertical: 14 },
  label: { flex: 1, fontSize: 15, lineHeight: 24 },
});
