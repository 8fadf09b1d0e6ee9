/*
 * Draws the workout's hero card and, where an answer can be saved, the dialog that asks how it
 * felt. The answer shown is the one on the record, until a saved one takes its place for that same
 * record object. Card and dialog both read it from `said`, and saving passes it on as what stood
 * before. The dialog opens by a press on the card or by a prompt that comes at most once while
 * this is mounted.
 */
import { useState } from 'react';
import type { WorkoutRecord } from '#/backend/types';
import { WorkoutFeelingModal } from '#/calendar/completion/WorkoutFeelingModal';
import { workoutDigits, workoutMetricLabel } from '#/design/text/digits';
import { t } from '#/locale/translate';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { SecToHMS } from '#/workout-model/clock';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import {
  parseWorkoutFeeling,
  parseWorkoutRpe,
  shouldAutoPromptWorkoutFeeling,
  WORKOUT_FEELING_EMOJIS,
  WORKOUT_FEELING_LABEL_KEYS,
  type WorkoutFeeling,
} from '#/workout-model/outcomes/feeling';
import { HeroCard, type SubjectiveMetric } from './kit/HeroCard';
import { buildHeroMetrics } from './metrics/heroMetrics';
import { useFeelingPrompt } from './useFeelingPrompt';

export interface SummaryHeroProps {
  workout: WorkoutRecord;
  /** Lets the athlete say how it felt, in place of what stood there; fails when that wasn't stored. */
  onFeelingSave?: (answer: WorkoutFeeling, before: WorkoutFeeling) => Promise<unknown>;
}

/** Load reckoned from power that is in doubt isn't shown. */
const heroLoad = (workout: WorkoutRecord): number | null =>
  workout.training_load_method === 'pwr_quarantined'
    ? null
    : (serverNumber(workout.tss_actual) ?? serverNumber(workout.tss_planned));

/**
 * An answer that is null is left out, so the list may be empty, and feeling comes before effort.
 */
function subjectiveMetrics({ feeling, rpe }: WorkoutFeeling): SubjectiveMetric[] {
  const metrics: SubjectiveMetric[] = [];
  if (feeling !== null) {
    // Feelings count from 1 and the tables from 0: feeling 5 reads entry 4. Without an entry, the
    // text is empty.
    const value = WORKOUT_FEELING_EMOJIS[feeling - 1] ?? '';
    const key = WORKOUT_FEELING_LABEL_KEYS[feeling - 1];
    const label = key ? t(key) : '';
    metrics.push({ key: 'feeling', value, label, isEmoji: true });
  }
  if (rpe !== null) {
    const label = t('workoutDetail.summary.heroRpe');
    metrics.push({ key: 'rpe', value: workoutDigits(rpe), label });
  }
  return metrics;
}

/** The workout in its main figures, with what the athlete said of it. */
export function SummaryHero({ workout, onFeelingSave }: SummaryHeroProps) {
  const { id, feeling, rpe } = workout;
  const { write, busy } = useRequestGuard(id);
  // `asking` is whether the dialog is open; `asked` stays true after the prompt, so closing the
  // dialog doesn't bring it back.
  const [asking, setAsking] = useState(false);
  const [asked, setAsked] = useState(false);
  // What was saved holds until the workout is read again.
  const [saved, setSaved] = useState<{ workout: WorkoutRecord; answer: WorkoutFeeling }>();
  // Made anew on each render, so `said === stored` below holds exactly when no saved answer
  // applies.
  const stored = { feeling: parseWorkoutFeeling(feeling), rpe: parseWorkoutRpe(rpe) };
  // Compared by identity: a workout that was read again is a new object, and its own answer counts
  // from then on.
  const said = saved?.workout === workout ? saved.answer : stored;
  // The report of a result may have said how hard it was already.
  const effort = said === stored ? parseWorkoutRpe(workout.athlete_outcome?.rpe) : null;

  // `saved` counts here for any record: after an answer was given by hand, a newly read workout
  // doesn't prompt either.
  const due = Boolean(onFeelingSave) && !asked && !saved && shouldAutoPromptWorkoutFeeling(workout);
  useFeelingPrompt(due, () => {
    setAsked(true);
    setAsking(true);
  });

  const save = (answer: WorkoutFeeling) =>
    write(async () => {
      // Awaited before the answer is kept: if storing fails, the old one goes on showing. After a
      // change from 2 to 5, the next save passes 5 as what stood before, even if the record still
      // says 2.
      await onFeelingSave?.(answer, said);
      setSaved({ workout, answer });
    });

  // The recorded time goes first, then the planned one; when both give null, a dash is shown.
  const seconds = positiveNumber(workout.total_time) ?? positiveNumber(workout.total_time_planned);
  // Digits and labels are put into their display form last, after the metrics were built from the
  // plain workout.
  const metrics = buildHeroMetrics(workout, heroLoad(workout)).map((metric) => ({
    ...metric,
    value: workoutDigits(metric.value),
    label: workoutMetricLabel(metric.label),
  }));
  return (
    <>
      <HeroCard
        showIdentity={false}
        duration={seconds === null ? '—' : workoutDigits(SecToHMS(seconds))}
        durationLabel={t('workoutDetailParity.duration')}
        metrics={metrics}
        subjectiveMetrics={subjectiveMetrics(said)}
        onSubjectivePress={onFeelingSave && (() => setAsking(true))}
      />
      {onFeelingSave && (
        <WorkoutFeelingModal
          visible={asking}
          initialFeeling={said.feeling}
          initialRpe={said.rpe ?? effort}
          saving={busy}
          onClose={() => setAsking(false)}
          onSave={save}
        />
      )}
    </>
  );
}
