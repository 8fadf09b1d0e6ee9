import { recordsOf } from '#/backend/api/readers';
import type { AnnualRecordEntry, StreamRaw, WorkoutRecord, WorkoutTypeRef } from '#/backend/types';
import type { LocaleCode } from '#/locale/translate';
import { mean } from '#/workout-model/numbers';
import { parseStreamData } from '#/workout-model/streams/parse';
import type { StreamPoint } from '#/workout-model/streams/points';
import type { RecordGroup } from '../../summary/records/annualRecords';

type Told =
  | 'id'
  | 'title'
  | 'workout_day'
  | 'distance'
  | 'total_time'
  | 'total_ascent'
  | 'np'
  | 'tss_actual'
  | 'wkg'
  | 'max_power'
  | 'power_average'
  | 'fit_sport';

/** What a picture may tell of a workout, in the record's own units; what isn't known isn't there. */
export interface ShareWorkoutSummary extends Pick<WorkoutRecord, Told> {
  workout_type?: WorkoutTypeRef;
  running_metrics?: Pick<NonNullable<WorkoutRecord['running_metrics']>, 'avg_pace_seconds_per_km'>;
  annual_records?: Omit<AnnualRecordEntry, 'sport' | 'unit'>[];
}

export type ShareStreamPoint = Pick<
  StreamPoint,
  'timeSeconds' | 'power' | 'positionLat' | 'positionLong'
>;

/** What the page finds when it starts. */
export interface SharePayload {
  workout: ShareWorkoutSummary;
  stream: ShareStreamPoint[];
  /** The yearly records that the workout broke, in words. */
  records: RecordGroup[];
  locale: LocaleCode;
  /** The texts that the page shows, by their keys. */
  strings: Readonly<Record<string, string>>;
  /** What a request for a street map begins with. */
  streetMap: string;
}

const known = <Fields extends object>(fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value != null)) as Fields;

export function shareWorkoutSummary(workout: WorkoutRecord): ShareWorkoutSummary {
  const { workout_type: type, running_metrics: running, annual_records: records } = workout;
  const power = workout.details?.min_max_avg?.power;
  return known({
    id: workout.id,
    title: workout.title,
    workout_day: workout.workout_day,
    distance: workout.distance,
    total_time: workout.total_time,
    total_ascent: workout.total_ascent,
    np: workout.np,
    tss_actual: workout.tss_actual,
    wkg: workout.wkg,
    max_power: workout.max_power ?? power?.max,
    fit_sport: workout.fit_sport,
    workout_type: type
      ? { id: type.id, name: type.name, english_name: type.english_name }
      : undefined,
    running_metrics: running
      ? { avg_pace_seconds_per_km: running.avg_pace_seconds_per_km }
      : undefined,
    annual_records: records
      ? recordsOf(records).map((record) => ({
          peak_type: record.peak_type,
          value: record.value,
          previous_value: record.previous_value,
          improvement_percentage: record.improvement_percentage,
          year: record.year,
        }))
      : undefined,
    power_average: workout.power_average ?? power?.avg,
  });
}

/** A picture is about a thousand points wide: more samples than these would not be seen in it. */
const MOST_POINTS = 1500;

/** A long recording is told by the mean power and the first place of each stretch of it. */
export function shareStream(streamRaw: StreamRaw | null | undefined): ShareStreamPoint[] {
  const points = parseStreamData(streamRaw);
  const stretch = Math.ceil(points.length / MOST_POINTS);
  const told: ShareStreamPoint[] = [];
  for (let from = 0; from < points.length; from += stretch) {
    const samples = points.slice(from, from + stretch);
    const powers = samples.flatMap(({ power }) => power ?? []);
    const placed = samples.find((sample) => sample.positionLat !== null);
    told.push({
      timeSeconds: points[from]?.timeSeconds ?? 0,
      power: powers.length > 0 ? Math.round(mean(powers)) : null,
      positionLat: placed?.positionLat ?? null,
      positionLong: placed?.positionLong ?? null,
    });
  }
  return told;
}
