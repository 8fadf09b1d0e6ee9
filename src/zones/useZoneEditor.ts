import { useEffect, useRef, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerRecord } from '#/backend/api/readers';
import { extractApiErrorMessage } from '#/backend/http/requestHandler';
import { invalidateAthleteZones } from '#/backend/services/zonesCache';
import { isStoredCopy } from '#/backend/storage/offlineReads';
import type { Answer, AthleteZones, Id } from '#/backend/types';
import { type EditableZones, readZones } from '#/workout-model/zones/readZones';
import type { ZoneKind } from '#/workout-model/zones/zoneKinds';

/** Whose zones are edited: the athlete's own, or those of the athlete whom a coach selected. */
export interface ZoneTarget {
  id: Id | undefined;
  own: boolean;
}

export type ZoneNames = Readonly<Record<number, string>>;

/** Athletes change their zones through calls of their own. */
const zoneCalls = (id: Id, own: boolean) =>
  own
    ? {
        calculate: ApiService.calculateAthleteOwnZones,
        rename: ApiService.updateAthleteOwnZoneLabels,
        create: ApiService.createAthleteOwnZones,
      }
    : {
        calculate: (body: object) => ApiService.calculateUserZones(id, body),
        rename: (body: object) => ApiService.updateZoneLabels(id, body),
        create: (body: object) => ApiService.createAthleteZones(id, body),
      };

/**
 * An athlete's zones of one kind while they are edited. All of it belongs to this athlete and kind:
 * the component that holds it is made anew for any other.
 */
export function useZoneEditor(kind: ZoneKind, { id, own }: ZoneTarget) {
  const [data, setData] = useState<EditableZones | null>(null);
  /** Edited names by the zones' places. */
  const [names, setNames] = useState<ZoneNames>({});
  const [loading, setLoading] = useState(true);
  const [busy, setBusy] = useState(false);
  /** The phone's older copy may be looked at, but not built upon. */
  const [outdated, setOutdated] = useState(false);
  /** A text's key, or the server's own words, which the translation gives back as they are. */
  const [error, setError] = useState('');
  const [success, setSuccess] = useState('');
  const [read, setRead] = useState({ afterChange: false });
  /** Set at once, so that the second of two quick taps finds it. */
  const writing = useRef(false);

  useEffect(() => {
    let current = true;
    const show = (answer: Answer<AthleteZones> | null) => {
      if (!current) return;
      const record = answerRecord(answer);
      const old = isStoredCopy(answer);
      const usable = (record?.zones || record?.types) && !(old && read.afterChange);
      setData((before) => (usable ? readZones(kind, record, before?.methodId ?? null) : null));
      setNames({});
      setOutdated(old);
      if (!usable || old) setError('athleteSettings.loadFailed');
      setLoading(false);
      setBusy(false);
    };
    const answer = id === undefined ? Promise.resolve(null) : ApiService.getAthleteZones(id);
    answer.then(show, () => show(null));
    return () => {
      current = false;
    };
  }, [kind, id, read]);

  /** Changes the zones on the server and reads them again; whether the change was accepted. */
  const write = async (
    action: keyof ReturnType<typeof zoneCalls>,
    body: object,
    done: string,
  ): Promise<boolean> => {
    if (writing.current || id === undefined) return false;
    writing.current = true;
    setBusy(true);
    setError('');
    setSuccess('');
    try {
      await zoneCalls(id, own)[action](body);
      setSuccess(done);
      setRead({ afterChange: true });
      return true;
    } catch (failure) {
      setError(extractApiErrorMessage(failure, 'athleteSettings.trainingEditor.failed'));
      setBusy(false);
      return false;
    } finally {
      writing.current = false;
    }
  };

  return {
    data,
    names,
    loading,
    error,
    success,
    busy,
    locked: busy || outdated,
    canRetry: !busy && !loading && (data === null || outdated),
    change: (part: Partial<EditableZones>) =>
      setData((before) => (before ? { ...before, ...part } : null)),
    setNames,
    setError(key: string) {
      setError(key);
      setSuccess('');
    },
    retry() {
      // The copy that was shown would answer again.
      if (id !== undefined) invalidateAthleteZones(id);
      setLoading(true);
      setError('');
      setRead(({ afterChange }) => ({ afterChange }));
    },
    calculate: (body: object, done: string) => write('calculate', body, done),
    saveNames: (body: object) => write('rename', body, 'athleteSettings.trainingEditor.namesSaved'),
    saveCustom: (body: object) =>
      write('create', body, 'athleteSettings.trainingEditor.customSaved'),
  };
}

export type ZoneEditorState = ReturnType<typeof useZoneEditor>;
