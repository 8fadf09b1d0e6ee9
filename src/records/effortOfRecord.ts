import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import { sameId } from '#/backend/store/ids';
import type { PeakRecord } from '#/backend/types';
import { dayText, type ServerDay, serverDay } from '#/locale/serverDay';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { type RecordMetric, recordDay, recordValue } from './query/values';
import type { RecordEffort } from './RecordEffortCard';

/** Of power, the value in the other unit. */
export function otherPower(record: PeakRecord | undefined, metric: RecordMetric) {
  if (metric === 'wkg') return record?.value;
  return metric === 'power' ? record?.wkg : undefined;
}

/** In the user's language, where the server has an English name. */
function sportOf({ workout }: PeakRecord): string | null {
  const type = workout?.workout_type?.id ?? workout?.workout_type_id;
  const known = getLocalWorkoutTypes().find(({ id }) => sameId(id, type));
  return known?.name ?? workout?.workout_type?.name ?? null;
}

/** The day on which the workout stands in the calendar. */
const dayOf = (record: PeakRecord): ServerDay =>
  serverDay(record.workout?.workout_day) || recordDay(record);

/** What the card of an effort says, in the user's language. */
export function effortOfRecord(
  record: PeakRecord,
  metric: RecordMetric,
  place: number | undefined,
): RecordEffort {
  const { id, previous_value, workout } = record;
  const day = dayOf(record);
  const sport = sportOf(record);
  const seconds = serverNumber(workout?.total_time);
  return {
    id,
    metric,
    value: recordValue(record, metric) ?? 0,
    previousValue: previous_value,
    rank: metric === 'heart_rate' ? null : (place ?? null),
    title: workout?.title || sport || t('records.recordedEffort'),
    ...(day && { date: dayText(day) }),
    duration: seconds === null ? null : SecToHMS(seconds),
    distance: workout?.distance,
    tss: serverNumber(workout?.tss_actual) ?? workout?.tss_planned,
    secondaryValue: otherPower(record, metric),
    sport,
  };
}

/** Where the workout of a record is found; nothing where the server doesn't say. */
export function workoutOfRecord(record: PeakRecord) {
  const id = positiveNumber(record.workout?.id ?? record.workout_id);
  const day = dayOf(record);
  return id !== null && day ? { id, day } : undefined;
}
