import { useContext, useState } from 'react';
import type { AthleteOutcome, Id, WorkoutRecord } from '#/backend/types';
import { ScreenInFront } from '#/design/sheets/modalTurns';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import type { WorkoutFeeling } from '#/workout-model/outcomes/feeling';

/** What the ticks of a day ask of the server. */
export interface CompletionWork {
  completeWorkout(id: Id): Promise<AthleteOutcome | undefined>;
  clearWorkout(id: Id): Promise<unknown>;
  loadFeedback(id: Id): Promise<WorkoutFeeling>;
  saveFeedback(id: Id, feedback: WorkoutFeeling, stored: WorkoutFeeling): Promise<unknown>;
  onError(failure: unknown): void;
}

/** The question how a workout felt, with the answer that is stored so far. */
interface FeedbackStep extends WorkoutFeeling {
  id: Id;
}

const isTicked = (outcome: AthleteOutcome | null | undefined): boolean =>
  outcome?.method === 'quick' && outcome.status === 'completed';

/** Done as ticked, or as somebody has reported in numbers meanwhile, which may be a part of it. */
const isConfirmed = (outcome: AthleteOutcome | undefined): boolean =>
  outcome?.status === 'completed' || (outcome?.status === 'partial' && outcome.method === 'manual');

const NOTHING_SAID: WorkoutFeeling = { feeling: null, rpe: null };

/** A tick on its way to the server: the box shows it already. */
interface PendingTick {
  id: Id;
  ticked: boolean;
}

/** Brings a tick to the server. What it returns is to be asked then. */
async function sendTick(
  { id, ticked }: PendingTick,
  work: CompletionWork,
  onConfirmed: () => void,
): Promise<FeedbackStep | undefined> {
  if (!ticked) {
    await work.clearWorkout(id);
    return undefined;
  }
  const outcome = await work.completeWorkout(id);
  if (!isConfirmed(outcome)) throw new Error('Completion was not confirmed');
  onConfirmed();
  const stored = await work.loadFeedback(id).catch(() => NOTHING_SAID);
  return { id, ...stored };
}

/** Ticks workouts as done, takes ticks back, and asks how a workout felt once it counts as done. */
export function useCalendarWorkoutCompletion(athleteId: Id | undefined, work: CompletionWork) {
  const { write, busy } = useRequestGuard(athleteId);
  const [pending, setPending] = useState<PendingTick | null>(null);
  const [feedback, setFeedback] = useState<FeedbackStep | null>(null);
  const inFront = useContext(ScreenInFront);
  const [wasInFront, setWasInFront] = useState(inFront);
  if (inFront !== wasInFront) {
    setWasInFront(inFront);
    // The workout's own page asks as well. Until the return, the sheet has its time to leave the screen.
    if (inFront && !busy) setFeedback(null);
  }

  const complete = ({ id, athlete_outcome }: WorkoutRecord) =>
    write(async ({ isInFront }) => {
      const tick = { id, ticked: !isTicked(athlete_outcome) };
      const settle = () => setPending(null);
      setPending(tick);
      await sendTick(tick, work, settle)
        // Whoever has gone elsewhere meanwhile is not asked there.
        .then((question) => question && isInFront() && setFeedback(question))
        .catch((failure) => void work.onError(failure))
        .finally(settle);
    });

  /** Fails when the answer was not saved: the sheet stays open with it. */
  const submitFeedback = (answer: WorkoutFeeling) =>
    write(async () => {
      if (!feedback) return;
      await work.saveFeedback(feedback.id, answer, feedback).catch((failure) => {
        work.onError(failure);
        throw failure;
      });
    });

  return {
    complete: feedback ? async () => undefined : complete,
    pending,
    feedback,
    savingFeedback: busy && feedback !== null,
    submitFeedback,
    /** Nobody leaves before it is known whether the answer was saved. */
    dismissFeedback() {
      if (!busy) setFeedback(null);
    },
  };
}
