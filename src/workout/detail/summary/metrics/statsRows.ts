import type { MetricRange, WorkoutDetails, WorkoutRecord } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { isRunningWorkout } from '#/workout-model/running';
import type { StatsRow } from '../kit/StatsTable';
import { formatDecimalMetric, readRunningSensors } from '../running/runningSensors';

type Ranges = NonNullable<WorkoutDetails['min_max_avg']>;

interface Sensor {
  key: string;
  unit: string;
  caption: TextKey;
  decimals: number;
  /** A lowest value alone makes no row where it is nearly always 0. */
  tells: (keyof MetricRange)[];
}

const sensors: readonly Sensor[] = [
  {
    key: 'heart_rate',
    unit: 'bpm',
    caption: 'native.na85ad6426b58',
    decimals: 0,
    tells: ['min', 'avg', 'max'],
  },
  { key: 'power', unit: 'W', caption: 'native.n191408bbdf45', decimals: 0, tells: ['avg', 'max'] },
  {
    key: 'cadence',
    unit: 'rpm',
    caption: 'native.nc825d7aadabe',
    decimals: 0,
    tells: ['avg', 'max'],
  },
  {
    key: 'speed',
    unit: 'km/h',
    caption: 'native.n0a1352219dd5',
    decimals: 1,
    tells: ['min', 'avg', 'max'],
  },
];

/** The lowest, mean and highest values of the sensors that recorded anything. */
export function buildStatsRows(ranges: Ranges | null | undefined): StatsRow[] {
  return sensors.flatMap(({ key, unit, caption, decimals, tells }) => {
    const range = ranges?.[key];
    if (!range || tells.every((name) => serverNumber(range[name]) === null)) return [];
    const [min, avg, max] = [range.min, range.avg, range.max].map((value) =>
      formatDecimalMetric(value, decimals),
    );
    return [{ label: unit, caption: t(caption), min, avg, max }];
  });
}

/** For a run with its own metrics, these take the place of the sensors' of the same name. */
export function buildWorkoutStatsRows(workout: Partial<WorkoutRecord>): StatsRow[] {
  const ranges = workout.details?.min_max_avg ?? {};
  const running = isRunningWorkout(workout) && workout.running_metrics;
  if (!running) return buildStatsRows(ranges);
  const { present } = readRunningSensors(running);
  const replaced = new Set<string>(present.map(({ key }) => key));
  const others = Object.entries(ranges).filter(([key]) => !replaced.has(key));
  return [
    ...buildStatsRows(Object.fromEntries(others)),
    ...present.map(({ unit, title, min, avg, max }) => ({
      label: unit,
      caption: title,
      min,
      avg,
      max,
    })),
  ];
}
