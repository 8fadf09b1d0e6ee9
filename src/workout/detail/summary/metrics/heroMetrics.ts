import type { WorkoutRecord } from '#/backend/types';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import { formatIntensityPercent, isRunningWorkout, workoutPace } from '#/workout-model/running';
import type { HeroMetric } from '../kit/HeroCard';
import { trainingLoadLabel } from './trainingLoadLabel';

/** What a workout comes to in a few figures. The load is the caller's choice, or none. */
export function buildHeroMetrics(
  workout: Partial<WorkoutRecord>,
  load: number | null,
): HeroMetric[] {
  const running = isRunningWorkout(workout);
  const distance = serverNumber(workout.distance);
  const steps = running ? serverNumber(workout.running_metrics?.steps) : null;
  const intensity = serverNumber(workout.if_actual) ?? serverNumber(workout.if_planned);
  const pace = running ? workoutPace(workout) : MISSING;
  const metrics: (HeroMetric | false)[] = [
    distance !== null && {
      value: formatMeasure(distance / 1000, 1, 1),
      label: 'km',
      tone: 'green',
    },
    steps !== null && {
      value: formatMeasure(steps),
      label: t('runningMetrics.steps'),
      tone: 'green',
    },
    load !== null && {
      value: formatMeasure(load),
      label: trainingLoadLabel(workout),
      tone: 'gold',
    },
    intensity !== null && { value: formatIntensityPercent(intensity), label: 'IF', tone: 'pink' },
    pace !== MISSING && { value: pace, label: 'min/km', tone: 'green' },
  ];
  return metrics.filter((metric) => metric !== false);
}
