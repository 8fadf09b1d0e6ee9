import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { sameId } from '#/backend/store/ids';
import { getNotes } from '#/backend/store/loaders';
import { noteSaved } from '#/backend/store/saved';
import { dispatch, useAppSelector } from '#/backend/store/store';
import type { Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useAppReturn, useSaves } from '#/shell/requests/useSignals';
import { useEntryAthlete } from '../entryAthlete';

/** A note from the store, which holds one at a time: another screen may have put its own there. */
export function useNote(id: Id, onDeleted: (token: number) => void) {
  const note = useAppSelector(({ notes }) =>
    sameId(notes?.note?.id, id) ? notes?.note : undefined,
  );
  const selected = useEntryAthlete();
  const [openedFor] = useState(selected);
  const owner = note?.user_id ?? openedFor ?? selected;
  const focused = useIsFocused();
  const [error, setError] = useState<unknown>();
  const { busy, write, startRead } = useRequestGuard();

  const load = async (): Promise<void> => {
    const { isCurrent } = startRead();
    setError(undefined);
    try {
      const found = (await getNotes(dispatch, id, true))?.note;
      if (!found) throw new Error(t('common.retry'));
    } catch (failure) {
      if ((await leaveEndedSession(failure)) || !isCurrent()) return;
      setError(failure);
    }
  };
  const open = useEffectEvent(() => void load());
  const isMissing = !note;
  useEffect(() => {
    if (focused && isMissing) open();
  }, [focused, isMissing]);
  useSaves(owner, load);
  useAppReturn(load);

  const remove = () =>
    write(async (answer) => {
      try {
        await ApiService.deleteNotes(id);
      } catch (failure) {
        return reportFailure(failure, answer);
      }
      const token = noteSaved(owner);
      if (!answer.isSameSession()) return;
      const [text1, text2] = [t('native.n1443bc3d141b'), t('native.n62e9072917ef')];
      Toaster({ type: 'success', text1, text2 });
      if (answer.isInFront()) onDeleted(token);
    });

  return {
    note,
    owner,
    // A note that is there stays while it is read again, and when that fails.
    loading: isMissing && error === undefined,
    error: isMissing ? error : undefined,
    load,
    deleting: busy,
    remove,
  };
}
