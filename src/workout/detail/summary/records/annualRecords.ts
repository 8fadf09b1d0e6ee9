/*
 * Turns the year's records from the server into groups of finished texts. annualRecordsForDisplay
 * comes first and settles which entries are shown, with the speeds of runs converted to paces;
 * groupAnnualRecords takes its result, doubles stride cadences, gathers entries by metric and
 * formats them. Both need the workout, because a record without a sport of its own takes that of
 * the workout. The input records are left as they are: changed entries are copies.
 */
import type { AnnualRecordEntry, WorkoutRecord } from '#/backend/types';
import { workoutDigits } from '#/design/text/digits';
import { t, textFor } from '#/locale/translate';
import { positiveNumber, roundTo, serverNumber } from '#/workout-model/numbers';
import {
  annualPeakParts,
  formatAnnualImprovement,
  formatAnnualRecord,
} from '#/workout-model/recordValues';
import { isRunningWorkout } from '#/workout-model/running';
import { BIKE, RIDE_FILE } from '#/workout-model/sports/sportIds';

type Workout = Partial<WorkoutRecord> | null | undefined;

/**
 * The record's own sport wins over the workout's. Undefined means neither a run nor a ride could
 * be made out, and then speeds and paces both stay as sent.
 */
function sportOf(record: AnnualRecordEntry, workout: Workout): string | undefined {
  if (record.sport) return record.sport;
  if (isRunningWorkout(workout)) return 'running';
  const { fit_sport, workout_type } = workout ?? {};
  const ride = serverNumber(fit_sport) === RIDE_FILE || serverNumber(workout_type?.id) === BIKE;
  return ride ? 'cycling' : undefined;
}

/**
 * The year is part of the key, so the same distance in two years stays two records:
 * '2025:pace5min' and '2024:pace5min'.
 */
const keyOf = ({ year, peak_type }: AnnualRecordEntry): string => `${year ?? ''}:${peak_type}`;

/**
 * Goes by the start of the type, so 'speed5min' is of 'speed'. A record without a type is of no
 * metric.
 */
const isOf = (metric: string, { peak_type }: AnnualRecordEntry): boolean =>
  peak_type?.startsWith(metric) ?? false;

/** Runners know their speed as a pace, in seconds per kilometre. */
function asPace(record: AnnualRecordEntry): AnnualRecordEntry | undefined {
  // Both speeds are divisors below, so a missing or zero one means there is no pace to show.
  const [speed, former] = [record.value, record.previous_value].map(positiveNumber);
  if (!speed || !former) return undefined;
  // 12 km/h after 10 km/h becomes 300 after 360 seconds. A better pace is a smaller number, so the
  // gain is former minus new: 60 / 360, or 16.67 percent. It has to be worked out again, as the
  // gain in speed would be 20 percent.
  const [value, previous] = [speed, former].map((kmh) => roundTo(3600 / kmh, 1)) as [
    number,
    number,
  ];
  return {
    ...record,
    peak_type: record.peak_type?.replace('speed', 'pace'),
    value,
    previous_value: previous,
    improvement_percentage: roundTo(((previous - value) / previous) * 100, 2),
    unit: 'seconds_per_km',
    sport: 'running',
  };
}

/** The records as the athlete thinks of them: of runs the pace, of rides the speed. */
export function annualRecordsForDisplay(
  records: readonly AnnualRecordEntry[],
  workout?: Workout,
): AnnualRecordEntry[] {
  const isRun = (record: AnnualRecordEntry) => sportOf(record, workout) === 'running';
  // Gathered before the loop, because the server's own pace may come after the speed that it
  // replaces.
  const sentAsPace = new Set(
    records.filter((record) => isOf('pace', record) && isRun(record)).map(keyOf),
  );
  const shown: AnnualRecordEntry[] = [];
  // Where in shown each converted pace stands, so that a faster one can take over the place of the
  // first.
  const places = new Map<string, number>();
  for (const record of records) {
    // Only a known ride loses its paces; with an unknown sport they stay.
    if (isOf('pace', record) && sportOf(record, workout) === 'cycling') continue;
    if (!isOf('speed', record) || !isRun(record)) {
      shown.push(record);
      continue;
    }
    const pace = asPace(record);
    if (!pace || sentAsPace.has(keyOf(pace))) continue;
    const place = places.get(keyOf(pace));
    // push returns the new length, so one less is the index of the entry just added. Of two paces
    // with the same key the lower number stays.
    if (place === undefined) places.set(keyOf(pace), shown.push(pace) - 1);
    else if (Number(pace.value) < Number(shown[place]?.value)) shown[place] = pace;
  }
  return shown;
}

/** Devices count a runner's strides; a cadence is known in steps, of which a stride has two. */
export function cadenceRecordDisplay(
  record: AnnualRecordEntry,
  workout?: Workout,
): AnnualRecordEntry & { runningCadence: boolean } {
  // The unit 'spm' marks values that are steps already; doubling those would show 360 for 180.
  const inSteps = record.unit === 'spm';
  const runningCadence =
    isOf('cadence', record) && (record.sport === 'running' || inSteps || isRunningWorkout(workout));
  if (!runningCadence || inSteps) return { ...record, runningCadence };
  // An unreadable value stays null, so that it isn't shown as a cadence of 0.
  const twice = (value: AnnualRecordEntry['value']) => {
    const number = serverNumber(value);
    return number === null ? null : number * 2;
  };
  return {
    ...record,
    value: twice(record.value),
    previous_value: twice(record.previous_value),
    runningCadence,
  };
}

/**
 * Ready to draw: all but the keys are texts in the current language, or the raw metric or type
 * where no text exists.
 */
export interface RecordGroup {
  key: string;
  title: string;
  rows: { key: string; duration: string; record: string; previous: string; improvement: string }[];
}

/** A text that only some metrics have. */
function optionalText(key: string): string | undefined {
  // textFor hands back the key itself when there is no text for it.
  const text = textFor(key);
  return text === key ? undefined : text;
}

/**
 * A type with a readable duration gives amount and unit, such as '20 min'; one ending in 'max'
 * gives the word for maximum, and other types are shown raw.
 */
function durationText(peakType: string): string {
  const { amount, unit } = annualPeakParts(peakType);
  if (unit) return `${workoutDigits(amount)} ${textFor(`annualRecords.${unit}`)}`;
  return peakType.endsWith('max') ? t('workoutCurve.maximum') : peakType;
}

/**
 * The arrow shows which way the figure moved, not whether that is good: a better pace goes down.
 * An unreadable percentage gives a dash.
 */
function improvementText(record: AnnualRecordEntry, pace: boolean): string {
  const percent = serverNumber(record.improvement_percentage);
  if (percent === null) return '—';
  const better = t('annualRecords.better', { percent: formatAnnualImprovement(percent) });
  return `${pace ? '↓' : '↑'} ${better}`;
}

/** The records by metric, the shortest durations first, in the words of the current language. */
export function groupAnnualRecords(
  records: readonly AnnualRecordEntry[],
  workout?: Workout,
): RecordGroup[] {
  // A Map keeps the order of insertion, so groups appear in the order in which their metrics first
  // occur.
  const groups = new Map<string, AnnualRecordEntry[]>();
  for (const record of records) {
    // The flag is taken off the entry and becomes the group's key, which gives running cadence a
    // title and unit of its own.
    const { runningCadence, ...shown } = cadenceRecordDisplay(record, workout);
    const key = runningCadence ? 'runningCadence' : annualPeakParts(shown.peak_type ?? '').metric;
    groups.set(key, [...(groups.get(key) ?? []), shown]);
  }
  const secondsOf = ({ peak_type = '' }: AnnualRecordEntry) => annualPeakParts(peak_type).seconds;
  // The sort works in place, but on arrays made above, so the caller's order is untouched. Entries
  // of equal duration keep their order.
  return [...groups].map(([key, entries]) => {
    const unit = optionalText(`annualRecords.unit_${key}`) ?? '';
    // Without a unit the trim removes the space left at the end.
    const figure = (value: AnnualRecordEntry['value']) =>
      `${formatAnnualRecord(value, key)} ${unit}`.trim();
    return {
      key,
      title: optionalText(`annualRecords.${key}`) ?? key,
      rows: entries
        .sort((a, b) => secondsOf(a) - secondsOf(b))
        .map((entry) => ({
          key: keyOf(entry),
          duration: durationText(entry.peak_type ?? ''),
          record: figure(entry.value),
          previous: figure(entry.previous_value),
          improvement: improvementText(entry, key === 'pace'),
        })),
    };
  });
}
