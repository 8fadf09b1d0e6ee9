import { ApiService } from '#/backend/api/apiService';
import { answerField, answerRecord } from '#/backend/api/readers';
import type { Id, WorkoutRecord } from '#/backend/types';
import { useAnswer } from '#/shell/requests/useAnswer';
import { useAppReturn } from '#/shell/requests/useSignals';

async function readWorkout(id: Id): Promise<WorkoutRecord | undefined> {
  const answer = await ApiService.getWorkoutDay(id);
  return answerField(answer, 'workout') ?? (answerRecord(answer) as WorkoutRecord | undefined);
}

/**
 * The workouts of a list with all that the server knows of them. Until that is there, and where it
 * doesn't come, they are as the list has them.
 */
export function useWorkoutRecords(workouts: readonly WorkoutRecord[], refreshKey: unknown) {
  const ids = workouts.map(({ id }) => id);
  const about = ids.join(',');
  const { data, loading, retry } = useAnswer({
    ask: about ? `${about} ${refreshKey}` : undefined,
    about,
    async read() {
      const reads = await Promise.allSettled(ids.map(readWorkout));
      return {
        records: reads.map((read) => (read.status === 'fulfilled' ? read.value : undefined)),
        partial: reads.some(({ status }) => status === 'rejected'),
      };
    },
  });
  useAppReturn(() => {
    if (data?.partial) retry();
  });
  return {
    shown: workouts.map((workout, index) => ({ ...workout, ...data?.records[index] })),
    loading,
    partial: data?.partial === true,
  };
}
