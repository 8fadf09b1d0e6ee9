import type { MetricRange, Numeric, WorkoutRecord } from '#/backend/types';
import { typedNumber } from '#/locale/typedNumber';
import { ofEach } from '#/platform/ofEach';
import { SecToHMS } from '#/workout-model/clock';
import { positiveNumber, roundTo, serverNumber } from '#/workout-model/numbers';
import type { PlannedMetrics } from '../builder/plannedMetrics';
import { typedSeconds } from './timeText';

/** A value of the workout as it stands in its cell. */
export interface Figure {
  text: string;
  /** What the server has or the steps give, until somebody types: cells show less than is known. */
  value?: Numeric | null;
}

type Field = Extract<keyof WorkoutRecord, string>;
type Sensor = [metric: string, range: keyof MetricRange];

interface Measure {
  show: (value: number) => string;
  read: (text: string) => number | null;
}

const inDecimals = (decimals: number): Measure => ({
  show: (value) => String(roundTo(value, decimals)),
  read: typedNumber,
});
const asIs: Measure = { show: String, read: typedNumber };
const whole = inDecimals(0);
const tenths = inDecimals(1);
/** Shown in hours, minutes and seconds. */
const seconds: Measure = {
  show: (value) => (value > 0 ? SecToHMS(value) : ''),
  read: typedSeconds,
};
/** Shown in kilometres. */
const metres: Measure = {
  show: (value) => String(roundTo(value / 1000, 3)),
  read(text) {
    const kilometres = typedNumber(text);
    return kilometres === null ? null : Math.round(kilometres * 1000);
  },
};

/** Each figure's field in the workout, its measure, and what the sensors say where the field is empty. */
const figureTable = {
  timePlanned: ['total_time_planned', seconds],
  distancePlanned: ['distance_planned', metres],
  tssPlanned: ['tss_planned', asIs],
  IFPlanned: ['if_planned', asIs],
  caloryPlanned: ['calories_planned', asIs],
  time: ['total_time', seconds],
  distance: ['distance', metres],
  tss: ['tss_actual', asIs],
  IF: ['if_actual', asIs],
  calory: ['calories', asIs],
  HrMin: ['heart_rate_minimum', whole, ['heart_rate', 'min']],
  HrAvg: ['heart_rate_average', whole, ['heart_rate', 'avg']],
  HrMax: ['heart_rate_maximum', whole, ['heart_rate', 'max']],
  powerAvg: ['power_average', whole, ['power', 'avg']],
  powerMax: ['max_power', whole, ['power', 'max']],
  cadAvg: ['avg_cadence', whole, ['cadence', 'avg']],
  cadMax: ['max_cadence', whole, ['cadence', 'max']],
  speedAvg: ['avg_speed', tenths, ['speed', 'avg']],
  speedMax: ['max_speed', tenths, ['speed', 'max']],
} as const satisfies Record<string, [Field, Measure, Sensor?]>;

export type FigureName = keyof typeof figureTable;
export type Figures = Readonly<Record<FigureName, Figure>>;

const names = Object.keys(figureTable) as FigureName[];
export const PLANNED_FIGURES = [
  'timePlanned',
  'distancePlanned',
  'tssPlanned',
  'IFPlanned',
  'caloryPlanned',
] as const satisfies FigureName[];

const figuresOf = (make: (name: FigureName) => Figure): Figures =>
  Object.fromEntries(names.map((name) => [name, make(name)])) as Record<FigureName, Figure>;

export const emptyFigures = (): Figures => figuresOf(() => ({ text: '', value: null }));

/** A stored workout's figures. What only its samples tell is shown, but doesn't become its own. */
export const storedFigures = ({ details, ...record }: Partial<WorkoutRecord>): Figures =>
  figuresOf((name) => {
    const [field, { show }, sensor] = figureTable[name] as [Field, Measure, Sensor?];
    const value = record[field as keyof typeof record] as Numeric | null | undefined;
    const measured = sensor && details?.min_max_avg?.[sensor[0]]?.[sensor[1]];
    const shown = serverNumber(value) ?? serverNumber(measured);
    return { text: shown === null ? '' : show(shown), value: value ?? null };
  });

const isTyped = ({ text, value }: Figure): boolean => value === undefined && text !== '';

/** The value in its record's own unit; null when there is none, NaN when the text isn't one. */
export function figureValue(figures: Figures, name: FigureName): Numeric | null {
  const { text, value } = figures[name];
  if (value !== undefined) return value;
  const typed = figureTable[name][1].read(text);
  return typed === 0 ? null : typed;
}

/** The first figure whose text is no value. */
export const wrongFigure = (figures: Figures): FigureName | undefined =>
  names.find((name) => Number.isNaN(figureValue(figures, name)));

/** The figures as fields of a workout or an exercise. */
export const figureFields = (
  figures: Figures,
  wanted: readonly FigureName[] = names,
): Partial<WorkoutRecord> =>
  Object.fromEntries(wanted.map((name) => [figureTable[name][0], figureValue(figures, name)]));

export const withoutPlan = (figures: Figures): Figures => {
  const empty = emptyFigures();
  return { ...figures, ...ofEach(PLANNED_FIGURES, (name) => empty[name]) };
};

/** The figures with what the steps plan. What those don't tell, or no more, is as it was before them or as it was typed. */
export function withPlanned(
  figures: Figures,
  planned: PlannedMetrics,
  before: Figures,
  keepTyped: boolean,
): Figures {
  const given: [FigureName, number | null | undefined][] = [
    ['timePlanned', positiveNumber(planned.total_time_planned)],
    ['distancePlanned', positiveNumber(planned.distance_planned)],
    ['tssPlanned', planned.tss_planned],
    ['IFPlanned', planned.if_planned],
  ];
  const changed = { ...figures };
  for (const [name, value] of given) {
    if (isTyped(figures[name]) && (keepTyped || value == null)) continue;
    changed[name] =
      value == null ? before[name] : { text: figureTable[name][1].show(value), value };
  }
  return changed;
}
