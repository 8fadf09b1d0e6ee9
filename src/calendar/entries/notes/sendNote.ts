import { ApiService } from '#/backend/api/apiService';
import { answerField, recordsOf } from '#/backend/api/readers';
import { missingInAnswer } from '#/backend/http/failureTexts';
import type { CalendarNote, Id, SavedAttachment } from '#/backend/types';
import { appendFile } from '#/platform/formPart';
import type { LocalFile } from '#/platform/localFile';
import { createAdder } from '#/shell/requests/createAdder';
import { isSameText } from '#/shell/requests/sameContent';
import { compareFiles, holdsFiles } from '#/workout-model/attachments';
import { createEntrySender } from '../sendEntry';
import { type NoteDraft, noteChange, noteForm } from './noteDraft';

export async function readNote(id: Id): Promise<CalendarNote> {
  const note = answerField(await ApiService.getNotes(id), 'note');
  if (!note) throw missingInAnswer();
  return note;
}

/** Sends a new note and its files, each once however many attempts it takes. */
export function createNoteSender() {
  const sendEntry = createEntrySender<Pick<CalendarNote, 'id'>>();
  const addFile = createAdder<SavedAttachment>();

  /** To a note that is stored. */
  const sendFile = async (id: Id, file: LocalFile): Promise<SavedAttachment> => {
    const form = new FormData();
    appendFile(form, 'file', file);
    let added: SavedAttachment = { id: 0 };
    await addFile({
      async send() {
        const answer = await ApiService.addNoteAttachment(id, form);
        added = { ...answer.data, id: answer.id ?? 0 };
      },
      read: async () => recordsOf((await readNote(id)).files),
      isIn: (stored) => holdsFiles(stored, [file]),
    });
    return added;
  };

  const sendNote = (draft: NoteDraft, files: readonly LocalFile[], athleteId: Id) => {
    const change = noteChange(draft, athleteId);
    return sendEntry({
      athleteId,
      date: draft.date,
      content: [change, files],
      send: () => ApiService.addText(noteForm(draft, files, athleteId)),
      find: ({ notes }) =>
        recordsOf(notes).find(
          ({ title, description }) =>
            isSameText(title, draft.title) && isSameText(description, draft.description),
        ),
      async change({ id }) {
        await ApiService.updateNotes(id, change);
        const known = recordsOf((await readNote(id)).files);
        const { missing, unwanted } = compareFiles(known, files);
        for (const file of missing) await sendFile(id, file);
        for (const file of unwanted) await ApiService.deleteNotesAttachments(file.id);
      },
    });
  };

  return { sendNote, sendFile };
}
