import equal from 'fast-deep-equal';
import { useState } from 'react';
import { useToday } from '#/backend/services/appReturn';
import type { AtpObjective } from '#/backend/types';
import { typedNumber } from '#/locale/typedNumber';
import { useScreen } from '#/shell/navigation/useScreen';
import { useUnsavedChanges } from '#/shell/navigation/useUnsavedChanges';
import { createJoin, type Join } from '#/shell/requests/joinChanges';
import { eventDateISO, type SeasonEvent } from '../model/events';
import { type PlanWeek, planEndISO, planStartISO, type SeasonPlan } from '../model/plan';
import { withObjective, withoutObjective } from '../objectives/objectives';
import { useSeasonDays } from '../season/useSeasonDays';
import { latestFitness, programWeeks, weekOfDay } from './programWeeks';
import { projectRaceCtl } from './raceProjection';
import { say, usePlanSaves } from './usePlanSaves';

export interface AtpProgramViewProps {
  atp: SeasonPlan;
  /** In order of their days. */
  weeks: readonly PlanWeek[];
  /** All races of the plan's days in their order, past ones too; null until they are read. */
  events: readonly SeasonEvent[] | null;
  onEdit: () => void;
  /** The user has been asked already. */
  onDelete: () => void;
  onPlanUpdated: (plan: SeasonPlan) => void;
  onWeeksUpdated: (weeks: PlanWeek[]) => void;
  onCalendar: (date: string) => void;
  /** Reads plan, weeks and races again beneath the view; true once that is done. */
  onReload: () => Promise<boolean>;
}

export type ProgramTab = 'monitor' | 'weeks' | 'objectives';
type ProgramSheet = 'race' | 'week';

const MOST_LOAD = 3000;

interface EditedObjective {
  objective: AtpObjective;
  /** As it was opened. */
  origin: AtpObjective;
  join: Join;
}

/** What the program view knows and does. */
export function useProgram(props: AtpProgramViewProps) {
  const { atp, events, weeks: planned, onReload } = props;
  const { navigation } = useScreen();
  const today = useToday();
  const [tab, setTab] = useState<ProgramTab>('monitor');
  const [sheet, setSheet] = useState<ProgramSheet>();
  /** The first day of the week that the user chose; until then the view follows the days. */
  const [chosenStart, setChosenStart] = useState<string>();
  /** The load as typed, for the week that begins on that day; one that was sent may be stored. */
  const [typedLoad, setTypedLoad] = useState<{ start: string; text: string; sent?: boolean }>();
  const [edited, setEdited] = useState<EditedObjective>();
  const saves = usePlanSaves(props);

  const planStart = planStartISO(atp, planned);
  const planEnd = planEndISO(atp, planned);
  const userId = atp.user_id ?? '';
  const season = useSeasonDays({ userId, start: planStart, end: planEnd, today });
  const { days } = season;
  const weeks = programWeeks({ plan: atp, weeks: planned, days, today, planEnd });
  const selected = weeks.find(({ start }) => start === chosenStart) ?? weekOfDay(weeks, today);

  const race = events?.find(({ id }) => id === atp.monitoring.target_event_id);
  const raceDay = race && eventDateISO(race);
  const projected =
    raceDay === undefined || atp.ctl_start === null
      ? null
      : projectRaceCtl({ ctlStart: atp.ctl_start, planStart, weeks: planned, raceDay });

  const target = selected && String(selected.target);
  const isTypedHere = typedLoad?.start === selected?.start;
  const loadText = isTypedHere ? typedLoad?.text : undefined;
  const closeLoad = () => setTypedLoad(undefined);
  const dirty =
    (loadText !== undefined && loadText !== target) ||
    (edited !== undefined && !equal(edited.objective, edited.origin));
  const { requestLeave } = useUnsavedChanges(navigation, dirty, {
    ofAthlete: true,
    ofTab: true,
  });
  const closeEditors = () => {
    closeLoad();
    setEdited(undefined);
  };
  /** Goes on at once, or when the user has agreed to lose what was typed. */
  const leave = (go: () => void) =>
    requestLeave(() => {
      closeEditors();
      go();
    });

  const selectWeek = (start: string) => {
    if (start === selected?.start) setChosenStart(start);
    else leave(() => setChosenStart(start));
  };
  const saveLoad = () => {
    const load = typedNumber(loadText ?? '');
    if (!selected || load === null || !(load <= MOST_LOAD)) return say('invalidLoad');
    setTypedLoad((open) => open && { ...open, sent: true });
    void saves.saveLoad(selected.week.id, load, closeLoad);
  };
  const { objectives } = atp.monitoring;
  const closeObjective = (id: string) =>
    setEdited((open) => (open?.objective.id === id ? undefined : open));

  return {
    today,
    tab,
    sheet,
    planStart,
    planEnd,
    weeks,
    selected,
    race,
    raceDay,
    projected,
    busy: saves.busy,
    fitness: days && latestFitness(days, today),
    racesKnown: events !== null,
    /** The calendar has been read: what was done is known. */
    actualKnown: days !== undefined,
    loadFailed: season.failed,
    refresh: () => {
      season.reload();
      void onReload();
    },
    setSheet,
    selectWeek,
    leave,
    openTab: (next: ProgramTab) => {
      if (next !== tab) leave(() => setTab(next));
    },
    showWeek: (start: string) =>
      leave(() => {
        setChosenStart(start);
        setTab('monitor');
      }),
    chooseRace: (id: number | null) => {
      setSheet(undefined);
      void saves.saveMonitoring({ target_event_id: id });
    },
    load: {
      text: loadText,
      changed: loadText !== target || typedLoad?.sent === true,
      open() {
        if (!selected) return;
        // Midnight must not put another week in the place of the one that is written.
        setChosenStart(selected.start);
        setTypedLoad({ start: selected.start, text: String(selected.target) });
      },
      type: (text: string) => setTypedLoad((open) => open && { ...open, text }),
      save: saveLoad,
      close: closeLoad,
    },
    objective: {
      edited: edited?.objective,
      open: (objective: AtpObjective) =>
        leave(() => setEdited({ objective, origin: objective, join: createJoin() })),
      change: (part: Partial<AtpObjective>) =>
        setEdited((open) => open && { ...open, objective: { ...open.objective, ...part } }),
      save() {
        if (!edited) return;
        const { objective, origin, join } = edited;
        const stored = objectives.find(({ id }) => id === objective.id);
        const joined = stored ? join(objective, origin, stored) : objective;
        const saved = () => closeObjective(objective.id);
        void saves.saveMonitoring(
          { objectives: withObjective(objectives, joined) },
          { saved, join },
        );
      },
      remove: ({ id }: AtpObjective) =>
        void saves.saveMonitoring(
          { objectives: withoutObjective(objectives, id) },
          { saved: () => closeObjective(id) },
        ),
      close: () => setEdited(undefined),
    },
  };
}

export type Program = ReturnType<typeof useProgram>;
