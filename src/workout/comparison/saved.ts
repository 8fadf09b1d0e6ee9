/*
 * Turns comparisons from the server into sessions that can be drawn, and a session into the body
 * that is saved. Reading goes through readSession, so incomplete or odd saved values become
 * defaults instead of errors. Saving names the workouts by id only and adds a short power curve of
 * each stream. Whose workouts are offered for a slot is also decided here.
 */
import { ApiService } from '#/backend/api/apiService';
import { answerList, isRecord, textOf } from '#/backend/api/readers';
import type { ComparisonBody } from '#/backend/api/records/charts';
import { sameId } from '#/backend/store/ids';
import type { Athlete, Id } from '#/backend/types';
import { t } from '#/locale/translate';
import { positiveNumber } from '#/workout-model/numbers';
import type { Stream } from '#/workout-model/streams/points';
import { titleOf } from './picker/workoutLine';
import { type ComparisonSegment, type ComparisonSession, readSession } from './session';

type Fields = Record<string, unknown>;

export interface SavedComparison {
  id: string;
  /** Without one the server can't be told which to delete. */
  apiId?: number;
  name: string;
  session: ComparisonSession;
}

/**
 * The same item.id is read twice: 7 and '7' both give the text '7' as id and the number 7 as
 * apiId. Without a positive number there, apiId stays undefined.
 */
export function mapApiComparisonItem(item: Fields): SavedComparison {
  return {
    id: textOf(item.id) || textOf(item.apiId) || String(Date.now()),
    apiId: positiveNumber(item.id) ?? undefined,
    name: textOf(item.name) || t('native.ne4fdcb6234a9'),
    session: readSession(isRecord(item.session) ? item.session : {}),
  };
}

/** The comparisons that were kept for an athlete. */
export async function readComparisons(
  owner: Id,
  options?: { signal?: AbortSignal; force?: boolean },
): Promise<SavedComparison[]> {
  const answer = await ApiService.listComparisons(owner, null, options);
  return answerList(answer, 'items').map((item) => mapApiComparisonItem(item as Fields));
}

const POINTS = 40;

/** The course of the power in a few values. */
export function sparkline(points: Stream): number[] {
  // At least 1, because a stream of under 40 points would otherwise give a step of 0, and at % 0
  // is NaN, which would keep no point at all.
  const step = Math.max(1, Math.floor(points.length / POINTS));
  return points
    .filter((_, at) => at % step === 0)
    .slice(0, POINTS)
    .map(({ power }) => power ?? 0);
}

export const defaultName = ({ workoutA, workoutB }: ComparisonSession): string =>
  workoutA && workoutB
    ? t('native.neac0103cd041', { p0: titleOf(workoutA), p1: titleOf(workoutB) })
    : t('native.n218c541f6067');

const segmentBody = (segment: ComparisonSegment | null) =>
  segment && { start_sec: segment.startSec, end_sec: segment.endSec };

interface ToSave {
  name: string;
  session: ComparisonSession;
  streamA: Stream;
  streamB: Stream;
}

/** Nothing without a workout A. */
export function saveBody({ name, session, streamA, streamB }: ToSave): ComparisonBody | undefined {
  const { mode, metric, alignment, viewMode, workoutA, workoutB, segmentA, segmentB } = session;
  // The body needs the id of workout A, whereas B may be missing and is then sent as null.
  if (!workoutA) return undefined;
  return {
    name: name.trim() || defaultName(session),
    workout_a_id: workoutA.id,
    workout_b_id: workoutB?.id ?? null,
    segment_a: segmentBody(segmentA),
    segment_b: segmentBody(segmentB),
    config: { mode, metric, alignment, viewMode },
    sparkline_a: sparkline(streamA),
    sparkline_b: sparkline(streamB),
  };
}

/** Whose workouts are offered for a slot. */
export function resolvePickerAthleteId(
  isCoach: boolean,
  roster: readonly Pick<Athlete, 'id'>[],
  chartUser: Id | null | undefined,
  fallbackUser: Id | null | undefined,
  ownerOfSlot: Id | null | undefined,
): Id | null {
  if (ownerOfSlot) return ownerOfSlot;
  if (!isCoach) return fallbackUser ?? null;
  // For a coach the chart's user counts only if the roster has them: with athletes 4 and 9, chart
  // user 9 gives 9, chart user 5 gives 4, and an empty roster gives null.
  return (roster.find(({ id }) => sameId(id, chartUser)) ?? roster[0])?.id ?? null;
}
