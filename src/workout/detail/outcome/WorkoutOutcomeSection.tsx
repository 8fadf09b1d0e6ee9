import { ApiService } from '#/backend/api/apiService';
import type { AthleteOutcome, Id, WorkoutRecord } from '#/backend/types';
import { workoutOutcomeLabelKey, workoutOutcomeState } from '#/workout-model/outcomes/outcome';
import { OutcomeCard } from './OutcomeCard';
import { OutcomeSheet } from './OutcomeSheet';
import { type OutcomeApi, useOutcomeReport } from './useOutcomeReport';

interface WorkoutOutcomeSectionProps {
  workout: WorkoutRecord;
  /** Whose workout it is. */
  athleteId: Id;
  /** Whether the user may report on it. */
  editable?: boolean;
  /** Told of every report that was saved, and of one that was cleared. */
  onSaved: (report: AthleteOutcome | null) => void;
  onOpenActivity?: (activityId: number) => void;
  api?: OutcomeApi;
}

/** What became of a workout, apart from any recorded data. */
export function WorkoutOutcomeSection({
  editable = true,
  onOpenActivity,
  api = ApiService,
  ...about
}: WorkoutOutcomeSectionProps) {
  const outcome = useOutcomeReport({ ...about, api });
  const { workout } = outcome;
  const speaksForItself =
    workoutOutcomeState(workout).recorded &&
    !workout.athlete_outcome &&
    workout.source !== 'manual';
  if (speaksForItself || (!editable && !workoutOutcomeLabelKey(workout))) return null;
  return (
    <>
      <OutcomeCard
        workout={workout}
        onEdit={editable ? outcome.begin : undefined}
        onOpenActivity={onOpenActivity}
      />
      <OutcomeSheet outcome={outcome} api={api} />
    </>
  );
}
