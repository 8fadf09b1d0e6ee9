import { ApiService } from '#/backend/api/apiService';
import { recordsOf } from '#/backend/api/readers';
import { hasId } from '#/backend/store/ids';
import type { Id, LibraryExercise } from '#/backend/types';
import { createEntrySender } from '#/calendar/entries/sendEntry';
import { dayOfDateKey } from '#/locale/serverDay';
import { isSamePlan } from '#/workout-model/sameWorkout';

/**
 * Browsers send six requests at a time, and phones about as many. More would wait while their time runs
 * out, and so would everything else that the app asks.
 */
const AT_ONCE = 6;

interface Assignment {
  exercise: LibraryExercise;
  athleteIds: readonly Id[];
  /** Such as 1403/01/05. */
  date: string;
  /** Asked before each athlete: the rest is left out once it isn't wanted any more. */
  isWanted?: () => boolean;
}

/** By athlete, in their order: nothing for a workout that is in the calendar, else why it isn't. */
export interface Outcome {
  id: Id;
  failure?: unknown;
  /** An earlier attempt, for another day, may stand there as well. */
  hasEarlier?: boolean;
}

/**
 * Puts saved workouts on calendars. Where no answer came, the day is looked at before a failure is
 * told, and again before the workout is sent a second time.
 */
export function createAssigner() {
  const senders = new Map<Id, ReturnType<typeof createEntrySender>>();

  /** Nothing for whom it wasn't wanted any more by the time that their day was known. */
  async function assign(
    { exercise, date, isWanted = () => true }: Assignment,
    id: Id,
  ): Promise<Outcome | undefined> {
    const send = senders.get(exercise.id) ?? createEntrySender();
    senders.set(exercise.id, send);
    const body = { user_id: id, selected_day: dayOfDateKey(date) };
    let isStopped = false;
    try {
      const earlier = await send({
        athleteId: id,
        date,
        async send() {
          isStopped = !isWanted();
          if (isStopped) throw new Error();
          await ApiService.addExerciseToWorkout(exercise.id, body);
        },
        isIn: ({ workouts }) =>
          recordsOf(workouts).some((each) =>
            // The phone's copy of the library has no steps.
            isSamePlan(each, { structure: each.structure, ...exercise }),
          ),
      });
      return hasId(earlier, id) ? { id, hasEarlier: true } : { id };
    } catch (failure) {
      if (isStopped) return undefined;
      return { id, failure: failure ?? new Error() };
    }
  }

  return async (assignment: Assignment): Promise<Outcome[]> => {
    const { athleteIds, isWanted = () => true } = assignment;
    const outcomes: (Outcome | undefined)[] = [];
    const waiting = athleteIds.entries();
    const work = async () => {
      for (const [at, id] of waiting) {
        if (!isWanted()) return;
        outcomes[at] = await assign(assignment, id);
      }
    };
    await Promise.all(Array.from({ length: AT_ONCE }, work));
    return outcomes.flatMap((outcome) => outcome ?? []);
  };
}
