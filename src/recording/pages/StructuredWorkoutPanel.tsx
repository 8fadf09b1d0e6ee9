/*
 * Puts one line of guidance under the workout chart. The chart gets its props untouched; the panel
 * itself uses just the progress and whether the recording is active, picks a translation key from
 * them and colours the line as an alert when the value is too low or too high.
 */
import { StyleSheet, View } from 'react-native';
import { DataText } from '#/design/text/DataText';
import { t } from '#/locale/translate';
import { useRecorderTheme } from '../display/recorderTheme';
import type { WorkoutProgress } from '../types';
import { WorkoutTargetChart, type WorkoutTargetChartProps } from './WorkoutTargetChart';

interface StructuredWorkoutPanelProps extends WorkoutTargetChartProps {
  /** Nothing before the first second. */
  progress: WorkoutProgress | undefined;
  /** The recording runs and the controls aren't locked. */
  active: boolean;
}

export function StructuredWorkoutPanel({
  progress,
  active,
  ...chart
}: StructuredWorkoutPanelProps) {
  const theme = useRecorderTheme();
  const direction = progress?.direction ?? 'missing';
  // The order decides: a finished workout says so even while paused, and the direction is told
  // only while active. Before any progress, an active recording says that the value is missing.
  const says = progress?.complete ? 'complete' : active ? direction : 'ready';
  const off = direction === 'low' || direction === 'high';
  return (
    <View style={styles.panel}>
      <WorkoutTargetChart {...chart} />
      <DataText
        live="changes"
        style={[styles.status, { color: off ? theme.alert : theme.textSubtle }]}
      >
        {t(`structuredWorkout.${says}`)}
      </DataText>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 4 },
  status: { fontSize: 13, lineHeight: 21, textAlign: 'center' },
});
