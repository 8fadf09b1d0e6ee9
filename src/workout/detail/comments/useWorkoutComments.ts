import { ApiService } from '#/backend/api/apiService';
import { answerField, recordsOf } from '#/backend/api/readers';
import { getHttpStatus } from '#/backend/http/errors';
import type { Id, WorkoutComment, WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';

/** Of the discussion; the planner's own note has another type. */
const DISCUSSION = 2;

/** Whether the thread holds the comment now, and didn't before. */
async function hasArrived(
  workoutId: Id,
  description: string,
  before: readonly WorkoutComment[],
): Promise<boolean> {
  const answer = await ApiService.getWorkoutDay(workoutId, { force: true }).catch(() => undefined);
  const known = new Set(before.map(({ id }) => id));
  return recordsOf(answerField(answer, 'workout')?.comments).some(
    (comment) => !known.has(comment.id) && comment.description === description,
  );
}

interface WorkoutCommentsOptions {
  workoutId: Id;
  workout: WorkoutRecord | undefined;
  /** Ends an accepted write. */
  onSaved: () => Promise<void>;
  /** The keys of what is said after a comment was added or deleted. */
  added: string;
  deleted: string;
}

/** Writes to the thread of a workout. Both ways fail once the user knows why. */
export function useWorkoutComments({
  workoutId,
  workout,
  onSaved,
  added,
  deleted,
}: WorkoutCommentsOptions) {
  const { write, busy } = useRequestGuard(workoutId);
  const comments = recordsOf(workout?.comments);

  const change = (send: () => Promise<unknown>, [title, text]: [string, string]) =>
    write(async (answer) => {
      try {
        await send();
      } catch (failure) {
        await reportFailure(failure, answer);
        throw failure;
      }
      if (answer.isSameSession()) {
        Toaster({ type: 'success', text1: t(title), text2: t(text) });
        await onSaved();
      }
    });

  async function post(description: string): Promise<void> {
    const body = { workout_id: workoutId, comment_type: DISCUSSION, description } as const;
    try {
      await ApiService.addComment(body);
    } catch (failure) {
      // Without an answer it may well be there, and sent again it would stand there twice.
      const unanswered = getHttpStatus(failure) === undefined;
      if (!unanswered || !(await hasArrived(workoutId, description, comments))) throw failure;
    }
  }

  return {
    comments,
    busy,
    add: (text: string) => change(() => post(text.trim()), ['native.n86a68c618943', added]),
    remove: (id: Id) =>
      change(() => ApiService.deleteComment(id), ['native.n1443bc3d141b', deleted]),
  };
}
