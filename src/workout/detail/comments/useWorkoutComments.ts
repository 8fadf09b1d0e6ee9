import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { answerField, recordsOf } from '#/backend/api/readers';
import { workoutOf } from '#/backend/api/workoutReads';
import { noteWorkoutSaved } from '#/backend/services/savedWorkouts';
import { getState } from '#/backend/store/store';
import type { Id, WorkoutComment, WorkoutRecord } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { createDraftSender } from '#/shell/requests/createDraftSender';
import { reportFailure } from '#/shell/requests/reportFailure';
import { isSameText } from '#/shell/requests/sameContent';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';

/** Of the discussion; the planner's own note has another type. */
const DISCUSSION = 2;

type Comments = readonly WorkoutComment[];

/** Who is named by no comment may have written any. */
function isOwn({ user }: WorkoutComment): boolean {
  const own = getState().Me?.user?.full_name;
  return !user?.full_name || !own || isSameText(user.full_name, own);
}

/** Posts to a thread, and once also where no answer comes: the thread then tells. */
function createPost() {
  const addOnce = createDraftSender<WorkoutComment>();
  return async (workoutId: Id, description: string, known: Comments) => {
    const body = { workout_id: workoutId, comment_type: DISCUSSION, description } as const;
    let posted: WorkoutComment | undefined;
    await addOnce({
      owner: workoutId,
      content: description,
      known,
      async send() {
        posted = answerField(await ApiService.addComment(body), 'comment');
      },
      read: async () => recordsOf((await read(workoutOf(workoutId), { force: true })).comments),
      isIn(added) {
        posted = added.find(
          (comment) => isSameText(comment.description, description) && isOwn(comment),
        );
        return posted !== undefined;
      },
    });
    return posted;
  };
}

interface WorkoutCommentsOptions {
  workoutId: Id;
  workout: WorkoutRecord | undefined;
  /** Ends an accepted write. */
  onSaved: () => unknown;
  /** The keys of what is said after a comment was added or deleted. */
  added: TextKey;
  deleted: TextKey;
}

/** Writes to the thread of a workout, one change at a time. Both ways fail once the user knows why. */
export function useWorkoutComments({
  workoutId,
  workout,
  onSaved,
  added,
  deleted,
}: WorkoutCommentsOptions) {
  const { write, busy } = useRequestGuard(workoutId);
  const [post] = useState(createPost);
  const comments = recordsOf(workout?.comments);

  /** Sends a change, which gives the thread as it is then. */
  async function change(
    send: () => Promise<WorkoutComment[]>,
    [title, text]: [TextKey, TextKey],
  ): Promise<void> {
    const isDone = await write(async (answer) => {
      try {
        const thread = await send();
        if (answer.isSameSession()) noteWorkoutSaved(workoutId, { comments: thread });
      } catch (failure) {
        await reportFailure(failure, answer);
        throw failure;
      }
      if (!answer.isSameSession()) return true;
      Toaster({ type: 'success', text1: t(title), text2: t(text) });
      void onSaved();
      return true;
    });
    if (!isDone) throw new Error('Another change is under way');
  }

  async function add(description: string): Promise<WorkoutComment[]> {
    const posted = await post(workoutId, description, comments);
    const own: WorkoutComment = {
      // Until the server has told its number, it can't be deleted.
      id: -comments.length - 1,
      comment_type: DISCUSSION,
      description,
      created_at: new Date().toISOString(),
      user: getState().Me?.user,
    };
    return [...comments, { ...own, ...posted }];
  }

  async function remove(id: Id): Promise<WorkoutComment[]> {
    await ApiService.deleteComment(id);
    return comments.filter((comment) => comment.id !== id);
  }

  return {
    comments,
    busy,
    add: (text: string) => change(() => add(text.trim()), ['native.n86a68c618943', added]),
    remove: (id: Id) => change(() => remove(id), ['native.n1443bc3d141b', deleted]),
  };
}
