import type { MetricRange, WorkoutRecord } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { isRunningWorkout } from '#/workout-model/running';
import type { StatsRow } from '../../detail/summary/kit/StatsTable';
import { statValue } from './performanceFields';
import type { SelectionFigures } from './selectionFigures';

/** The table would draw a dash for what is missing. */
const BLANK = ' ';

const cell = (value: unknown): string => {
  const text = statValue(value);
  return text === MISSING ? BLANK : text;
};

function rowOf(title: TextKey, unit: string, range: MetricRange | null | undefined): StatsRow[] {
  const [min, avg, max] = [cell(range?.min), cell(range?.avg), cell(range?.max)];
  const known = [min, avg, max].some((text) => text.trim() !== '');
  return known ? [{ caption: t(title), label: unit, min, avg, max }] : [];
}

/** What the sensors measured, in all of a workout or in a stretch of it. */
export function sensorRows(
  workout: WorkoutRecord | null | undefined,
  selected: SelectionFigures | undefined,
): StatsRow[] {
  const running = isRunningWorkout(workout);
  const details = workout?.details;
  const ranges = selected
    ? selected.min_max_avg
    : (details?.min_max_avg ?? details?.data?.min_max_avg);
  const { running_metrics: run } = selected ?? workout ?? {};
  return [
    ...rowOf('native.n66d1c835e5f7', 'bpm', ranges?.heart_rate),
    ...rowOf('native.n191408bbdf45', 'W', ranges?.power),
    ...rowOf(
      'native.nc825d7aadabe',
      running ? 'spm' : 'rpm',
      running ? run?.cadence : ranges?.cadence,
    ),
    ...rowOf('native.n0a1352219dd5', 'km/h', ranges?.speed),
  ];
}
