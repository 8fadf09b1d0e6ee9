import { ApiService } from '#/backend/api/apiService';
import { read } from '#/backend/api/read';
import { recordsOf } from '#/backend/api/readers';
import { workoutOf } from '#/backend/api/workoutReads';
import type { Id, SavedAttachment } from '#/backend/types';
import { appendFile } from '#/platform/formPart';
import type { LocalFile } from '#/platform/localFile';
import { createDraftSender } from '#/shell/requests/createDraftSender';
import { chosenFiles, holdsFiles } from '#/workout-model/attachments';

/** Adds files to one workout, each time once, also when answers get lost. */
export function createAttachmentSender() {
  const addOnce = createDraftSender<SavedAttachment>();
  return async (workoutId: Id, picked: readonly LocalFile[]): Promise<void> => {
    const files = picked.map((file) => ({ ...file, name: file.name || 'attachment' }));
    const form = new FormData();
    for (const file of files) appendFile(form, 'files[]', file);
    await addOnce({
      owner: workoutId,
      content: chosenFiles(files),
      send: () => ApiService.addWorkoutAttachment(workoutId, form),
      read: async () => recordsOf((await read(workoutOf(workoutId), { force: true })).files),
      isIn: (added) => holdsFiles(added, files),
    });
  };
}
