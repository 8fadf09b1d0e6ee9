/*
 * Turns a workout summary into the labelled texts that a story can show. A table pairs each
 * figure's key with a function that reads the raw field and one that formats it, and the order of
 * that table is the order in which figures appear. Fields may hold numbers, numeric strings or
 * nothing: each passes through positiveNumber first, so formatting only sees usable numbers.
 */
import { formatMeasure } from '#/locale/formatMeasure';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { shortClock } from '#/workout-model/clock';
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

const whole = (value: number): string => formatMeasure(value);

/** Short ways are known in metres, such as those of swimmers. */
function distance(metres: number): [value: string, unit: TextKey] {
  if (metres < 1000) return [whole(metres), 'actualEntry.meters'];
  // A long way needs fewer decimals: 9876 m reads 9.88 km, but 57,640 m reads 57.6 km.
  const decimals = metres < 10_000 ? 2 : 1;
  return [formatMeasure(metres / 1000, decimals, decimals), 'actualEntry.km'];
}

/**
 * Without a unit key the figure gets an empty unit, as a duration or a tss does.
 */
type Show = (value: number) => [value: string, unit?: TextKey];
const watts: Show = (value) => [whole(value), 'annualRecords.unit_power'];

const sources: Record<FigureKey, [value: (workout: ShareWorkoutSummary) => unknown, Show]> = {
  distance: [(workout) => workout.distance, distance],
  duration: [(workout) => workout.total_time, (value) => [shortClock(Math.round(value))]],
  pace: [
    (workout) => workout.running_metrics?.avg_pace_seconds_per_km,
    (value) => [formatPaceSeconds(value), 'annualRecords.unit_pace'],
  ],
  ascent: [(workout) => workout.total_ascent, (value) => [whole(value), 'actualEntry.meters']],
  power: [(workout) => workout.power_average, watts],
  np: [(workout) => workout.np, watts],
  tss: [(workout) => workout.tss_actual, (value) => [whole(value)]],
  wkg: [(workout) => workout.wkg, (value) => [formatMeasure(value, 2, 2), 'native.n54aa529f1280']],
  maxPower: [(workout) => workout.max_power, watts],
};

/**
 * Object.keys keeps the order in which the table was written, so moving an entry there moves the
 * figure on the story.
 */
export const FIGURE_KEYS = Object.keys(sources) as FigureKey[];

/** The figures that are known of a workout, the most telling ones first. */
export const figuresOf = (workout: ShareWorkoutSummary): Figure[] =>
  FIGURE_KEYS.flatMap((key) => {
    const [read, show] = sources[key];
    const value = positiveNumber(read(workout));
    // An empty list makes flatMap drop the figure, so a distance of 0 leaves no gap and no "0 m".
    if (value === null) return [];
    const [text, unit] = show(value);
    return { key, label: t(`workoutShare.metrics.${key}`), value: text, unit: unit ? t(unit) : '' };
  });
