import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import type { Answer, Id, PowerCurvePoint } from '#/backend/types';
import type { PeakCurvePoint } from '#/charts/render/curve/peakCurve';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import type { PeakType } from './peakTypes';

/** Paces come over distances, all others over times. */
export type PeakTable = PeakType | 'pace_by_distance_peak';

function pointOf({ key, interval, label, value, ...rest }: PowerCurvePoint): PeakCurvePoint[] {
  const [length, best] = [serverNumber(interval), positiveNumber(value)];
  if (length === null || length < 0 || best === null) return [];
  const id = positiveNumber(rest.workout_id ?? rest.workoutId);
  const workoutId = id !== null && Number.isInteger(id) ? id : undefined;
  return [{ key: key ?? '', interval: length, label: label ?? '', value: best, workoutId }];
}

/** The real points of a curve, the shortest first. */
export const profilePeakPoints = (
  answer: Answer<{ curve?: PowerCurvePoint[] }>,
): PeakCurvePoint[] =>
  answerList(answer, 'curve')
    .flatMap(pointOf)
    .sort((a, b) => a.interval - b.interval);

interface CurveWorkouts {
  /** The one that the curve is compared with. */
  exclude_workout_id?: Id;
  /** Only those of one sport. */
  workout_type_id?: Id;
}

export async function readPeakCurve(
  athleteId: Id,
  { start, end }: CurveDateRange,
  table: PeakTable,
  signal?: AbortSignal,
  workouts?: CurveWorkouts,
): Promise<PeakCurvePoint[]> {
  const query = { start_date: start, end_date: end, peak_type: table, ...workouts };
  return profilePeakPoints(await ApiService.getPowerDurationCurve(athleteId, query, { signal }));
}
