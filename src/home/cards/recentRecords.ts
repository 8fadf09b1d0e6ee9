import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import type { Id, PeakRecord } from '#/backend/types';
import { addDays, daysBetween, type ServerDay, serverDay } from '#/locale/serverDay';
import { positiveNumber } from '#/workout-model/numbers';

/** A page of the server's history: a full one may have been cut. */
const LIMIT = 500;
export const RECORD_DAYS = 28;

/** An athlete's peaks of some days, however many there are. */
export async function fetchRecentRecords(
  athleteId: Id,
  first: ServerDay,
  last: ServerDay,
  force = false,
): Promise<PeakRecord[]> {
  const range = { start_date: first, end_date: last, best_only: false, limit: LIMIT };
  const records = answerList(await ApiService.getRecordHistory(athleteId, range, { force }));
  if (records.length < LIMIT) return records;
  const span = daysBetween(first, last);
  if (!(span > 0)) throw new Error('A day has more records than a page');
  const middle = addDays(first, Math.floor(span / 2));
  const halves = [
    ...(await fetchRecentRecords(athleteId, first, middle, force)),
    ...(await fetchRecentRecords(athleteId, addDays(middle, 1), last, force)),
  ];
  const seen = new Set<number>();
  return halves.filter(({ id }) => !seen.has(id) && seen.add(id));
}

/** In the order in which records of one day are shown. */
const METRICS = ['power', 'heart_rate', 'pace', 'speed', 'cadence'] as const;
const DURATIONS = ['5sec', '1min', '5min', '20min', '60min'];

export interface PeakKind {
  metric: (typeof METRICS)[number];
  duration: number;
  unit: 'sec' | 'min';
}

/** Reads "power5sec", "heart_rate20min" and the like; anything else is no peak over a time. */
export function peakKind(type: unknown): PeakKind | undefined {
  const [, name, digits, unit] = /^([a-z_]+?)(\d+)(sec|min)$/.exec(String(type)) ?? [];
  const metric = METRICS.find((each) => each === name);
  const duration = Number(digits);
  if (!metric || !duration) return undefined;
  return { metric, duration, unit: unit === 'min' ? 'min' : 'sec' };
}

function priorityOf({ metric, duration, unit }: PeakKind): number {
  const place = DURATIONS.indexOf(`${duration}${unit}`);
  return 100 * METRICS.indexOf(metric) + (place < 0 ? 90 : place + 1);
}

export interface PeakRow {
  record: PeakRecord;
  kind: PeakKind;
  day: ServerDay;
  value: number;
}

const workoutOf = ({ workout, workout_id }: PeakRecord) => workout?.id ?? workout_id;

/** How many of one kind and sport are worth telling. */
const BEST = 3;

/** The notable peaks of the last days, the newest first. */
export function recentPeakRows(records: readonly PeakRecord[], today: ServerDay): PeakRow[] {
  const first = addDays(today, 1 - RECORD_DAYS);
  const rows = records.flatMap((record): PeakRow[] => {
    const kind = peakKind(record.peak_type);
    const value = positiveNumber(record.value);
    const day = serverDay(record.record_date);
    return kind && value !== null && day >= first && day <= today
      ? [{ record, kind, day, value }]
      : [];
  });
  rows.sort(
    (one, other) =>
      daysBetween(one.day, other.day) ||
      priorityOf(one.kind) - priorityOf(other.kind) ||
      other.record.id - one.record.id,
  );
  const kinds = new Set<string>();
  const distinct = rows.filter(({ record }) => {
    const key = `${record.peak_type}:${workoutOf(record) ?? record.record_date}`;
    return !kinds.has(key) && kinds.add(key);
  });
  const groups = Object.groupBy(
    distinct,
    ({ record }) => `${record.peak_type}:${record.workout?.workout_type?.name ?? ''}`,
  );
  const best = new Set(
    Object.values(groups).flatMap((group = []) =>
      [...group]
        .sort(
          (one, other) =>
            (one.kind.metric === 'pace' ? 1 : -1) * (one.value - other.value) ||
            daysBetween(one.day, other.day),
        )
        .slice(0, BEST),
    ),
  );
  return distinct.filter((row) => best.has(row));
}
