import { StyleSheet, View } from 'react-native';
import type { CalendarDayExtra } from '#/backend/types';
import { useAppLayout } from '#/design/layout';
import { PressTarget } from '#/design/motion/PressTarget';
import { DataText } from '#/design/text/DataText';
import { workoutDigits } from '#/design/text/digits';
import { useXeltoTheme } from '#/design/theme/provider';
import { xeltoType } from '#/design/theme/tokens';
import { t } from '#/locale/translate';
import { readinessFigures } from './readiness';

interface CalendarReadinessSummaryProps {
  today: NonNullable<CalendarDayExtra['today']>;
  onDetails: () => void;
}

const phaseTexts = {
  rest: 'calendarParity.readiness.status.rest',
  coast: 'calendarParity.readiness.compactPhase.coast',
  build: 'calendarParity.readiness.compactPhase.build',
  prime: 'calendarParity.readiness.status.prime',
} as const;

/** How fit the athlete is today, how much training would do, and what phase that makes. */
export function CalendarReadinessSummary({ today, onDetails }: CalendarReadinessSummaryProps) {
  const theme = useXeltoTheme();
  const { row } = useAppLayout();
  const { fitness, capacity, phase } = readinessFigures(today);
  const phaseName = t('calendarParity.readiness.phase', { name: t(phaseTexts[phase]) });
  const figures = [
    { label: t('home.formHero.fitness'), value: percent(fitness) },
    { label: t('home.formHero.capacity'), value: percent(capacity) },
  ];
  const spoken = figures.map(({ label, value }) => `${label} ${value}`);
  return (
    <PressTarget
      accessibilityLabel={t('calendarParity.readiness.title')}
      value={[...spoken, phaseName]}
      onPress={onDetails}
      style={[row, styles.row]}
    >
      {figures.map(({ label, value }) => (
        <View key={label} style={styles.column}>
          <DataText style={[xeltoType.body, { color: theme.text, fontFamily: theme.fontBold }]}>
            {value}
          </DataText>
          <DataText
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.75}
            style={[styles.label, { color: theme.textMuted }]}
          >
            {label}
          </DataText>
        </View>
      ))}
      <DataText
        numberOfLines={2}
        style={[
          xeltoType.small,
          styles.column,
          styles.phase,
          { color: theme.accentText, fontFamily: theme.fontBold },
        ]}
      >
        {phaseName}
      </DataText>
    </PressTarget>
  );
}

const percent = (value: number | null): string =>
  value === null ? '—' : workoutDigits(`${value}%`);

const styles = StyleSheet.create({
  row: { alignSelf: 'stretch', gap: 8 },
  column: { flex: 1, alignItems: 'center' },
  label: { fontSize: 11, textAlign: 'center' },
  phase: { textAlign: 'center' },
});
