import type { WorkoutLap, WorkoutRecord } from '#/backend/types';
import { workoutDigits, workoutMetricLabel } from '#/design/text/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { serverNumber } from '#/workout-model/numbers';
import {
  isRunningWorkout,
  runningLapCadence,
  runningLapDistanceMeters,
  runningLapPace,
} from '#/workout-model/running';
import { trainingLoadLabel } from '../metrics/trainingLoadLabel';

export interface LapColumn {
  key: string;
  label: string;
  unit?: string;
  /** Its share of the table's width. */
  weight: number;
}

interface LapTable {
  columns: LapColumn[];
  /** For each lap a text for each column. */
  rows: string[][];
}

/** A lap's text in a column; null where the lap has none. */
type Read = (lap: WorkoutLap, index: number) => string | null;

const write = (value: number | null, show: (value: number) => string): string | null =>
  value === null ? null : show(value);

/** To the metre for the lengths of a pool. */
function kilometres(distance: number): string {
  const decimals = distance > 0 && distance < 0.1 ? 3 : 2;
  return formatMeasure(distance, decimals, decimals);
}

const whole = (value: number): string => formatMeasure(value);

/** Reads the first of the fields that holds a number. */
function reader(fields: readonly (keyof WorkoutLap)[], show: (value: number) => string): Read {
  return (lap) => {
    const field = fields.find((name) => serverNumber(lap[name]) !== null);
    return write(field ? serverNumber(lap[field]) : null, show);
  };
}

const readLap: Read = ({ lap }, index) => whole((serverNumber(lap) ?? index) + 1);
const readTime = reader(['total_elapsed_time', 'elapsed_time', 'total_timer_time'], SecToHMS);
const readHeartRate = reader(['avg_heart_rate', 'average_heart_rate', 'heart_rate'], whole);
const readPower = reader(['avg_power', 'average_power', 'power'], whole);
const readSpeed = reader(['avg_speed', 'average_speed', 'speed'], (speed) =>
  formatMeasure(speed, 1, 1),
);
const readLoad = reader(['tss_actual', 'tss'], String);

/** What a run counts in its own way. */
const running = {
  distance: (lap: WorkoutLap) =>
    write(runningLapDistanceMeters(lap), (metres) => kilometres(metres / 1000)),
  cadence: (workout: Partial<WorkoutRecord>) => (lap: WorkoutLap) =>
    write(runningLapCadence(lap, workout), whole),
};
const other = {
  distance: reader(['total_distance', 'distance'], kilometres),
  cadence: reader(['avg_cadence', 'average_cadence', 'cadence'], whole),
};

/** The laps as a table; what no lap has makes no column. */
export function lapTable(
  laps: readonly WorkoutLap[],
  workout: Partial<WorkoutRecord> = {},
): LapTable {
  const run = isRunningWorkout(workout);
  const load = trainingLoadLabel(workout);
  const cadence = run
    ? { label: t('workoutLaps.stepRate'), unit: 'spm', read: running.cadence(workout) }
    : { label: t('workoutLaps.cadence'), unit: 'rpm', read: other.cadence };
  const columns: (LapColumn & { read: Read; always?: boolean })[] = [
    { key: 'lap', label: t('workoutLaps.lap'), weight: 0.55, read: readLap },
    { key: 'time', label: t('native.n9699c34220a4'), unit: 'h:mm:ss', weight: 1.7, read: readTime },
    {
      key: 'distance',
      label: t('native.n53e4b74e582d'),
      unit: 'km',
      weight: 0.9,
      read: (run ? running : other).distance,
    },
    {
      key: 'heartRate',
      label: t('workoutLaps.heartRate'),
      unit: 'bpm',
      weight: 0.8,
      read: readHeartRate,
    },
    { key: 'power', label: t('workoutLaps.power'), unit: 'W', weight: 0.75, read: readPower },
    {
      key: 'pace',
      label: t('runningMetrics.paceLabel'),
      unit: 'min/km',
      weight: 1,
      // It has its column in every run, and in none but runs.
      read: (lap) => (run ? runningLapPace(lap) : null),
    },
    { key: 'speed', label: t('native.n0a1352219dd5'), unit: 'km/h', weight: 1, read: readSpeed },
    { key: 'cadence', weight: 0.9, ...cadence },
    { key: 'tss', label: workoutMetricLabel(load), unit: load, weight: 0.75, read: readLoad },
  ];
  const texts = columns.map(({ read }) => laps.map(read));
  const filled = columns.flatMap((_, at) => (texts[at]?.some((text) => text !== null) ? [at] : []));
  return {
    columns: columns
      .filter((_, at) => filled.includes(at))
      .map(({ key, label, unit, weight }) => ({ key, label, unit, weight })),
    rows: laps.map((_, lap) => filled.map((at) => workoutDigits(texts[at]?.[lap] ?? '—'))),
  };
}
