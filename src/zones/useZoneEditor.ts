import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { keptOf, read } from '#/backend/api/read';
import { mayBeStored } from '#/backend/http/errors';
import { explainFailure } from '#/backend/http/requestHandler';
import { noteSaved } from '#/backend/store/saved';
import type { AthleteZones, Id } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { leaveEndedSession } from '#/shell/requests/endedSession';
import { createJoin } from '#/shell/requests/joinChanges';
import { showFailure } from '#/shell/requests/reportFailure';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { zonesOf } from '#/workout-model/zones/athleteZones';
import type { ZoneKind } from '#/workout-model/zones/zoneKinds';
import { type EditableZones, editableZones } from './editableZones';

/** Whose zones are edited: the athlete's own, or those of the athlete whom a coach selected. */
export interface ZoneTarget {
  id: Id | undefined;
  own: boolean;
}

type BodyOf = (zones: EditableZones) => object;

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
  /** As it was before the user changed it. */
  const [origin, setOrigin] = useState<EditableZones | null>(null);
  /** Whether thresholds were typed, or a method chosen, that no zones were calculated from yet. */
  const [edited, setEdited] = useState(false);
  /** Edited names by the zones' places. */
  const [names, setNames] = useState<ZoneNames>({});
  const [loading, setLoading] = useState(true);
  /** The phone's older copy may be looked at, but not built upon. */
  const [outdated, setOutdated] = useState(false);
  /** From before a change that copy is not even worth a look. */
  const [changed, setChanged] = useState(false);
  /** A text's key, or the server's own words, which the translation gives back as they are. */
  const [error, setError] = useState('');
  const [success, setSuccess] = useState<TextKey | ''>('');
  const { busy, write, startRead } = useRequestGuard();
  const [join, beginJoin] = useState(createJoin);

  /** @param keepEdits Only the names were saved: typed thresholds and the chosen method stay. */
  const load = async (afterChange: boolean, keepEdits = false): Promise<void> => {
    const { isCurrent } = startRead();
    const what = id ? zonesOf(id) : undefined;
    let found: AthleteZones | undefined;
    let old = false;
    try {
      found = what && (await read(what, { force: true }));
    } catch (failure) {
      if (await leaveEndedSession(failure)) return;
      found = what && !afterChange ? keptOf(what) : undefined;
      old = true;
    }
    if (!isCurrent()) return;
    if (!found || old) setError('athleteSettings.loadFailed');
    setOutdated(old);
    setLoading(false);
    // What was typed waits for the next attempt.
    if (!found && keepEdits) return;
    const opened = found ? editableZones(kind, found, data?.methodId ?? null) : null;
    const edits = keepEdits && opened && data && origin;
    setData(
      edits ? { ...opened, form: createJoin()(data.form, origin.form, opened.form) } : opened,
    );
    setOrigin(opened);
    beginJoin(createJoin);
    setNames({});
    setEdited(Boolean(edits));
  };
  const open = useEffectEvent(() => void load(false));
  useEffect(() => open(), []);

  const dirty = edited || Object.keys(names).length > 0;
  const settled = data !== null && !dirty && !busy && !loading && !outdated;
  /** What somebody else may have changed while the zones were looked at. */
  const [newest, setNewest] = useState<AthleteZones>();
  if (newest) {
    setNewest(undefined);
    const opened = editableZones(kind, newest, null, data?.methodId);
    // The user may have begun meanwhile. What is as it was moves nothing.
    if (settled && !equal(opened, data)) {
      setData(opened);
      setOrigin(opened);
      beginJoin(createJoin);
      setError('');
      setSuccess('');
    }
  }

  /** What is sent of the zones: what the user left alone is as the server has it by now. */
  const joined =
    (bodyOf: BodyOf): BodyOf =>
    (newest) => {
      const edits = data && origin ? join(data.form, origin.form, newest.form) : newest.form;
      return bodyOf({ ...newest, methodId: data?.methodId ?? null, form: edits });
    };

  /** Changes the zones on the server and reads them again; whether the change was accepted. */
  const save = (
    action: keyof ReturnType<typeof zoneCalls>,
    bodyOf: BodyOf,
    done: TextKey,
  ): Promise<boolean | undefined> =>
    write(async (answer) => {
      if (id === undefined) return false;
      setError('');
      setSuccess('');
      const readNow = async () =>
        editableZones(kind, await read(zonesOf(id), { force: true }), null);
      const send = async () => {
        const before = await readNow();
        const body = bodyOf(before);
        await join
          .send(() => zoneCalls(id, own)[action](body))
          .catch(async (failure) => {
            // Other zones than before it was sent are those that it has made.
            const now = mayBeStored(failure) ? await readNow().catch(() => before) : before;
            if (equal(now, before)) throw failure;
          });
      };
      try {
        await send();
      } catch (failure) {
        await showFailure(failure, answer, () =>
          setError(explainFailure(failure, 'athleteSettings.trainingEditor.failed')),
        );
        return false;
      }
      noteSaved(id);
      setSuccess(done);
      setChanged(true);
      const keepEdits = action === 'rename' && edited;
      setEdited(keepEdits);
      await load(true, keepEdits);
      return true;
    });

  return {
    data,
    names,
    loading,
    error,
    success,
    busy,
    locked: busy || outdated,
    canRetry: !busy && !loading && (data === null || outdated),
    /** While the zones of an accepted change are read, only what it left out can be lost. */
    accepted: busy && success !== '' && !edited,
    dirty,
    change(part: Partial<EditableZones>) {
      setData((before) => (before ? { ...before, ...part } : null));
      setEdited(true);
    },
    setNames,
    setError(key: TextKey | '') {
      setError(key);
      setSuccess('');
    },
    /** Reads them again, unless the user is changing them; a failure leaves all as it is. */
    async renew() {
      if (id === undefined || !settled) return;
      const { isCurrent } = startRead();
      const found = await read(zonesOf(id), { force: true }).catch(() => undefined);
      if (found && isCurrent()) setNewest(found);
    },
    retry() {
      setLoading(true);
      setError('');
      void load(changed, edited);
    },
    calculate: (bodyOf: BodyOf, done: TextKey) => save('calculate', joined(bodyOf), done),
    saveNames: (bodyOf: BodyOf) =>
      save('rename', joined(bodyOf), 'athleteSettings.trainingEditor.namesSaved'),
    saveCustom: (body: object) =>
      save('create', () => body, 'athleteSettings.trainingEditor.customSaved'),
  };
}

export type ZoneEditorState = ReturnType<typeof useZoneEditor>;
