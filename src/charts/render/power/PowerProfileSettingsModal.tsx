/*
 * Lets the user choose the period that a power profile chart compares, and stores it with the
 * chart. The choice is a draft in local state, filled from the stored setting when the sheet opens
 * and written only on save. Saving updates the chart, awaits onSaved and then closes; a failure
 * leaves the sheet open with its message and the draft intact. While a save is running, neither
 * the buttons nor the sheet's own closing have any effect.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ApiService } from '#/backend/api/apiService';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import type { ChartEntry } from '#/backend/types';
import { DSButton } from '#/design/controls/DSButton';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { DSBottomSheet } from '#/design/sheets/DSBottomSheet';
import { ChartText } from '#/design/text/ChartText';
import { Icon } from '#/design/text/Icon';
import { accentColor } from '#/design/theme/accents';
import { useXeltoTheme } from '#/design/theme/provider';
import { t } from '#/locale/translate';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import {
  POWER_PROFILE_PERIOD_OPTIONS,
  type PowerProfilePeriod,
  resolvePowerProfilePeriod,
  withPowerProfilePeriod,
} from './period';

interface PowerProfileSettingsModalProps {
  visible: boolean;
  /** The chart whose setting is changed. */
  entry?: ChartEntry | null;
  onClose: () => void;
  /** Awaited before the sheet closes. */
  onSaved: (period: PowerProfilePeriod) => unknown;
}

/** Which efforts the power profile compares. Every opening begins with what is stored. */
export function PowerProfileSettingsModal({
  visible,
  entry,
  onClose,
  onSaved,
}: PowerProfileSettingsModalProps) {
  const theme = useXeltoTheme();
  const { busy, write } = useRequestGuard(entry?.chart_id);
  // Only a starting value: the first render with a chart and visible set replaces it before
  // anything is shown.
  const [period, setPeriod] = useState<PowerProfilePeriod>('week');
  const [error, setError] = useState<string>();
  // The chart whose draft is held, or undefined while the sheet is closed. Closing resets it, so
  // opening the same chart again reads the stored period anew.
  const [opened, setOpened] = useState<ChartEntry['chart_id']>();
  // The same chart may arrive anew while its period is being chosen.
  const opening = visible ? entry?.chart_id : undefined;
  // State is set during render, so React renders again at once and no frame shows the former
  // draft. The ids are compared, not the entries: a reloaded entry with the same chart_id leaves
  // the choice alone. The condition must turn false after setOpened, or the rendering would never
  // end.
  if (opening !== opened) {
    setOpened(opening);
    if (opening !== undefined) {
      setPeriod(resolvePowerProfilePeriod(entry?.setting));
      setError(undefined);
    }
  }

  const save = () =>
    write(async ({ isCurrent }) => {
      if (!entry) return;
      // Takes away the message of a failed attempt before the next one starts.
      setError(undefined);
      try {
        // The whole setting is sent, not just the period. With a stored group_count of 4 and
        // 'year' chosen, group_count becomes 52 and comparison_period 'year', while a chart_title
        // stays as it was.
        const setting = withPowerProfilePeriod(entry.setting, period);
        await ApiService.updateChart(entry.chart_id, { setting });
        await onSaved(period);
        // By now the sheet may belong to another opening, and an outdated answer must not close
        // that one.
        if (isCurrent()) onClose();
      } catch (failure) {
        // The order matters: an outdated failure is dropped before the session is looked at. When
        // leaveEndedSession answers that it has dealt with the failure, no message is set here.
        if (!isCurrent() || (await leaveEndedSession(failure, { overForms: true }))) return;
        setError(extractApiErrorMessage(failure, t('native.na500cddc6d22')));
      }
    });
  // It would close what opened since, if it were gone before the answer comes.
  const close = () => {
    if (!busy) onClose();
  };
  // The preview follows the draft, not the stored period, so it changes as soon as a row is
  // pressed.
  const chosen = POWER_PROFILE_PERIOD_OPTIONS.find(({ value }) => value === period);
  return (
    <DSBottomSheet
      visible={visible}
      onClose={close}
      title={t('native.n1007e2349008')}
      subtitle={t('native.ncb20ce81f55f')}
      footer={
        <>
          <DSButton
            variant="ghost"
            label={t('native.nfa7af603d430')}
            disabled={busy}
            onPress={close}
            style={styles.button}
          />
          <DSButton
            label={t(busy ? 'native.na143258455bb' : 'native.n5f65ccdf701b')}
            disabled={busy}
            onPress={save}
            style={styles.button}
          />
        </>
      }
    >
      <View style={styles.content}>
        <ChartText accessibilityRole="header" style={[styles.label, { color: theme.text }]}>
          {t('native.n32e023c4f992')}
        </ChartText>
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
        {error && (
          <ChartText
            accessibilityLiveRegion="polite"
            style={[styles.small, { color: theme.errorText }]}
          >
            {error}
          </ChartText>
        )}
      </View>
    </DSBottomSheet>
  );
}

/**
 * Both texts arrive as keys and are translated in the row, which lets an option be spread straight
 * into it.
 */
interface PeriodRowProps {
  label: string;
  description: string;
  chosen: boolean;
  onChoose: () => void;
}

/**
 * One radio of the group. It holds no state: the parent compares its draft with the option's value
 * and passes chosen. The spoken label joins both texts, as the whole row is a single target.
 */
function PeriodRow({ label, description, chosen, onChoose }: PeriodRowProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const accent = accentColor('pink', 'main', theme.name);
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

const styles = StyleSheet.create({
  content: { gap: 12, paddingVertical: 8 },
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
  button: { flex: 1 },
});
