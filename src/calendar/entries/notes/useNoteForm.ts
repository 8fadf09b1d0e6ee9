import equal from 'fast-deep-equal';
import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { recordsOf } from '#/backend/api/readers';
import { discardFiles, pickFiles } from '#/backend/files/ownFiles';
import { GET_NOTE } from '#/backend/store/actions';
import { sameId } from '#/backend/store/ids';
import { getNotes } from '#/backend/store/loaders';
import { noteSaved } from '#/backend/store/saved';
import { dispatch, getState, useAppSelector } from '#/backend/store/store';
import type { CalendarNote, Id, SavedAttachment } from '#/backend/types';
import { dateTextOfDay, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import type { LocalFile } from '#/platform/localFile';
import { Toaster } from '#/shell/chrome/Toaster';
import { createJoin, newestRecord } from '#/shell/requests/joinChanges';
import { reportFailure } from '#/shell/requests/reportFailure';
import type { AnswerChecks } from '#/shell/requests/requestGuard';
import { useLoad } from '#/shell/requests/useLoad';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useEntryAthlete } from '../entryAthlete';
import { formDay } from '../formDay';
import { savedText } from '../savedText';
import { draftOfNote, type NoteDraft, noteChange } from './noteDraft';
import { createNoteSender, readNote } from './sendNote';
import { usePickedFiles } from './usePickedFiles';

/** The note that is made, or changed when it has an id, and its way to the server. */
export function useNoteForm(noteId: Id | undefined, date: string | undefined) {
  const athleteId = useEntryAthlete();
  const [note, setNote] = useState<CalendarNote>();
  // A change goes to the athlete whose note was opened, whoever is selected by now.
  const [openedFor] = useState(athleteId);
  const owner = noteId === undefined ? athleteId : (note?.user_id ?? openedFor ?? athleteId);
  const isOwn = useAppSelector(({ Me }) => sameId(Me?.user?.id, owner));

  const [draft, setDraft] = useState(() =>
    draftOfNote({ is_visible_to_athlete: true }, formDay(date)),
  );
  /** As it was before the user changed it. */
  const [origin, setOrigin] = useState(draft);
  const picked = usePickedFiles();
  const [saved, setSaved] = useState<number>();
  const { busy, write, startRead } = useRequestGuard();
  const [{ sendNote, sendFile }] = useState(createNoteSender);
  const [join] = useState(createJoin);

  const { loading, error, load } = useLoad({
    startRead,
    wanted: noteId !== undefined,
    async read() {
      const found = noteId === undefined ? null : (await getNotes(dispatch, noteId, true))?.note;
      if (!found) throw new Error(t('common.retry'));
      return found;
    },
    show(found) {
      const loaded = draftOfNote(found, draft.date);
      setNote(found);
      setDraft(loaded);
      setOrigin(loaded);
    },
  });

  /** What the server has accepted shows at once, here and on the screen below. */
  const keep = (part: Partial<CalendarNote>): void => {
    if (!note) return;
    const changed = { ...note, ...part };
    setNote(changed);
    if (sameId(getState().notes?.note?.id, noteId)) {
      dispatch({ type: GET_NOTE, payload: { note: changed } });
    }
  };

  const send = (athlete: Id) =>
    write(async (answer) => {
      // Whoever hid a note from themselves would never see it again.
      const sent = isOwn ? { ...draft, hidden: false } : draft;
      let changed = noteChange(sent, athlete);
      let { date } = sent;
      let others: Id[] = [];
      try {
        if (noteId === undefined) {
          others = await sendNote(sent, picked.files, athlete);
        } else {
          const newest = newestRecord(await readNote(noteId), note);
          const day = dateTextOfDay(serverDay(newest.note_date)) || origin.date;
          const theirs = noteChange(draftOfNote(newest, day), athlete);
          changed = join(changed, noteChange(origin, athlete), theirs);
          date = dateTextOfDay(serverDay(changed.note_date)) || date;
          await join.send(() => ApiService.updateNotes(noteId, changed));
        }
      } catch (failure) {
        return reportFailure(failure, answer);
      }
      const token = noteSaved(athlete);
      if (!answer.isSameSession()) return;
      const title = noteId === undefined ? 'native.n86a68c618943' : 'native.nccd3d5a9d4bd';
      const text2 = savedText('native.n333bb3d820d3', date, athlete, others);
      Toaster({ type: 'success', text1: t(title), text2 });
      if (!answer.isCurrent()) return;
      keep(changed);
      setDraft({ ...sent, date });
      setSaved(token);
    });
  const save = (): void => {
    if (owner !== undefined) {
      picked.keepFor(send(owner));
    } else {
      const text2 = t('native.n773563281486');
      Toaster({ type: 'error', text1: t('native.n28954419dfe6'), text2 });
    }
  };

  /** Files of a stored note change on the server at once, not with its save. */
  const changeFiles = async (answer: AnswerChecks, change: () => Promise<SavedAttachment[]>) => {
    try {
      const files = await change();
      noteSaved(owner);
      if (answer.isCurrent()) keep({ files });
    } catch (failure) {
      await reportFailure(failure, answer);
    }
  };
  const files = recordsOf(note?.files);
  const upload = async (id: Id, file: LocalFile): Promise<SavedAttachment[]> => {
    const added = await sendFile(id, file, files).finally(() => discardFiles([file]));
    // The note itself tells surely how its new file is called.
    const reloaded = await getNotes(dispatch, id);
    return reloaded?.note?.files ?? [...files, added];
  };
  const attach = () =>
    write(async (answer) => {
      const [file] = await pickFiles().catch(async (failure) => {
        await reportFailure(failure, answer);
        return [];
      });
      if (file && noteId === undefined) picked.add([file]);
      else if (file && noteId !== undefined) {
        await changeFiles(answer, () => upload(noteId, file));
      }
    });
  const detach = ({ id }: SavedAttachment) =>
    write((answer) =>
      changeFiles(answer, async () => {
        await ApiService.deleteNotesAttachments(id);
        return files.filter((each) => each.id !== id);
      }),
    );

  return {
    owner,
    draft,
    change: (part: Partial<NoteDraft>) => setDraft((before) => ({ ...before, ...part })),
    canHide: !isOwn,
    /** Files that wait for the save, and those that the note has. */
    picked: picked.files,
    files,
    attach,
    unpick: picked.remove,
    detach,
    busy: loading || busy,
    error,
    load,
    save,
    saved,
    dirty: picked.files.length > 0 || !equal(draft, origin),
  };
}
