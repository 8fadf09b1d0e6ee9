import { useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { missingInAnswer } from '#/backend/http/failureTexts';
import { noteSaved } from '#/backend/store/saved';
import type { Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { Toaster } from '#/shell/chrome/Toaster';
import { createJoin } from '#/shell/requests/joinChanges';
import { reportFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { useEntryAthlete } from '../entryAthlete';
import { changedValues } from './metricValues';
import { readMetricSet } from './sendMetrics';
import { useMetricRows } from './useMetricRows';

const say = (title: TextKey, text: TextKey): void =>
  Toaster({ type: 'success', text1: t(title), text2: t(text) });

/** The values that were measured together, and their changes on the way to the server. */
export function useMetricSet(code: string, userId: Id | undefined, startsEditing: boolean) {
  const selected = useEntryAthlete();
  // The set stays that of the athlete whom it was opened for, whoever is selected by now.
  const [owner, setOwner] = useState(userId ?? selected);
  if (owner === undefined && selected !== undefined) setOwner(selected);
  const read = (athleteId: Id) => readMetricSet(athleteId, code);
  const rows = useMetricRows(owner, read);
  const [editing, setEditing] = useState(startsEditing);
  const [deleted, setDeleted] = useState<number>();
  const { busy, write } = useRequestGuard(owner);
  const [join, beginJoin] = useState(createJoin);

  const save = () =>
    write(async (answer) => {
      if (owner === undefined || rows.refuse()) return;
      try {
        // Others may have changed it, and what an earlier try added has ids of its own.
        const known = { opened: rows.metrics, join };
        const data = changedValues(await read(owner), rows.entered, known);
        if (data.length === 0) throw missingInAnswer();
        const body = { user_id: owner, data, unique_code: code };
        await join.send(() => ApiService.updateMetricDay(body));
      } catch (failure) {
        return reportFailure(failure, answer);
      }
      noteSaved(owner);
      if (!answer.isSameSession()) return;
      say('native.n7eaecfa0f69d', 'native.n1d8c8ff85c00');
      setEditing(false);
      rows.settle();
      beginJoin(createJoin);
      await rows.refresh();
    });

  const remove = () =>
    write(async (answer) => {
      try {
        await ApiService.deleteMetric({ unique_code: code });
      } catch (failure) {
        return reportFailure(failure, answer);
      }
      const token = noteSaved(owner);
      if (!answer.isSameSession()) return;
      say('native.n1443bc3d141b', 'native.nc850293c98ff');
      setDeleted(token);
    });

  return {
    ...rows,
    owner,
    editing,
    edit: () => setEditing(true),
    busy: rows.loading || busy,
    save,
    remove,
    deleted,
  };
}
