import { t } from '#/locale/translate';
import { positiveNumber } from '#/workout-model/numbers';
import { formatPaceSeconds } from '#/workout-model/pace';
import type { ShareWorkoutSummary } from '../page/payload';

export type FigureKey =
  'distance' | 'duration' | 'pace' | 'ascent' | 'power' | 'np' | 'tss' | 'wkg' | 'maxPower';

export interface Figure {
  key: FigureKey;
  label: string;
  value: string;
  unit: string;
}

/** 1:02:05, or 12:34 for less than an hour. */
function clock(seconds: number): string {
  const whole = Math.round(seconds);
  const parts = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60, whole % 60];
  if (parts[0] === 0) parts.shift();
  return parts.map((part, at) => (at ? String(part).padStart(2, '0') : part)).join(':');
}

const whole = (value: number): string => String(Math.round(value));

/** Short ways are known in metres, such as those of swimmers. */
const distance = (metres: number): [value: string, unit: string] =>
  metres < 1000
    ? [whole(metres), 'actualEntry.meters']
    : [(metres / 1000).toFixed(metres < 10_000 ? 2 : 1), 'actualEntry.km'];

type Show = (value: number) => [value: string, unit?: string];
const watts: Show = (value) => [whole(value), 'annualRecords.unit_power'];

const sources: Record<FigureKey, [value: (workout: ShareWorkoutSummary) => unknown, Show]> = {
  distance: [(workout) => workout.distance, distance],
  duration: [(workout) => workout.total_time, (value) => [clock(value)]],
  pace: [
    (workout) => workout.running_metrics?.avg_pace_seconds_per_km,
    (value) => [formatPaceSeconds(value), 'annualRecords.unit_pace'],
  ],
  ascent: [(workout) => workout.total_ascent, (value) => [whole(value), 'actualEntry.meters']],
  power: [(workout) => workout.power_average, watts],
  np: [(workout) => workout.np, watts],
  tss: [(workout) => workout.tss_actual, (value) => [whole(value)]],
  wkg: [(workout) => workout.wkg, (value) => [value.toFixed(2), 'native.n54aa529f1280']],
  maxPower: [(workout) => workout.max_power, watts],
};

export const FIGURE_KEYS = Object.keys(sources) as FigureKey[];

/** The figures that are known of a workout, the most telling ones first. */
export const figuresOf = (workout: ShareWorkoutSummary): Figure[] =>
  FIGURE_KEYS.flatMap((key) => {
    const [read, show] = sources[key];
    const value = positiveNumber(read(workout));
    if (value === null) return [];
    const [text, unit] = show(value);
    return { key, label: t(`workoutShare.metrics.${key}`), value: text, unit: unit ? t(unit) : '' };
  });
