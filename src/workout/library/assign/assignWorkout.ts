import { ApiService } from '#/backend/api/apiService';
import { recordsOf } from '#/backend/api/readers';
import { sameId } from '#/backend/store/ids';
import type { CalendarDayExtra, Id, LibraryExercise, WorkoutRecord } from '#/backend/types';
import { createEntrySender } from '#/calendar/entries/sendEntry';
import { dayOfDateKey } from '#/locale/serverDay';
import { isSameText } from '#/shell/requests/sameContent';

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
export type Outcome = { id: Id; failure?: unknown };

const findIn =
  ({ title, workout_type: type }: LibraryExercise) =>
  ({ workouts }: CalendarDayExtra): WorkoutRecord | undefined =>
    recordsOf(workouts).find(
      (workout) =>
        isSameText(workout.title, title) &&
        (!type?.id || sameId(workout.workout_type_id ?? workout.workout_type?.id, type.id)),
    );

/**
 * Puts saved workouts on calendars. Where no answer came, the day is looked at before a failure is
 * told, and again before the workout is sent a second time.
 */
export function createAssigner() {
  const doubtful = new Map<string, ReturnType<typeof createEntrySender<WorkoutRecord>>>();

  /** Nothing for whom it wasn't wanted any more by the time that their day was known. */
  async function assign(
    { exercise, date, isWanted = () => true }: Assignment,
    id: Id,
  ): Promise<Outcome | undefined> {
    const key = `${exercise.id} ${id} ${date}`;
    const send = doubtful.get(key) ?? createEntrySender<WorkoutRecord>();
    doubtful.set(key, send);
    const body = { user_id: id, selected_day: dayOfDateKey(date) };
    let isStopped = false;
    try {
      await send({
        athleteId: id,
        date,
        async send() {
          isStopped = !isWanted();
          if (isStopped) throw new Error();
          await ApiService.addExerciseToWorkout(exercise.id, body);
        },
        find: findIn(exercise),
      });
    } catch (failure) {
      if (isStopped) return undefined;
      return { id, failure: failure ?? new Error() };
    }
    doubtful.delete(key);
    return { id };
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
