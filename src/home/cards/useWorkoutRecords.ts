import { useMemo } from 'react';
import { keptOf, read } from '#/backend/api/read';
import { workoutOf } from '#/backend/api/workoutReads';
import type { WorkoutRecord } from '#/backend/types';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useNextLook } from '#/shell/requests/useSignals';

/** A workout as its list has it, with what the phone still knows of it. */
const withKept = (workout: WorkoutRecord, kept: WorkoutRecord | undefined): WorkoutRecord => {
  const told = Object.entries(workout).filter(([, value]) => value != null);
  return { ...workout, ...kept, ...Object.fromEntries(told) };
};

/**
 * The workouts of a list with all that the server knows of them. Until that is there, and where it
 * doesn't come, they are as the list and the phone have them.
 */
export function useWorkoutRecords(workouts: readonly WorkoutRecord[], refreshKey: unknown) {
  const about = workouts.map(({ id }) => id).join(',');
  const { data, loading, retry } = useAnswer({
    ask: about ? `${about} ${refreshKey}` : undefined,
    about,
    ofRevision: true,
    async read() {
      const reads = await Promise.allSettled(workouts.map(({ id }) => read(workoutOf(id))));
      return {
        records: reads.map((each) => (each.status === 'fulfilled' ? each.value : undefined)),
        partial: reads.some(({ status }) => status === 'rejected'),
      };
    },
  });
  useNextLook(() => {
    if (data?.partial) retry();
  });
  const shown = useMemo(
    () =>
      workouts.map((workout, index) => {
        const record = data?.records[index];
        return record
          ? { ...workout, ...record }
          : withKept(workout, keptOf(workoutOf(workout.id)));
      }),
    [workouts, data],
  );
  return { shown, loading, partial: data?.partial === true };
}
