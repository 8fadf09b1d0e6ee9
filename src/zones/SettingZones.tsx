import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { fieldTextDirection } from '#/design/controls/FieldFrame';
import { PressTarget } from '#/design/motion/PressTarget';
import { DSGlassSurface } from '#/design/surfaces/DSGlassSurface';
import { SafeArea } from '#/design/surfaces/SafeArea';
import { DataText } from '#/design/text/DataText';
import { Icon } from '#/design/text/Icon';
import { TAB_BAR_BOTTOM_OFFSET } from '#/design/theme/legacy';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoFonts } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { Header } from '#/shell/chrome/Header';
import { type Navigator, navigate } from '#/shell/navigation/navigate';
import { zoneKinds } from '#/workout-model/zones/zoneKinds';
import { IconTile } from './IconTile';
import { ZonePageHeader } from './ZonePageHeader';

/** The menu of the training zones. */
export function SettingZones({ navigation }: { navigation: Navigator }) {
  const theme = useXeltoTheme();
  const { isRtl } = useLocale();
  const { height } = useWindowDimensions();
  return (
    <SafeArea style={{ backgroundColor: theme.surface }}>
      <Header navigation={navigation} />
      <ZonePageHeader
        title={t('athleteSettings.menu.zones')}
        icon="ion/pulse-outline"
        onBack={() => navigation.goBack()}
      />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[
          styles.page,
          { paddingBottom: TAB_BAR_BOTTOM_OFFSET + height * 0.02 },
        ]}
      >
        <DSGlassSurface entrance style={[styles.card, { backgroundColor: theme.surfaceRaised }]}>
          {Object.values(zoneKinds).map(({ route, menuLabel, icon }, index) => (
            <View
              key={route}
              style={index > 0 && [styles.line, { borderTopColor: theme.hairline }]}
            >
              <PressTarget
                accessibilityLabel={t(menuLabel)}
                onPress={() => navigate(navigation, route)}
                style={({ pressed }) => [
                  styles.row,
                  { flexDirection: isRtl ? 'row-reverse' : 'row', opacity: pressed ? 0.76 : 1 },
                ]}
              >
                <IconTile icon={icon} />
                <DataText
                  style={[
                    styles.label,
                    fieldTextDirection(isRtl),
                    { color: theme.text, fontFamily: xeltoFonts.bold },
                  ]}
                >
                  {t(menuLabel)}
                </DataText>
                <Icon
                  name={isRtl ? 'ion/chevron-back' : 'ion/chevron-forward'}
                  size={18}
                  color={theme.textSubtle}
                />
              </PressTarget>
            </View>
          ))}
        </DSGlassSurface>
      </ScrollView>
    </SafeArea>
  );
}

const styles = StyleSheet.create({
  page: { width: '100%', maxWidth: 712, alignSelf: 'center', padding: 16 },
  card: { borderRadius: 20, overflow: 'hidden' },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
  row: { alignSelf: 'stretch', gap: 12, paddingHorizontal: 16, paddingVertical: 14 },
  label: { flex: 1, fontSize: 15, lineHeight: 24 },
});
