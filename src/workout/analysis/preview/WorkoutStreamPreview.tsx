/*
 * Loads the stream of a workout and draws a single metric of it as a chart that doesn't respond to
 * touch. LoadingContent gets a function for its content, which picks between the chart and a
 * button that calls reload.
 */
import { StyleSheet, View } from 'react-native';
import type { Id } from '#/backend/types';
import { Action } from '#/design/feature/Action';
import { t } from '#/locale/translate';
import { LoadingContent } from '#/shell/chrome/LoadingContent';
import { MobileWorkoutStreamChart } from '../chart/MobileWorkoutStreamChart';
import type { SeriesKey, StreamVisibility } from '../chart/series';
import { sampledWorkout } from '../samples/sampledWorkout';
import { useWorkoutStream } from '../samples/useWorkoutStream';

interface WorkoutStreamPreviewProps {
  workoutId: Id;
  /** Seconds. */
  totalTime: number;
  metric?: Exclude<SeriesKey, 'elevation'>;
}

const HEIGHT = 210;

/**
 * The base for visible: the chosen metric is switched on over it, so exactly one line shows.
 * Elevation can't be chosen.
 */
const HIDDEN: StreamVisibility = {
  power: false,
  hr: false,
  cadence: false,
  speed: false,
  elevation: false,
};

/** One line of a recorded workout, to look at. */
export function WorkoutStreamPreview({
  workoutId,
  totalTime,
  metric = 'power',
}: WorkoutStreamPreviewProps) {
  const { streamRaw, loading, error, reload } = useWorkoutStream(workoutId, true);
  const content = () => {
    // Samples come before errors: once there are some, the chart stays, even if a later load fails
    // or is still running.
    if (!streamRaw) return error && <Action label={t('common.retry')} onPress={reload} />;
    return (
      <MobileWorkoutStreamChart
        interactive={false}
        samples={sampledWorkout(streamRaw, { total_time: totalTime })}
        visible={{ ...HIDDEN, [metric]: true }}
        chartHeight={HEIGHT}
      />
    );
  };
  return (
    <View style={styles.preview}>
      <LoadingContent fill loading={loading && !streamRaw} renderContent={content} />
    </View>
  );
}

const styles = StyleSheet.create({ preview: { minHeight: HEIGHT } });
