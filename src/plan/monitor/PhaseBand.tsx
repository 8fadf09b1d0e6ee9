import { StyleSheet, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { ChartText } from '#/design/text/ChartText';
import { MISSING } from '#/locale/digits';
import { textFor } from '#/locale/translate';
import type { PhaseSegment } from './annualPerformanceWeeks';

/** Of the monitor alone: they stand apart from the lines above. */
const COLORS = new Map([
  ['base', '#22AFB6'],
  ['b1', '#418EE0'],
  ['b2', '#418EE0'],
  ['peak', '#A56EEB'],
  ['taper', '#D94E91'],
]);

/** The phases below the chart, along its time. */
export function PhaseBand({ segments }: { segments: readonly PhaseSegment[] }) {
  const { text, muted } = useFeatureColors();
  return (
    <View style={styles.band}>
      {segments.map(({ phase, start, days }) => {
        const color = COLORS.get(phase);
        return (
          <View
            key={start}
            style={[
              styles.segment,
              {
                flexGrow: days,
                backgroundColor: `${color ?? '#71849F'}66`,
                borderColor: color ?? muted,
              },
            ]}
          >
            <ChartText numberOfLines={1} style={[styles.label, { color: text }]}>
              {color ? textFor(`performance.phases.${phase}`) : phase || MISSING}
            </ChartText>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  // As far from the edges as the plot lies between its axes.
  band: { flexDirection: 'row', height: 28, marginLeft: 36, marginRight: 39 },
  segment: { flexBasis: 0, minWidth: 0, justifyContent: 'center', borderWidth: 1, borderRadius: 4 },
  label: { fontSize: 10, textAlign: 'center' },
});
