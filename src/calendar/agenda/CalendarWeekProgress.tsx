/*
 * Shows a week's actual load beside its target, as a line of text and a bar. The progress comes
 * ready from the caller; here it is only formatted and laid out in the reading direction. An
 * unknown actual load is kept apart from a load of zero: it gets a sentence where the bar would
 * be.
 */
import { StyleSheet, View } from 'react-native';
import { useAppLayout } from '#/design/layout';
import { XeltoProgressBar } from '#/design/sheets/XeltoProgressBar';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { brandAction } from '#/design/theme/designTokens';
import { useXeltoTheme } from '#/design/theme/provider';
import type { ThemeName } from '#/design/theme/tokens';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import type { WeekPlanProgress } from './weekPlan';

interface CalendarWeekProgressProps {
  progress: WeekPlanProgress | null;
  themeMode: ThemeName;
}

/** The week's load against the annual plan. */
export function CalendarWeekProgress({ progress, themeMode }: CalendarWeekProgressProps) {
  const theme = useXeltoTheme(themeMode);
  const { row } = useAppLayout();
  // This comes after the hooks, which must run in the same order whether there is progress or not.
  if (!progress) return null;
  const { target, actual, percent } = progress;
  const muted = [styles.text, { color: theme.textMuted }];
  // A percent of 75 adds " · 75%" and 0 adds " · 0%"; null drops the dot together with the number.
  const share = percent === null ? '' : ` · ${percent}%`;
  const value = `${formatMeasure(actual)} / ${formatMeasure(target)} ${t('calendarWeekATP.unit')}${share}`;
  // Where the row runs from right to left, the bar is flipped as a whole, so that it fills from
  // the side where reading begins. The text lies outside the flipped view and stays readable.
  return (
    <View style={styles.progress}>
      <View style={[styles.line, row]}>
        <DataText style={muted}>{t('calendarWeekATP.title')}</DataText>
        <DataText style={[styles.text, { color: theme.text }]}>{workoutDigits(value)}</DataText>
      </View>
      {actual === null ? (
        <DataText style={muted}>{t('calendarWeekATP.incomplete')}</DataText>
      ) : (
        <View style={row.flexDirection === 'row' ? undefined : styles.mirrored}>
          <XeltoProgressBar
            size="sm"
            animated
            value={actual}
            max={target}
            color={brandAction.background}
            accessibilityLabel={t('calendarWeekATP.title')}
            theme={themeMode}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { gap: 6, marginTop: 6 },
  line: { alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  text: { fontSize: 12 },
  mirrored: { transform: [{ scaleX: -1 }] },
});
