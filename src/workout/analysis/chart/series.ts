import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { paceFromKmh } from '#/workout-model/pace';
import type { StreamMetric } from '#/workout-model/streams/points';
import type { SampledWorkout } from '../samples/sampledWorkout';

export type SeriesKey = 'power' | 'hr' | 'cadence' | 'speed' | 'elevation';
export type StreamVisibility = Readonly<Record<SeriesKey, boolean>>;
export type PowerUnit = 'w' | 'wkg';

interface SeriesStyle {
  key: SeriesKey;
  metric: StreamMetric;
  color: string;
}

/** In the order in which they are drawn and listed. */
export const SERIES: readonly SeriesStyle[] = [
  { key: 'power', metric: 'power', color: '#da17d8' },
  { key: 'hr', metric: 'heartRate', color: '#9d3e41' },
  { key: 'cadence', metric: 'cadence', color: '#ebb550' },
  { key: 'speed', metric: 'speed', color: '#237e0d' },
  { key: 'elevation', metric: 'altitude', color: '#929292' },
];

/** Runners have a pace in place of a speed, and count their steps. */
export function seriesLabel(key: SeriesKey, { running, inSteps }: SampledWorkout): string {
  const labels: Record<SeriesKey, TextKey> = {
    power: 'native.n191408bbdf45',
    hr: 'native.na85ad6426b58',
    cadence: running || inSteps ? 'runningMetrics.cadence' : 'native.nc825d7aadabe',
    speed: running ? 'runningMetrics.paceLabel' : 'native.n0a1352219dd5',
    elevation: 'native.ne6a9fbd3772e',
  };
  return t(labels[key]);
}

export const cadenceUnit = ({ inSteps }: Pick<SampledWorkout, 'inSteps'>): string =>
  inSteps ? t('runningMetrics.cadenceUnit') : 'rpm';

/** Power comes in the unit that it is shown in. */
export function formatSeriesValue(
  key: SeriesKey,
  value: number,
  powerUnit: PowerUnit,
  cadenceUnitText: string,
  pace: boolean,
): string {
  if (key === 'power' && powerUnit === 'wkg') return `${value.toFixed(2)} W/kg`;
  if (key === 'speed') return pace ? `${paceFromKmh(value)} /km` : `${value.toFixed(1)} km/h`;
  const units = { power: 'W', hr: 'bpm', cadence: cadenceUnitText, elevation: 'm' };
  return `${Math.round(value)} ${units[key]}`;
}
