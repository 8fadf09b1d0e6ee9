import equal from 'fast-deep-equal';
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { sameId } from '#/backend/store/ids';
import type { StructureBlock, WorkoutTypeRef } from '#/backend/types';
import { formDay } from '#/calendar/entries/formDay';
import { dayOfDateKey, phoneDay } from '#/locale/serverDay';
import { ofEach } from '#/platform/ofEach';
import type { WorkoutFormParams } from '#/shell/navigation/routeParams';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';
import { serverNumber } from '#/workout-model/numbers';
import { REST_DAY, RUN } from '#/workout-model/sports/sportIds';
import { RANGE_MODE_PERCENT } from '#/workout-model/targets/metrics';
import { createDefaultWorkoutBlocks } from '../builder/defaultBlocks';
import {
  calculatePlannedMetricsFromBlocks,
  type PlannedMetrics,
  plannedInSport,
} from '../builder/plannedMetrics';
import type { AthleteThresholds, QuickEntry, WorkoutSettings } from '../formPieces';
import {
  emptyFigures,
  type FigureName,
  type Figures,
  figureFields,
  figureValue,
  PLANNED_FIGURES,
  withoutPlan,
  withPlanned,
} from './figures';
import { manualSessionDraft } from './manualSession';

export type FormOpening = WorkoutFormParams['data'];

/** What is being written, and what counts as a change. */
export interface FormValues {
  title: string;
  description: string;
  /** A Jalali date such as 1403/01/05. */
  date: string;
  workoutType: WorkoutTypeRef | null;
  dragData: readonly StructureBlock[];
  workoutSettings: WorkoutSettings;
  figures: Figures;
  entry: QuickEntry;
}

type Measures = Pick<QuickEntry, 'minutes' | 'kilometers' | 'load'>;

/** The form as one record, which `changeForm` alone changes. */
export interface FormState extends FormValues {
  /** As they were opened. */
  origin: FormValues;
  /** A new workout that starts with the quick entry. */
  inlineEditing: boolean;
  /** A stored session that the quick entry can change. */
  editing: boolean;
  /** What stands in its entry once that is about the plan instead of the result, or the other way round. */
  otherMeasures?: Measures;
  /** The entry is about the plan only because of its day or sport: with another one it is done again. */
  isHeldBack?: boolean;
  /** 1 for the entry or the summary, 2 for the builder. */
  tab: 1 | 2;
  /** Until then nobody has chosen the steps that a new structure begins with. */
  settingsConfirmed: boolean;
  /** How the target of a step is entered: one of the range modes. */
  targetEntry: number;
  /** The planned figures follow the steps, not a stored record. */
  planFollowsSteps: boolean;
  thresholds: AthleteThresholds;
}

export const emptyEntry = (): QuickEntry => ({
  minutes: 0,
  kilometers: 0,
  mode: 'planned',
  loadMethod: 'manual',
  load: '',
  rpe: null,
  status: 'completed',
  details: {},
});

/** A sport by the app's own names, which follow the language; one that it doesn't know as it came. */
export const knownSport = (type: WorkoutTypeRef | null): WorkoutTypeRef | null =>
  getLocalWorkoutTypes().find(({ id }) => sameId(id, type?.id)) ?? type;

/** The form as its opener asks for it, before anything is loaded. */
export function newForm(data: FormOpening): FormState {
  const { route, tab = 1, workoutType: id, workoutTypeName: name, assistantDraft } = data;
  const isNew = !['calendar', 'workout', 'libraryEdit'].includes(route);
  const inlineEditing = route === 'add' && !assistantDraft;
  const startsInBuilder = inlineEditing && tab === 2;
  const values: FormValues = {
    title: id === REST_DAY ? (name ?? '') : '',
    description: '',
    date: formDay(data.date),
    workoutType: id === undefined ? null : { id, name, english_name: data.workoutTypeEnglishName },
    dragData: startsInBuilder || (isNew && route !== 'add') ? createDefaultWorkoutBlocks() : [],
    workoutSettings: {
      primaryLengthMetric: 'duration',
      primaryIntensityMetric: id === RUN ? 'percentOfThresholdSpeed' : 'percentOfFtp',
      primaryIntensityTargetOrRange: 'range',
    },
    figures: emptyFigures(),
    entry: emptyEntry(),
  };
  const form: FormState = {
    ...values,
    origin: values,
    inlineEditing,
    editing: false,
    tab,
    settingsConfirmed: startsInBuilder,
    targetEntry: RANGE_MODE_PERCENT,
    planFollowsSteps: isNew,
    thresholds: { ftp: 0, ltHr: 0, maxHr: 0, thresholdSpeedMps: 0 },
  };
  return hasSteps(form) ? { ...form, figures: plannedFigures(form) } : form;
}

/**
 * Whether nothing can have been done yet. Where the athlete lives, the day may have begun before: what
 * was opened with a result keeps it until it is moved to another day.
 */
export const isFuture = ({ date, origin }: Pick<FormState, 'date' | 'origin'>): boolean =>
  dayOfDateKey(date) > phoneDay() && !(origin.entry.mode === 'completed' && date === origin.date);

export const isQuickEntry = ({ inlineEditing, editing, tab }: FormState): boolean =>
  (inlineEditing || editing) && tab === 1;

/** Whether the steps are part of what is being written. */
export const hasSteps = (state: FormState): boolean =>
  state.dragData.length > 0 && state.settingsConfirmed && !isQuickEntry(state);

/**
 * What stored steps told at the threshold speed of their day. The stored time leads to that speed, and
 * the load says whether both were theirs: two typed values hardly ever go together so well.
 */
function toldBefore({ origin, thresholds }: FormState): PlannedMetrics | undefined {
  const { dragData, workoutSettings, figures } = origin;
  const { primaryIntensityMetric } = workoutSettings;
  const at = (thresholdSpeedMps: number) =>
    calculatePlannedMetricsFromBlocks(dragData, {
      ...thresholds,
      primaryIntensityMetric,
      thresholdSpeedMps,
    });
  const ofTimes = at(0).total_time_planned;
  const atOneMetrePerSecond = at(1).total_time_planned - ofTimes;
  const stored = Number(figureValue(figures, 'timePlanned')) - ofTimes;
  if (!(stored > 0 && atOneMetrePerSecond > 0)) return undefined;
  const told = at(atOneMetrePerSecond / stored);
  const load = serverNumber(figureValue(figures, 'tssPlanned'));
  const isTheirs = load !== null && Math.abs(load - (told.tss_planned ?? Number.NaN)) <= 1;
  return isTheirs ? told : undefined;
}

/** What was planned before the steps or beside them. What the stored ones told went with them. */
function planBesideSteps(state: FormState): Figures {
  const { origin, thresholds } = state;
  const { workoutType, dragData, workoutSettings, figures } = origin;
  const { primaryIntensityMetric } = workoutSettings;
  const settings = { ...thresholds, primaryIntensityMetric };
  const empty = emptyFigures();
  const time = Number(figureValue(figures, 'timePlanned'));
  const told =
    [
      plannedInSport(workoutType, dragData, settings),
      // A stored ride over a distance may have the time of a run.
      calculatePlannedMetricsFromBlocks(dragData, settings),
    ].find(({ total_time_planned }) => total_time_planned === time) ?? toldBefore(state);
  // Another time was typed, and the rest with it.
  if (!told) return figures;
  const ofSteps = withPlanned(empty, told, empty, false);
  const beside = ofEach(PLANNED_FIGURES, (name) => (ofSteps[name].text ? empty : figures)[name]);
  return { ...figures, ...beside };
}

/** The figures with what the steps plan now. */
function plannedFigures(state: FormState, keepTyped = false): Figures {
  const { workoutType, dragData, workoutSettings, thresholds, figures } = state;
  const { primaryIntensityMetric } = workoutSettings;
  const planned = plannedInSport(workoutType, dragData, {
    ...thresholds,
    primaryIntensityMetric,
  });
  return withPlanned(figures, planned, planBesideSteps(state), keepTyped);
}

/** What steps that the user has changed plan: it belongs to them, also where it is as it was before. */
export function figuresOfSteps(state: FormState): ReturnType<typeof figureFields> {
  if (!state.planFollowsSteps || !hasSteps(state)) return {};
  const figures = emptyFigures();
  const told = plannedFigures({ ...state, figures, origin: { ...state.origin, figures } });
  return figureFields(
    state.figures,
    PLANNED_FIGURES.filter((name) => told[name].text !== ''),
  );
}

/** The quick entry, which is only planned on a day or in a sport that nothing can have been done on. */
function heldBack(
  state: FormValues & Pick<FormState, 'origin' | 'isHeldBack'>,
): Pick<FormState, 'entry' | 'isHeldBack'> {
  const { entry, workoutType } = state;
  const isDone = entry.mode === 'completed' || state.isHeldBack === true;
  const isPossible = !isFuture(state) && sportEntryProfile(workoutType?.id).duration;
  const mode = isDone && isPossible ? 'completed' : 'planned';
  return { entry: { ...entry, mode }, isHeldBack: isDone && !isPossible };
}

const measuresOf = ({ minutes, kilometers, load }: QuickEntry): Measures => ({
  minutes,
  kilometers,
  load,
});

/** What was planned of a stored session, as the quick entry shows it; nothing without a plan. */
export function storedPlan({ origin }: Pick<FormState, 'origin'>): Measures | undefined {
  const fields = figureFields(origin.figures, PLANNED_FIGURES);
  const { minutes, kilometers, options } = manualSessionDraft({ id: 0, ...fields });
  const plan = { minutes, kilometers, load: options.load };
  return equal(plan, measuresOf(emptyEntry())) ? undefined : plan;
}

/** A result leaves the plan of a stored session alone, also one that is taken back. */
function changeMode(state: FormState, entry: QuickEntry): Partial<FormState> {
  const known = state.otherMeasures ?? (entry.mode === 'planned' ? storedPlan(state) : undefined);
  return { entry: { ...entry, ...known }, otherMeasures: measuresOf(state.entry) };
}

/** The form after a change, with all that follows from it. */
export function changeForm(state: FormState, part: Partial<FormState>): FormState {
  const next = { ...state, ...part };
  if (next.date !== state.date || next.workoutType !== state.workoutType) {
    Object.assign(next, heldBack(next));
  }
  if (next.editing && next.entry.mode !== state.entry.mode) {
    Object.assign(next, changeMode(state, next.entry));
  }
  const stepsChanged =
    next.dragData !== state.dragData ||
    next.workoutSettings.primaryIntensityMetric !== state.workoutSettings.primaryIntensityMetric;
  next.planFollowsSteps ||= stepsChanged;
  // The entry of a stored session leaves out steps that were tried beside it, and with them their plan.
  if (next.editing && isQuickEntry(next)) next.figures = next.origin.figures;
  if (!hasSteps(next) || !next.planFollowsSteps) return next;
  const begun = stepsChanged || !hasSteps(state);
  if (begun || next.thresholds !== state.thresholds || next.workoutType !== state.workoutType) {
    // Zones that arrive late and another sport leave alone what was typed meanwhile.
    next.figures = plannedFigures(next, !begun);
  }
  return next;
}

/** The form as it is saved: a rest day plans nothing. Whoever goes back to another sport finds it all again. */
export const asSaved = (state: FormState): FormState =>
  sameId(state.workoutType?.id, REST_DAY)
    ? { ...state, dragData: [], figures: withoutPlan(state.figures) }
    : state;

/** A figure as typed; the text that it was opened with stands for the value that it was opened with. */
export function typeFigure(state: FormState, name: FigureName, text: string): FormState {
  const stored = state.origin.figures[name];
  const figure = text === stored.text ? stored : { text };
  return changeForm(state, { figures: { ...state.figures, [name]: figure } });
}

/** The form with a record in it, as if it had never been empty. */
export function openForm(
  state: FormState,
  values: FormValues,
  part: Partial<FormState>,
): FormState {
  const opened = { ...values, entry: heldBack({ ...values, origin: values }).entry };
  return { ...state, ...part, ...opened, origin: opened };
}

const contents = [
  'title',
  'description',
  'date',
  'workoutType',
  'dragData',
  'workoutSettings',
  'figures',
  'entry',
] as const satisfies (keyof FormValues)[];

/** A sport is told by its id: the app's own record of it says more than that of a workout. */
const contentsOf = ({ workoutType, ...values }: FormValues) => ({
  ...values,
  workoutType: workoutType && Number(workoutType.id),
});

export const isChanged = (state: FormState): boolean => {
  const [now, before] = [contentsOf(state), contentsOf(state.origin)];
  return contents.some((name) => !equal(now[name], before[name]));
};
