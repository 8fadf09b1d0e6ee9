/*
 * Decides which figures a metric page shows and in what order, and gives each its label, formatted
 * value and unit. A pair of large keys and a list of further ones come from the preferences while
 * live, or from a fixed table per sport for averages. Each key is then looked up in a record that
 * is built anew from the state on every call. Choosing and formatting share only the keys, and
 * nothing is kept between calls.
 */
import { MISSING } from '#/locale/digits';
import { t } from '#/locale/translate';
import { decimals, formatTime, pace } from '../display/format';
import {
  fieldLabel,
  type MainMetric,
  type RecorderField,
  type RecorderPreferences,
} from '../preferences/preferences';
import { powerTrainingMetrics } from '../statistics/powerTrainingMetrics';
import type { RecordingSport, RecordingState } from '../types';

export type ShownMetric = Exclude<MainMetric, 'auto'>;

/** One figure of the metric pages. */
export interface RecorderMetric {
  key: string;
  label: string;
  value: string;
  /** None for times. */
  unit?: string;
  /** What a press makes the main metric. */
  promote?: ShownMetric;
}

export interface MetricsInput {
  state: RecordingState;
  sport: RecordingSport;
  preferences: RecorderPreferences;
  mode: 'live' | 'averages';
  ftp: number | string | null | undefined;
}

/** The metric that is shown first, in large. */
export function mainMetric({
  state,
  sport,
  preferences,
}: Pick<MetricsInput, 'state' | 'sport' | 'preferences'>): ShownMetric {
  // Comes before the preference, so a heart-rate recording leads with hr even where the
  // preferences name power.
  if (sport === 'heartRate') return 'hr';
  const { mainMetric: chosen } = preferences;
  if (chosen !== 'auto') return chosen;
  const running = sport === 'running';
  // On auto, the target of the current workout step leads. Without a workout, a step or a target,
  // running falls back to speed and the other case to power. A runner's speed then turns into
  // pace, while a speed chosen outright has already been returned as it is.
  const target = state.workout?.step?.metric ?? (running ? 'speed' : 'power');
  return target === 'speed' && running ? 'pace' : target;
}

type AverageKey = 'avgHr' | 'avgPower' | 'np' | 'avgPace' | 'avgCadence' | 'if' | 'tss';
type MetricKey = RecorderField | AverageKey;

/**
 * The last sample decides whether there is a value at all: while its power is null, the result is
 * null even if a smoothed average of, say, 210 W is still in the state. Otherwise a silent meter
 * would seem to go on measuring.
 */
function shownPower({ state, preferences: { powerSmoothing } }: MetricsInput): number | null {
  const { power } = state.lastSample;
  if (power === null || powerSmoothing === 1) return power;
  // Nothing is averaged before the start.
  return (powerSmoothing === 3 ? state.avgPower3s : state.avgPower30s) ?? power;
}

/**
 * Works out all entries, whichever are shown. The record type makes the compiler ask for an entry
 * here whenever a key is added to either union.
 */
function createMetrics(input: MetricsInput): Record<MetricKey, Omit<RecorderMetric, 'key'>> {
  const { state, sport, preferences, ftp } = input;
  const { lastSample, statistics, lapStatistics } = state;
  const running = sport === 'running';
  const load = powerTrainingMetrics(state.powerInsights, ftp);
  const smoothing = preferences.powerSmoothing;
  const field = (key: RecorderField, value: string, unit?: string) => ({
    label: fieldLabel(key),
    value,
    unit,
  });
  // Serves two keys, averageSpeed and avgPace, so both show a pace for runners and km/h otherwise.
  const averageSpeed = {
    label: t(running ? 'recorder.metric.averagePace' : 'recorder.metric.averageSpeed'),
    value: running ? pace(statistics.speed.average) : decimals(statistics.speed.average, 1),
    unit: running ? 'min/km' : 'km/h',
  };
  const averagePower = decimals(statistics.power.average);
  const cadenceUnit = running ? 'spm' : 'rpm';
  return {
    power: {
      label:
        smoothing === 1
          ? t('recorder.metric.power')
          : t('recorder.metric.smoothedPower', { seconds: smoothing }),
      value: decimals(shownPower(input)),
      unit: 'W',
      promote: 'power',
    },
    speed: { ...field('speed', decimals(lastSample.speed, 1), 'km/h'), promote: 'speed' },
    pace: { ...field('pace', pace(lastSample.speed), 'min/km'), promote: 'pace' },
    hr: { ...field('hr', decimals(lastSample.hr), 'bpm'), promote: 'hr' },
    cadence: field('cadence', decimals(lastSample.cadence), cadenceUnit),
    distance: field('distance', decimals(state.distance / 1000, 2), 'km'),
    elapsedTime: field('elapsedTime', formatTime(state.elapsedTime)),
    movingTime: field('movingTime', formatTime(state.movingTime)),
    lapTime: field('lapTime', formatTime(state.elapsedTime - state.lapStartTime)),
    lapAveragePower: field('lapAveragePower', decimals(lapStatistics.power.average), 'W'),
    lapAverageHr: field('lapAverageHr', decimals(lapStatistics.hr.average), 'bpm'),
    averageSpeed,
    averagePower: field('averagePower', averagePower, 'W'),
    // Worked out from the power at the pedals, which a runner's sensor doesn't measure.
    calories: field('calories', running ? MISSING : decimals(load.calories), 'kcal ≈'),
    avgHr: {
      label: t('recorder.metric.averageHr'),
      value: decimals(statistics.hr.average),
      unit: 'bpm',
    },
    avgPower: { label: t('recorder.metric.averagePower'), value: averagePower, unit: 'W' },
    np: {
      label: t('recorder.metric.normalizedPower'),
      value: decimals(load.normalizedPower),
      unit: 'NP · W',
    },
    avgPace: averageSpeed,
    avgCadence: {
      label: t('recorder.metric.averageCadence'),
      value: decimals(statistics.cadence.average),
      unit: cadenceUnit,
    },
    if: {
      label: t('recorder.metric.intensityFactor'),
      value: decimals(load.intensityFactor, 2),
      unit: 'IF',
    },
    tss: {
      label: t('recorder.metric.trainingStress'),
      value: decimals(load.tss, 1),
      unit: 'TSS ≈',
    },
  };
}

interface Choice {
  /** The two large figures. */
  first: readonly [MetricKey, MetricKey];
  others: readonly MetricKey[];
}

/**
 * The averages pages are fixed by sport: neither the preferred fields nor the preferred main
 * metric changes them.
 */
const averages: Record<RecordingSport, Choice> = {
  heartRate: { first: ['avgHr', 'elapsedTime'], others: ['lapTime', 'calories'] },
  running: {
    first: ['avgPace', 'avgHr'],
    others: ['avgCadence', 'avgPower', 'distance', 'elapsedTime', 'lapTime', 'calories'],
  },
  cycling: {
    first: ['avgPower', 'np'],
    others: ['avgHr', 'avgCadence', 'averageSpeed', 'if', 'tss', 'calories'],
  },
};

/**
 * Puts the main metric beside a partner that depends on the sport, then lists the preferred fields
 * without those two. In cycling the partner is heart rate, unless that already leads; then it is
 * speed.
 */
function liveChoice(input: MetricsInput): Choice {
  const { sport, preferences } = input;
  const main = mainMetric(input);
  const partner =
    sport === 'heartRate'
      ? 'elapsedTime'
      : sport === 'running'
        ? 'distance'
        : main === 'hr'
          ? 'speed'
          : 'hr';
  const speed: MetricKey[] = sport === 'heartRate' ? [] : ['speed'];
  // The set keeps the order of the preferences and drops duplicates. Speed is added at the end, or
  // stays where it was if it is among the fields. With hr leading in cycling, speed is the partner
  // and the deletion below takes it out again, so no figure appears twice.
  const wanted = new Set<MetricKey>([...preferences.fields, ...speed]);
  wanted.delete(main);
  wanted.delete(partner);
  return { first: [main, partner], others: [...wanted] };
}

/** What a metric page shows, from the two large figures on. */
export function recorderMetrics(input: MetricsInput): {
  first: RecorderMetric[];
  others: RecorderMetric[];
} {
  const { first, others } = input.mode === 'live' ? liveChoice(input) : averages[input.sport];
  const metrics = createMetrics(input);
  // The record's entries leave out the key by type, so spreading one can't overwrite the key set
  // here.
  const named = (key: MetricKey): RecorderMetric => ({ key, ...metrics[key] });
  return { first: first.map(named), others: others.map(named) };
}
