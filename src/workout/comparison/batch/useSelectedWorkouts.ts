/*
 * Loads the details of the selected workouts and joins them with a weight for each, giving the
 * rows of the table and the curves of the chart. The weight comes from the calendar figures
 * collected by useCandidates, with the athlete's usual weight as the fallback. That fallback is
 * read from the athletes at hand and requested only for those who have none there.
 */
import { useMemo } from 'react';
import { readAthleteDetails } from '#/backend/api/athleteDetails';
import { read } from '#/backend/api/read';
import { workoutDetailsOf } from '#/backend/api/workoutReads';
import type { Athlete } from '#/backend/types';
import { useEach } from '#/shell/requests/useEach';
import { extractPeaks, peakCurves } from '../pdc/peaks';
import type { BatchPdcSource } from './BatchMultiPdcChart';
import type { BatchCandidate } from './candidates';
import { buildBatchRow } from './rows';
import { athleteWeightKg, type DayWeights, resolveWeightKg } from './weights';

/** What the athletes' own records say of their weights; who has none there is looked up. */
function useUsualWeights(userIds: readonly number[], known: readonly Athlete[]) {
  // Ids are made numbers here, so that they match the userId of the candidates as map keys.
  const weights = useMemo(
    () => new Map(known.map((athlete) => [Number(athlete.id), athleteWeightKg(athlete)])),
    [known],
  );
  // Several workouts of one athlete lead to a single request, and athletes whose weight is already
  // known lead to none.
  const { found } = useEach({
    ids: [...new Set(userIds)].filter((id) => !weights.get(id)),
    read: async (id) => athleteWeightKg(await readAthleteDetails(id)),
  });
  // Gives null while a lookup is under way or when it finds nothing; the per-kilogram figures then
  // stay empty.
  return (id: number) => weights.get(id) ?? found.get(id) ?? null;
}

/** The rows of the table and the curves of the chart, for what is selected. */
export function useSelectedWorkouts(
  selection: readonly BatchCandidate[],
  athletes: readonly Athlete[],
  recorded: ReadonlyMap<number, DayWeights>,
) {
  // A workout's id is its key in found and failed, which the rows and curves below use to look up
  // its state.
  const { found, failed, loading, retry } = useEach({
    ids: selection.map(({ id }) => id),
    async read(id) {
      // Never called off: with the next press the same answer is wanted again.
      const details = await read(workoutDetailsOf(id));
      return { peaks: extractPeaks(details), curves: peakCurves(details) };
    },
  });
  const usualWeight = useUsualWeights(
    selection.map(({ userId }) => userId),
    athletes,
  );
  // Computed at each render, so a weight that arrives late corrects rows and curves without
  // loading the workout again.
  const weighed = selection.map((candidate) => {
    const { userId, workout_day } = candidate;
    const weightKg = resolveWeightKg(workout_day, recorded.get(userId), usualWeight(userId));
    return { candidate, weightKg, details: found.get(candidate.id) };
  });
  // A workout gets its row once its read has ended. One that failed is kept with empty efforts,
  // while one still loading is left out, so its blanks are not taken for missing data.
  const rows = weighed
    .filter(({ candidate: { id } }) => found.has(id) || failed.includes(id))
    .map(({ candidate, weightKg, details }) =>
      buildBatchRow(candidate, details?.peaks ?? {}, weightKg),
    );
  // Holds every selected workout, loaded or not, because the chart picks colours by place in this
  // list; leaving some out would shift the colours as answers come in.
  const sources = weighed.map(
    ({ candidate: { id, athleteName, workout_day }, weightKg, details }): BatchPdcSource => ({
      workoutId: id,
      athleteName,
      workoutDay: workout_day,
      weightKg,
      curves: details?.curves,
    }),
  );
  return { rows, sources, loading, failed: failed.length > 0, retry };
}
