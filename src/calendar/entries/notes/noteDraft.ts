import type { CalendarNote, Id } from '#/backend/types';
import { appendFile } from '#/platform/formPart';
import type { FormFile } from '#/platform/localFile';
import { startOfFormDay } from '../formDay';

/** A note as it stands in the form. */
export interface NoteDraft {
  /** A Jalali date such as 1403/01/05. */
  date: string;
  title: string;
  description: string;
  /** From the athlete. */
  hidden: boolean;
}

/** The day stays the one that the note was opened on. */
export const draftOfNote = (note: CalendarNote, date: string): NoteDraft => ({
  date,
  title: String(note.title ?? ''),
  description: String(note.description ?? ''),
  hidden: !note.is_visible_to_athlete,
});

export const noteChange = (draft: NoteDraft, athleteId: Id) => ({
  note_date: startOfFormDay(draft.date),
  title: draft.title,
  description: draft.description,
  is_visible_to_athlete: !draft.hidden,
  user_id: Number(athleteId),
});

/** A new note with its files. */
export function noteForm(draft: NoteDraft, files: readonly FormFile[], athleteId: Id): FormData {
  const form = new FormData();
  form.append('note_date', startOfFormDay(draft.date));
  form.append('title', draft.title);
  form.append('is_visible_to_athlete', String(!draft.hidden));
  form.append('description', draft.description);
  for (const [at, file] of files.entries()) appendFile(form, `files[${at}]`, file);
  form.append('user_id', String(athleteId));
  return form;
}
