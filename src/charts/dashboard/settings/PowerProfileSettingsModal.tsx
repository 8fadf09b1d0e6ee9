/*
 * Offers the comparison periods as a radio list and keeps the pick in local state until the sheet
 * is saved. The stored setting is resolved to a period on the first render, and
 * withPowerProfilePeriod builds the setting to save from it and the pick. Below the list, a
 * preview repeats the description of the chosen period, so it changes with each pick before
 * anything is stored.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  POWER_PROFILE_PERIOD_OPTIONS,
  resolvePowerProfilePeriod,
  withPowerProfilePeriod,
} from '#/charts/render/power/period';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { accentColor } from '#/design/theme/accents';
import { useXeltoTheme } from '#/design/theme/provider';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { SettingHeading, SettingSheet } from './SettingSheet';
import { type SettingSheetProps, useSettingSave } from './useSettingSave';

/** Which efforts the power profile compares. */
export function PowerProfileSettingsModal({ visible, ...sheet }: SettingSheetProps) {
  const { setting } = sheet.entry;
  const theme = useXeltoTheme();
  const saving = useSettingSave(sheet);
  // Resolved once, so a setting that changes while the sheet is mounted doesn't replace the user's
  // pick.
  const [period, setPeriod] = useState(() => resolvePowerProfilePeriod(setting));
  // Undefined if the period matches no option; then no row is marked and the preview shows its
  // heading without a description.
  const chosen = POWER_PROFILE_PERIOD_OPTIONS.find(({ value }) => value === period);
  return (
    <SettingSheet
      visible={visible}
      saving={saving}
      title={t('native.n1007e2349008')}
      subtitle={t('native.ncb20ce81f55f')}
      onSave={() => void saving.save(withPowerProfilePeriod(setting, period))}
    >
      <SettingHeading>{t('native.n32e023c4f992')}</SettingHeading>
      <View accessibilityRole="radiogroup">
        {POWER_PROFILE_PERIOD_OPTIONS.map((option) => (
          <PeriodRow
            key={option.value}
            {...option}
            chosen={option.value === period}
            onChoose={() => setPeriod(option.value)}
          />
        ))}
      </View>
      <Row style={[styles.preview, { backgroundColor: theme.surfaceSunken }]}>
        <Icon name="ion/git-compare-outline" size={20} color={theme.textMuted} />
        <View style={styles.texts}>
          <ChartText style={[styles.label, { color: theme.text }]}>
            {t('native.n6b4322e4ebd3')}
          </ChartText>
          <ChartText style={[styles.small, { color: theme.textMuted }]}>
            {chosen && t(chosen.description)}
          </ChartText>
        </View>
      </Row>
    </SettingSheet>
  );
}

/**
 * Label and description are text keys, which the row translates itself, so an option can be spread
 * into it as it is.
 */
interface PeriodRowProps {
  label: TextKey;
  description: TextKey;
  /**
   * The row keeps no state of its own. The parent compares each option with the one period, which
   * is why choosing one row clears the former.
   */
  chosen: boolean;
  onChoose: () => void;
}

function PeriodRow({ label, description, chosen, onChoose }: PeriodRowProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  // Marks the chosen row in both border and icon. It is looked up by theme name, so it follows a
  // change of theme.
  const accent = accentColor('pink', 'main', theme.name);
  // The spoken label joins both texts, so that the options can be told apart by their description
  // as well. The checked state is passed separately, since the icon shows it only to the eye.
  return (
    <PressTarget
      accessibilityRole="radio"
      accessibilityLabel={`${t(label)}, ${t(description)}`}
      checked={chosen}
      onPress={onChoose}
      style={[styles.option, row, { borderColor: chosen ? accent : theme.hairline }]}
    >
      <Icon
        name={chosen ? 'ion/radio-button-on' : 'ion/radio-button-off'}
        size={22}
        color={chosen ? accent : theme.textMuted}
      />
      <View style={styles.texts}>
        <ChartText style={[styles.label, { color: theme.text }]}>{t(label)}</ChartText>
        <ChartText style={[styles.small, { color: theme.textMuted }]}>{t(description)}</ChartText>
      </View>
    </PressTarget>
  );
}

/**
 * label, small and texts serve the rows and the preview alike, so a change to them alters both.
 */
const styles = StyleSheet.create({
  label: { fontSize: 14, fontWeight: '700' },
  small: { fontSize: 12, lineHeight: 20 },
  option: {
    alignSelf: 'stretch',
    justifyContent: 'flex-start',
    gap: 12,
    marginBottom: 8,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderWidth: 1,
    borderRadius: 14,
  },
  texts: { flex: 1, gap: 2 },
  preview: { gap: 12, padding: 12, borderRadius: 14 },
});
