/*
 * Defines the options of the recorder and turns whatever was stored or patched into a complete,
 * valid set for each sport. Every value is checked by itself, so one bad entry costs only that
 * entry and the rest is kept. Defaults depend on the sport, and lists of fields that equal a
 * former default are moved on to the present one.
 */
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';
import type { DisplayLanguage } from '../display/format';
import { autoLaps } from '../engine/LapBook';
import type { RecordingSport } from '../types';

/** What can be shown on the athlete's own data screen, in the order in which it is offered. */
export const recorderFields = [
  'elapsedTime',
  'movingTime',
  'distance',
  'calories',
  'speed',
  'pace',
  'averageSpeed',
  'cadence',
  'power',
  'averagePower',
  'hr',
  'lapTime',
  'lapAveragePower',
  'lapAverageHr',
] as const;
export type RecorderField = (typeof recorderFields)[number];

export const fieldLabel = (field: RecorderField): string => t(`recorder.field.${field}`);

/**
 * The parser and the settings sheet both keep to these limits; the default lists have to lie
 * within them too.
 */
export const FEWEST_FIELDS = 2;
export const MOST_FIELDS = 6;

const languages = ['app', 'fa', 'en'] as const satisfies readonly DisplayLanguage[];
const mainMetrics = ['auto', 'hr', 'speed', 'pace', 'power'] as const;
export const powerSmoothings = [1, 3, 30] as const;

export type MainMetric = (typeof mainMetrics)[number];

export interface RecorderPreferences {
  numberLanguage: DisplayLanguage;
  unitLanguage: DisplayLanguage;
  /** "auto" leaves it to the sport and to the step of the workout. */
  mainMetric: MainMetric;
  /** Seconds over which the shown power is averaged. */
  powerSmoothing: (typeof powerSmoothings)[number];
  /**
   * Zero means no automatic laps.
   */
  autoLapMeters: (typeof autoLaps)[number];
  countdown: boolean;
  cues: boolean;
  fields: readonly RecorderField[];
}

export type RecorderProfiles = Record<RecordingSport, RecorderPreferences>;

/**
 * The order is kept as the order of the chosen fields, and a change here should put the old list
 * into `formerFields`, or athletes who have it stored keep it as if chosen.
 */
const defaultFields: Record<RecordingSport, readonly RecorderField[]> = {
  heartRate: ['elapsedTime', 'hr', 'lapTime', 'calories'],
  running: ['elapsedTime', 'hr', 'cadence', 'averageSpeed', 'power', 'calories'],
  cycling: ['distance', 'elapsedTime', 'hr', 'cadence', 'averageSpeed', 'averagePower'],
};

/** Earlier defaults: whoever still has one gets the present default. */
const formerFields: Record<RecordingSport, readonly string[]> = {
  cycling: ['distance,elapsedTime,hr,cadence,averageSpeed,calories', 'distance,speed,hr,cadence'],
  running: ['distance,pace,hr,lapTime'],
  heartRate: ['distance,speed,hr,cadence'],
};

export const defaultRecorderPreferences = (sport: RecordingSport): RecorderPreferences => ({
  numberLanguage: 'app',
  unitLanguage: 'app',
  mainMetric: sport === 'heartRate' ? 'hr' : 'auto',
  powerSmoothing: 3,
  autoLapMeters: 0,
  countdown: true,
  cues: true,
  fields: defaultFields[sport],
});

/**
 * Compares strictly, so numbers stored as text must be converted first. A choice of 0 survives,
 * since `??` replaces only undefined and null.
 */
const oneOf = <Value>(choices: readonly Value[], value: unknown, otherwise: Value): Value =>
  choices.find((choice) => choice === value) ?? otherwise;

function readFields(value: unknown, sport: RecordingSport): readonly RecorderField[] {
  // The set drops repeats and keeps the first place of each name.
  const named = new Set(Array.isArray(value) ? value : []);
  // Unknown names go before the cut, so they don't use up any of the six places.
  const fields = [...named]
    .filter((field): field is RecorderField => recorderFields.includes(field as RecorderField))
    .slice(0, MOST_FIELDS);
  // Names and order must both match: "distance,speed,hr,cadence" is outdated for cycling, while
  // the same four in another order count as the athlete's own choice.
  const outdated = formerFields[sport].includes(fields.join());
  return fields.length < FEWEST_FIELDS || outdated ? defaultFields[sport] : fields;
}

/** Repairs a stored or changed record value by value. */
export function parseRecorderPreferences(raw: unknown, sport: RecordingSport): RecorderPreferences {
  const standard = defaultRecorderPreferences(sport);
  if (typeof raw !== 'object' || raw === null) return standard;
  const given = raw as Partial<Record<keyof RecorderPreferences, unknown>>;
  // Only real booleans count; a text such as "no" gives true, the default of both switches.
  const flag = (value: unknown) => (typeof value === 'boolean' ? value : true);
  return {
    numberLanguage: oneOf(languages, given.numberLanguage, 'app'),
    unitLanguage: oneOf(languages, given.unitLanguage, 'app'),
    mainMetric: oneOf(mainMetrics, given.mainMetric, standard.mainMetric),
    powerSmoothing: oneOf(powerSmoothings, serverNumber(given.powerSmoothing), 3),
    autoLapMeters: oneOf(autoLaps, serverNumber(given.autoLapMeters), 0),
    countdown: flag(given.countdown),
    cues: flag(given.cues),
    fields: readFields(given.fields, sport),
  };
}

export const parseRecorderProfiles = (raw: unknown): RecorderProfiles => {
  // Anything but an object is read as an empty one, so each sport falls back to its own defaults.
  // Passing null is thus a way to get them all.
  const given = (typeof raw === 'object' && raw !== null ? raw : {}) as Partial<RecorderProfiles>;
  return {
    cycling: parseRecorderPreferences(given.cycling, 'cycling'),
    running: parseRecorderPreferences(given.running, 'running'),
    heartRate: parseRecorderPreferences(given.heartRate, 'heartRate'),
  };
};
