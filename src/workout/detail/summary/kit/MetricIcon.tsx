import { StyleSheet, View } from 'react-native';
import { Icon } from '#/design/text/Icon';
import { useWordTone } from '#/design/theme/wordTone';
import { metricLooks, type WorkoutMetric, workoutMetricForLabel } from './metricIcons';

interface MetricIconProps {
  metric?: WorkoutMetric;
  /** Tells the metric where nothing else does. */
  label: string;
}

/** The icon of a metric that has one. */
export function MetricIcon({ metric, label }: MetricIconProps) {
  const tone = useWordTone();
  const look = metric ? metricLooks[metric] : workoutMetricForLabel(label);
  if (!look) return null;
  return (
    <View aria-hidden style={[styles.tile, { backgroundColor: `${look.color}20` }]}>
      <Icon name={look.icon} size={18} color={tone(look.color, { tint: 0.125, mark: true })} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { width: 28, height: 28, borderRadius: 9, alignItems: 'center', justifyContent: 'center' },
});
