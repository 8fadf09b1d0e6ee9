import type { CalendarNote, Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { appendFile } from '#/platform/formPart';
import type { FormFile } from '#/platform/localFile';
import { ofEach } from '#/platform/ofEach';
import { isMarked } from '#/workout-model/numbers';
import { startOfFormDay } from '../formDay';

/** What of a note isn't written as a text. */
type Other = 'id' | 'user_id' | 'note_date' | 'is_visible_to_athlete' | 'files';

type NoteRow = Exclude<keyof CalendarNote, Other> | 'date';

/** The captions of a note's rows, in their order. */
export const NOTE_CAPTIONS: Record<NoteRow, TextKey> = {
  title: 'native.ne89b98bf26d3',
  date: 'native.n3269d1b67747',
  description: 'native.n6b12f15e748d',
};

export const noteRows = Object.keys(NOTE_CAPTIONS) as NoteRow[];

/** A note as it stands in the form; its date is a Jalali one such as 1403/01/05. */
export interface NoteDraft extends Record<NoteRow, string> {
  /** From the athlete. */
  hidden: boolean;
}

/** The day stays the one that the note was opened on. */
export const draftOfNote = (note: Partial<CalendarNote>, date: string): NoteDraft => ({
  ...ofEach(noteRows, (row) => (row === 'date' ? date : String(note[row] ?? ''))),
  hidden: !isMarked(note.is_visible_to_athlete),
});

export const noteChange = (
  { date, hidden, ...texts }: NoteDraft,
  athleteId: Id,
): Required<Omit<CalendarNote, 'id' | 'files'>> => ({
  note_date: startOfFormDay(date),
  is_visible_to_athlete: !hidden,
  ...texts,
  user_id: Number(athleteId),
});

/** A new note with its files, in the server's order. */
export function noteForm(draft: NoteDraft, files: readonly FormFile[], athleteId: Id): FormData {
  const { note_date, title, user_id, ...others } = noteChange(draft, athleteId);
  const form = new FormData();
  for (const [name, value] of Object.entries({ note_date, title, ...others })) {
    form.append(name, String(value));
  }
  for (const [at, file] of files.entries()) appendFile(form, `files[${at}]`, file);
  form.append('user_id', String(user_id));
  return form;
}
