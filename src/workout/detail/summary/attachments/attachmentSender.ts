import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { answerList, recordsOf } from '#/backend/api/readers';
import { workoutOf } from '#/backend/api/workoutReads';
import type { Id, SavedAttachment } from '#/backend/types';
import { appendFile } from '#/platform/formPart';
import type { LocalFile } from '#/platform/localFile';
import { createDraftSender } from '#/shell/requests/createDraftSender';
import { chosenFiles, holdsFiles } from '#/workout-model/attachments';

/**
 * Adds files to one workout, each time once, also when answers get lost. Gives them as far as the server names them.
 * `known` are those that it had before.
 */
export function createAttachmentSender() {
  const addOnce = createDraftSender<SavedAttachment>();
  return async (
    workoutId: Id,
    picked: readonly LocalFile[],
    known?: readonly SavedAttachment[],
  ): Promise<SavedAttachment[]> => {
    const files = picked.map((file) => ({ ...file, name: file.name || 'attachment' }));
    const form = new FormData();
    for (const file of files) appendFile(form, 'files[]', file);
    let added: SavedAttachment[] = [];
    await addOnce({
      owner: workoutId,
      content: chosenFiles(files),
      known,
      async send() {
        const answer = await ApiService.addWorkoutAttachment(workoutId, form);
        // Without an id it could neither be opened nor removed.
        added = answerList(answer, 'files').filter(({ id }) => id);
      },
      read: async () => recordsOf((await read(workoutOf(workoutId), { force: true })).files),
      isIn(found) {
        added = found;
        return holdsFiles(found, files);
      },
    });
    return added;
  };
}
