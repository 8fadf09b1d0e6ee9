import { useMemo } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerField } from '#/backend/api/readers';
import type { Answer, WorkoutRecord } from '#/backend/types';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useAppReturn } from '#/shell/requests/useSignals';

type WorkoutAnswer = Answer<{ workout?: WorkoutRecord }>;

const recordIn = (answer: WorkoutAnswer | undefined): WorkoutRecord | undefined =>
  answerField(answer, 'workout');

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
      const reads = await Promise.allSettled(
        workouts.map(({ id }) => ApiService.getWorkoutDay(id)),
      );
      return {
        records: reads.map((read) =>
          read.status === 'fulfilled' ? recordIn(read.value) : undefined,
        ),
        partial: reads.some(({ status }) => status === 'rejected'),
      };
    },
  });
  useAppReturn(() => {
    if (data?.partial) retry();
  });
  const shown = useMemo(
    () =>
      workouts.map((workout, index) => {
        const record = data?.records[index];
        return record
          ? { ...workout, ...record }
          : withKept(workout, recordIn(ApiService.keptWorkoutDay(workout.id)));
      }),
    [workouts, data],
  );
  return { shown, loading, partial: data?.partial === true };
}
