import { StyleSheet, View } from 'react-native';
import { chartRadiusMd } from '#/charts/render/card/chartTheme';
import { PressTarget } from '#/design/motion/PressTarget';
import { Row } from '#/design/Row';
import { NeumorphicSurface } from '#/design/surfaces/NeumorphicSurface';
import { DataText } from '#/design/text/DataText';
import { xeltoThemes } from '#/design/theme/tokens';
import { wordTone } from '#/design/theme/wordTone';
import { t } from '#/locale/translate';
import { useLocale } from '#/locale/useLocale';
import { COMPARISON_COLORS, type ComparisonWorkoutSummary } from '../session';
import { titleOf, WorkoutLine } from './workoutLine';

interface WorkoutSlotCardProps {
  slot: 'A' | 'B';
  workout: ComparisonWorkoutSummary | null;
  /** It is on its way. */
  loading?: boolean;
  onPick: () => void;
  onClear?: () => void;
}

/** One of the two workouts of a comparison, or the place for it. */
export function WorkoutSlotCard({
  slot,
  workout,
  loading = false,
  onPick,
  onClear,
}: WorkoutSlotCardProps) {
  const { isRtl } = useLocale();
  const color = slot === 'A' ? COMPARISON_COLORS.a : COMPARISON_COLORS.b;
  const placeholder = loading
    ? t('comparison.loadingWorkout')
    : [t('native.nffb8446e9e2e'), slot, t('native.n45374c048366')].join(' ');
  return (
    <View style={styles.slot}>
      <PressTarget aria-busy={loading} onPress={onPick} style={styles.press}>
        <NeumorphicSurface
          entrance
          variant="inset"
          radius={chartRadiusMd}
          style={[styles.card, { borderWidth: 2, borderColor: color }]}
          innerStyle={styles.inner}
        >
          <Row>
            <View style={[styles.badge, { backgroundColor: wordTone(xeltoThemes.light, color) }]}>
              <DataText style={styles.letter}>{slot}</DataText>
            </View>
          </Row>
          {workout ? (
            <View style={styles.lines}>
              <DataText numberOfLines={2} kind="medium" bold>
                {titleOf(workout)}
              </DataText>
              <WorkoutLine workout={workout} />
            </View>
          ) : (
            <DataText kind="smallTight" tone="muted">
              {placeholder}
            </DataText>
          )}
        </NeumorphicSurface>
      </PressTarget>
      {workout && onClear && (
        // Beside the card, not in it: a button can't hold another one.
        <PressTarget
          accessibilityLabel={`${t('native.n59ca629220a6')}: ${slot}`}
          onPress={onClear}
          style={[styles.clear, isRtl ? styles.left : styles.right]}
        >
          <DataText kind="smallTight" tone="muted">
            {t('native.n59ca629220a6')}
          </DataText>
        </PressTarget>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  slot: { flex: 1, minWidth: 0 },
  press: { flexGrow: 1, alignItems: 'stretch', justifyContent: 'flex-start' },
  card: { flexGrow: 1, minHeight: 104 },
  inner: { flexGrow: 1, gap: 8, padding: 10 },
  badge: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
  },
  letter: { color: '#FFFFFF', fontSize: 14, lineHeight: 20, textAlign: 'center' },
  lines: { gap: 4 },
  clear: { position: 'absolute', top: 2 },
  left: { left: 4 },
  right: { right: 4 },
});
