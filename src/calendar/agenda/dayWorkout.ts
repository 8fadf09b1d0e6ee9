import type { CalendarDayItem, Numeric, WorkoutRecord } from '#/backend/types';
import { kilometresText } from '#/locale/formatMeasure';
import { phoneDay } from '#/locale/serverDay';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { isRestDay } from '#/workout-model/days/restDay';
import { localSportName } from '#/workout-model/days/workoutItem';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import {
  canMarkWorkoutComplete,
  workoutOutcomeLabelKey,
  workoutOutcomeState,
  workoutResultComparison,
} from '#/workout-model/outcomes/outcome';
import { gregorianDateParam } from '../days/dayKeys';
import { knownFigures } from '../days/workouts';
import type { CalendarCardItem, CalendarWorkoutStatus } from './workoutCardItem';

type CardFacts = Omit<CalendarCardItem, 'icon' | 'structurePreview'> & {
  /** Whether the box for "done" is offered to those who may edit the workout. */
  tickable: boolean;
};

/** What the card says of a workout of the day. */
export function dayWorkoutFacts(
  workout: WorkoutRecord,
  day: CalendarDayItem,
  today: string = phoneDay(),
): CardFacts {
  const view = {
    ...workout,
    workout_day: gregorianDateParam(day),
  };
  const state = workoutOutcomeState(view, today);
  const markable = canMarkWorkoutComplete(view, today);
  const ticked = state.done && workout.athlete_outcome?.method === 'quick';
  const open = !state.done && !workout.athlete_outcome;
  return {
    id: String(workout.id),
    feeling: workout.feeling,
    rpe: workout.rpe,
    sport: localSportName(workout.workout_type?.name) || 'Workout',
    workoutType: workout.workout_subtype?.name ?? '',
    title: workout.title ?? 'Workout',
    annualRecordsCount: workout.annual_records_count,
    calendarStatus: statusOf(state, markable),
    resultComparison: comparisonLines(workout),
    outcomeLabel: outcomeLabel(workoutOutcomeLabelKey(view, today), state.partial),
    metrics: metricTexts(workout),
    done: state.done,
    completionChecked: ticked,
    tickable: !isRestDay(workout) && (markable || open || ticked),
  };
}

function statusOf(
  { notDone, done, pending }: ReturnType<typeof workoutOutcomeState>,
  markable: boolean,
): CalendarWorkoutStatus {
  if (notDone) return 'missed';
  if (done) return 'done';
  return pending || markable ? 'pending' : 'future';
}

const outcomeLabel = (key: TextKey | null, partial: boolean): string | undefined =>
  key ? [t(key), partial && t('workoutOutcome.partial')].filter(Boolean).join(' · ') : undefined;

/** The plan, then the result; nothing without both. */
function comparisonLines(workout: WorkoutRecord): string[] | undefined {
  const comparison = workoutResultComparison(workout);
  if (!comparison) return undefined;
  const side = ({ duration, load }: { duration?: Numeric | null; load?: Numeric | null }) => {
    const seconds = serverNumber(duration);
    const stress = serverNumber(load);
    const parts = [
      seconds !== null && `${Math.round(seconds / 60)} ${t('manualEntry.minutes')}`,
      stress !== null && `${stress} TSS`,
    ];
    return parts.filter(Boolean).join(' · ') || '—';
  };
  return [
    `${t('actualEntry.planned')}: ${side(comparison.planned)}`,
    `${t('actualEntry.actual')}: ${side(comparison.actual)}`,
  ];
}

/** Read out with the card. */
function metricTexts(workout: WorkoutRecord): string[] {
  const { duration, load } = knownFigures(workout);
  const distance = positiveNumber(workout.distance);
  return [
    duration !== null && SecToHMS(duration).replace(/^0(?=\d:)/, ''),
    load !== null && `${Math.round(load)} ${t('native.n943d7080a147')}`,
    distance !== null && kilometresText(distance, 1),
  ].filter((text) => text !== false);
}
