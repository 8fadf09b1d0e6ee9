/*
 * Draws one row of coloured blocks whose widths follow the days of each phase. The segments arrive
 * already merged and cut to the visible span, so nothing here deals with dates; it only looks up a
 * name and a colour for each phase.
 */
import { StyleSheet, View } from 'react-native';
import { useFeatureColors } from '#/design/feature/useFeatureColors';
import { ChartText } from '#/design/text/ChartText';
import { MISSING } from '#/locale/digits';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import type { PhaseSegment } from './annualPerformanceWeeks';

/** With colours of the monitor alone: they stand apart from the lines above. */
const PHASES = new Map<string, [name: TextKey, color: string]>([
  ['base', ['performance.phases.base', '#22AFB6']],
  ['b1', ['performance.phases.b1', '#418EE0']],
  ['b2', ['performance.phases.b2', '#418EE0']],
  ['peak', ['performance.phases.peak', '#A56EEB']],
  ['taper', ['performance.phases.taper', '#D94E91']],
]);

/** The phases below the chart, along its time. */
export function PhaseBand({ segments }: { segments: readonly PhaseSegment[] }) {
  const { text, muted } = useFeatureColors();
  return (
    <View style={styles.band}>
      {segments.map(({ phase, start, days }) => {
        // A phase that isn't in the map leaves both undefined. Its block turns grey and shows the
        // raw phase text, or the sign for a missing value when that is empty. The `66` added to
        // the colour below is its alpha, 40 percent.
        const [name, color] = PHASES.get(phase) ?? [];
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
              {name ? t(name) : phase || MISSING}
            </ChartText>
          </View>
        );
      })}
    </View>
  );
}

/**
 * With a basis of 0, `flexGrow` alone shares out the width: segments of 12 and 2 days take 12/14
 * and 2/14 of the band, however long their labels are.
 */
const styles = StyleSheet.create({
  // As far from the edges as the plot lies between its axes.
  band: { flexDirection: 'row', height: 28, marginLeft: 36, marginRight: 39 },
  segment: { flexBasis: 0, minWidth: 0, justifyContent: 'center', borderWidth: 1, borderRadius: 4 },
  label: { fontSize: 10, textAlign: 'center' },
});
