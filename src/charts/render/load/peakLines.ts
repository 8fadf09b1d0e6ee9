/*
 * Turns groups of best peaks into chart lines, one for each group that has points. A group's
 * records are read into points and put in order, and its label comes from the peak type, with the
 * duration added where that name has no digit. A group without points gives no line.
 */
import { isRecord, recordsOf } from '#/backend/api/readers';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { inOrder, type PeriodicPoint, type PeriodicSeries, pointsOn } from './points';
import type { BestPeakGroup, ChartRow } from './report';

const NAMES = new Map([
  ['heart_rate', 'HR '],
  ['speed', 'Speed '],
  ['pace', 'Pace '],
  ['cadence', 'Cadence '],
]);

/** "power_20min" is Power 20min. */
function nameOf(peakType: string, kind: string): string {
  // A kind that NAMES doesn't hold is read as power.
  const [word, name] = NAMES.has(kind) ? [kind, NAMES.get(kind) ?? ''] : ['power', 'Power '];
  const named = peakType.toLowerCase().startsWith(word)
    ? name + peakType.slice(word.length)
    : peakType;
  // "Power _20min" has a space and an underscore in a row; together they become one space.
  return named.replace(/[_\s]+/g, ' ').trim();
}

function durationOf(seconds: number | null): string {
  if (seconds === null) return '';
  // 59 gives (59s), 60 gives (1 min) and 90 rounds up to (2 min).
  return seconds < 60 ? ` (${seconds}s)` : ` (${Math.round(seconds / 60)} min)`;
}

function peakPoints(peak: ChartRow): PeriodicPoint[] {
  const workout = isRecord(peak.workout) ? peak.workout : {};
  const value = serverNumber(peak.value ?? peak.peak_value);
  const workoutId = positiveNumber(workout.id ?? peak.workout_id) ?? undefined;
  return pointsOn(peak.record_date ?? workout.workout_day, value && Math.round(value)).map(
    (point) => ({ ...point, workoutId }),
  );
}

/** A line for each duration of the best peaks; its colour goes with its place in the list. */
export function bestPeakLines(
  groups: readonly BestPeakGroup[] | null | undefined,
  kind: string,
  colors: readonly string[],
): PeriodicSeries[] {
  // The index counts groups without points too, so a line keeps its colour when one before it is
  // left out.
  return recordsOf(groups).flatMap(({ peak_type, points }, at) => {
    const peaks = recordsOf(points);
    const found = inOrder(peaks.flatMap(peakPoints));
    if (found.length === 0) return [];
    const name = nameOf(String(peak_type ?? ''), kind);
    const duration = durationOf(positiveNumber(peaks[0]?.interval));
    return {
      key: `peak ${peak_type}`,
      label: /\d/.test(name) ? name : (name || 'Peak') + duration,
      color: colors[at % colors.length] as string,
      points: found,
      kind: 'dotline',
      axis: 'left',
    };
  });
}
