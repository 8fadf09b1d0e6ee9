import equal from 'fast-deep-equal';
import { useState } from 'react';
import { read } from '#/backend/api/read';
import { sameId } from '#/backend/store/ids';
import { useAppSelector } from '#/backend/store/store';
import type { Id, WorkoutRecord } from '#/backend/types';
import { useEntryAthlete } from '#/calendar/entries/entryAthlete';
import { Toaster } from '#/shell/chrome/Toaster';
import { useLoad } from '#/shell/requests/useLoad';
import { useRead } from '#/shell/requests/useRead';
import { useRequestGuard } from '#/shell/requests/useRequestGuard';
import { buildIntensityThresholds } from '#/workout-model/targets/intensityThresholds';
import { zonesOf } from '#/workout-model/zones/athleteZones';
import type { GeneratedWorkoutPreview, QuickEntry } from '../formPieces';
import type { FigureName } from './figures';
import { changeForm, type FormOpening, type FormState, newForm, typeFigure } from './formState';
import { applyPreview, openDraft, openRecord } from './openRecord';
import { editsWorkout, opensRecord, readRecord } from './readRecord';
import { writeOutMinutes } from './timeText';

/** All that the workout form holds. `startedFor` is whom a half-saved new workout belongs to. */
export function useWorkoutForm(opening: FormOpening, startedFor?: Id) {
  const { assistantDraft } = opening;
  const [state, setState] = useState(() => newForm(opening));
  const change = (part: Partial<FormState>) => setState((before) => changeForm(before, part));

  const selected = useEntryAthlete();
  // A stored workout keeps its athlete, whoever is selected by now.
  const [openedFor] = useState(selected);
  const [stored, setStored] = useState<WorkoutRecord>();
  const athleteId = opensRecord(opening)
    ? (stored?.user_id ?? opening.athleteId ?? openedFor ?? selected)
    : ((assistantDraft && opening.athleteId) ?? startedFor ?? selected);
  const athlete = useAppSelector(({ athlete: chosen, Me, header }) =>
    [chosen, Me?.user, ...(header?.athletes ?? [])].find((each) => sameId(each?.id, athleteId)),
  );
  const own = useRead(athleteId ? zonesOf(athleteId) : undefined);
  const zones = own.data?.zones;
  const thresholds = buildIntensityThresholds(athlete, zones);
  if (!equal(state.thresholds, thresholds)) change({ thresholds });

  const { startRead } = useRequestGuard();

  const apply = (preview: GeneratedWorkoutPreview) => {
    setState((before) => applyPreview(before, preview));
    warn(preview.warnings);
  };

  const show = ({ record, known }: Awaited<ReturnType<typeof readWithZones>>) => {
    if (record) {
      setStored(record);
      setState((before) => openRecord(before, record, buildIntensityThresholds(record, known)));
    } else if (assistantDraft) {
      const counted = buildIntensityThresholds(athlete, known);
      setState((before) => openDraft({ ...before, thresholds: counted }, assistantDraft));
      warn(assistantDraft.warnings ?? []);
    }
  };
  const { loading, error, load } = useLoad({
    startRead,
    wanted: opensRecord(opening) || assistantDraft !== undefined,
    read: (isCurrent) => readWithZones(opening, isCurrent, athleteId),
    show,
  });

  return {
    state,
    change,
    changeEntry: (part: Partial<QuickEntry>) =>
      setState((before) => changeForm(before, { entry: { ...before.entry, ...part } })),
    typeFigure: (name: FigureName, text: string) =>
      setState((before) => typeFigure(before, name, text)),
    leaveTime: (name: FigureName) =>
      setState((before) => typeFigure(before, name, writeOutMinutes(before.figures[name].text))),
    apply,
    editsWorkout: editsWorkout(opening),
    /** The record as it was read, for a form that changes one. */
    stored,
    athleteId,
    athlete,
    zones: zones ?? null,
    loadingZones: own.loading,
    loading,
    error,
    load,
  };
}

/** What the form opens, and the zones that its targets are read against. */
async function readWithZones(opening: FormOpening, isCurrent: () => boolean, athleteId?: Id) {
  const record = await readRecord(opening, isCurrent);
  const owner = record?.user_id ?? athleteId;
  const found = owner ? await read(zonesOf(owner)).catch(() => undefined) : undefined;
  return { record, known: found?.zones };
}

export type WorkoutFormState = ReturnType<typeof useWorkoutForm>;

function warn(warnings: readonly string[]): void {
  if (warnings.length > 0) Toaster({ type: 'info', text1: warnings.join(' · ') });
}
