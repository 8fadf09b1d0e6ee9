import type { WorkoutRecord } from '#/backend/types';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { positiveNumber, roundTo, serverNumber } from '#/workout-model/numbers';
import { formatIntensityPercent } from '#/workout-model/running';
import type { ComparisonRow } from '../kit/ComparisonTable';
import type { WorkoutMetric } from '../kit/metricIcons';
import { trainingLoadLabel } from './trainingLoadLabel';

type Delta = Pick<ComparisonRow, 'delta' | 'deltaTone'>;
type Figure = number | null;

interface Comparison {
  metric: WorkoutMetric;
  label: string;
  planned: Figure;
  done: Figure;
  show: (value: number) => string | number;
  /** Of two figures that are both there. */
  compare?: (planned: number, done: number) => Delta;
}

const SAME: Delta = { delta: null, deltaTone: 'good' };
/** A difference beyond this share of the plan is marked. */
const TOLERANCE = 0.15;

const sign = (difference: number): string => (difference < 0 ? '−' : '+');

function durationDelta(planned: number, done: number): Delta {
  const minutes = Math.round((done - planned) / 60);
  if (minutes === 0) return SAME;
  const longer = minutes > 0;
  const delta = t('native.nc7dc2d24a865', { p0: longer ? '+' : '', p1: minutes });
  return { delta, deltaTone: longer ? 'over' : 'good' };
}

function loadDelta(planned: number, done: number): Delta {
  const points = Math.round(done - planned);
  if (points === 0) return SAME;
  const over = Math.abs(points) > TOLERANCE * planned;
  return { delta: sign(points) + Math.abs(points), deltaTone: over ? 'over' : 'good' };
}

function intensityDelta(planned: number, done: number): Delta {
  // 0.57 less 0.56 is a little below 0.01.
  const difference = roundTo(done - planned, 4);
  const size = Math.abs(difference);
  if (size < 0.01) return SAME;
  const delta = `${sign(difference)}${roundTo(size * 100, 1)}%`;
  return { delta, deltaTone: size > TOLERANCE ? 'over' : 'good' };
}

/** Whole kilometres, but never none for a distance that was covered. */
function kilometres(metres: number): string {
  const whole = Math.round(metres / 1000);
  return `${whole || roundTo(metres / 1000, 3)} km`;
}

export function comparisonDoneTone(planned: Figure, done: Figure): ComparisonRow['doneTone'] {
  if (planned === null || done === null) return null;
  return done >= planned ? 'green' : 'red';
}

function comparisonRow({ metric, label, planned, done, show, compare }: Comparison): ComparisonRow {
  const both = planned !== null && done !== null;
  return {
    metric,
    label,
    planned: planned === null ? null : show(planned),
    done: done === null ? null : show(done),
    ...(compare && (both ? compare(planned, done) : SAME)),
    doneTone: comparisonDoneTone(planned, done),
  };
}

/** What was planned beside what was done, as far as either is known. */
export function buildComparisonRows(workout: Partial<WorkoutRecord>): ComparisonRow[] {
  const comparisons: Comparison[] = [
    {
      metric: 'time',
      label: t('native.n9699c34220a4'),
      planned: positiveNumber(workout.total_time_planned),
      done: positiveNumber(workout.total_time),
      show: SecToHMS,
      compare: durationDelta,
    },
    {
      metric: 'distance',
      label: t('native.n53e4b74e582d'),
      planned: serverNumber(workout.distance_planned),
      done: serverNumber(workout.distance),
      show: kilometres,
    },
    {
      metric: 'load',
      label: trainingLoadLabel(workout),
      planned: serverNumber(workout.tss_planned),
      done: serverNumber(workout.tss_actual),
      show: Math.round,
      compare: loadDelta,
    },
    {
      metric: 'intensity',
      label: 'IF',
      planned: serverNumber(workout.if_planned),
      done: serverNumber(workout.if_actual),
      show: formatIntensityPercent,
      compare: intensityDelta,
    },
    {
      metric: 'calories',
      label: t('native.nf266486560d8'),
      planned: serverNumber(workout.calories_planned),
      done: serverNumber(workout.calories),
      show: (calories) => formatMeasure(Math.trunc(calories)),
    },
  ];
  return comparisons
    .filter(({ planned, done }) => planned !== null || done !== null)
    .map(comparisonRow);
}
