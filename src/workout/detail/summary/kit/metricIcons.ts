import type { IconName } from '#/design/text/Icon';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

export type WorkoutMetric = 'time' | 'distance' | 'load' | 'intensity' | 'calories';

interface MetricLook {
  icon: IconName;
  color: string;
  /** What it is called in every language. */
  names?: string[];
  keys: TextKey[];
}

export const metricLooks: Readonly<Record<WorkoutMetric, MetricLook>> = {
  time: { icon: 'mci/clock-outline', color: '#6AD5F5', keys: ['native.n9699c34220a4'] },
  distance: {
    icon: 'mci/map-marker-distance',
    color: '#B8E87F',
    keys: ['native.n53e4b74e582d'],
  },
  load: {
    icon: 'mci/lightning-bolt',
    color: '#F0CA70',
    names: ['TSS', 'rTSS', 'hrTSS'],
    keys: ['native.n943d7080a147'],
  },
  intensity: {
    icon: 'mci/speedometer',
    color: '#C6A0EE',
    names: ['IF'],
    // The second is how Persian tables write IF.
    keys: ['native.n32f2f8ba7185', 'workoutDetailParity.intensity'],
  },
  calories: { icon: 'mci/fire', color: '#F3A07E', keys: ['native.nf266486560d8'] },
};

/** The icon that goes with a metric's name, as it is written in the current language. */
export const workoutMetricForLabel = (label: string): MetricLook | undefined =>
  Object.values(metricLooks).find(
    ({ names, keys }) => names?.includes(label) || keys.some((key) => t(key) === label),
  );
