import { ApiService } from '#/backend/api/apiService';
import { answerField, recordsOf } from '#/backend/api/readers';
import { missingInAnswer } from '#/backend/http/failureTexts';
import type { CalendarNote, Id, SavedAttachment } from '#/backend/types';
import { appendFile } from '#/platform/formPart';
import type { LocalFile } from '#/platform/localFile';
import { createDraftSender } from '#/shell/requests/createDraftSender';
import { isSameText } from '#/shell/requests/sameContent';
import { chosenFiles, holdsFiles } from '#/workout-model/attachments';
import { createEntrySender } from '../sendEntry';
import { type NoteDraft, noteForm } from './noteDraft';

export async function readNote(id: Id): Promise<CalendarNote> {
  const note = answerField(await ApiService.getNotes(id), 'note');
  if (!note) throw missingInAnswer();
  return note;
}

/** Sends a new note and its files, each once however many attempts it takes. */
export function createNoteSender() {
  const sendEntry = createEntrySender();
  const addFile = createDraftSender<SavedAttachment>();

  /** To a stored note, which had the known ones before. */
  const sendFile = async (
    id: Id,
    file: LocalFile,
    known?: readonly SavedAttachment[],
  ): Promise<SavedAttachment> => {
    const form = new FormData();
    appendFile(form, 'file', file);
    let added: SavedAttachment = { id: 0, file_name: file.name };
    await addFile({
      owner: id,
      content: chosenFiles([file]),
      known,
      async send() {
        const answer = await ApiService.addNoteAttachment(id, form);
        added = { ...added, ...answer.data, id: answer.id ?? 0 };
      },
      read: async () => recordsOf((await readNote(id)).files),
      isIn(stored) {
        const found = stored.find((each) => holdsFiles([each], [file]));
        if (found) added = found;
        return found !== undefined;
      },
    });
    return added;
  };

  const sendNote = (draft: NoteDraft, files: readonly LocalFile[], athleteId: Id) =>
    sendEntry({
      athleteId,
      date: draft.date,
      content: [draft, chosenFiles(files)],
      send: () => ApiService.addText(noteForm(draft, files, athleteId)),
      async isIn({ notes }) {
        const alike = recordsOf(notes).filter(
          ({ title, description }) =>
            isSameText(title, draft.title) && isSameText(description, draft.description),
        );
        if (files.length === 0) return alike.length > 0;
        // The calendar doesn't name their files.
        const found = await Promise.all(alike.map(({ id }) => readNote(id)));
        return found.some((note) => holdsFiles(recordsOf(note.files), files));
      },
    });

  return { sendNote, sendFile };
}
