import { useMemo, useState } from 'react';
import { ApiService } from '#/backend/api/apiService';
import { answerList } from '#/backend/api/readers';
import type { Athlete } from '#/backend/types';
import type { CurveDateRange } from '#/charts/render/kit/pickerDates';
import { athleteName } from '#/shell/chrome/athleteName';
import { useEach } from '#/shell/requests/useEach';
import { doneWorkouts, newestFirst } from '../summary';
import { collectCalendarWeights, type DayWeights } from './weights';

/** What the athletes have done in a range, and all that is known of their weights so far. */
export function useCandidates(athletes: readonly Athlete[], { start, end }: CurveDateRange) {
  // They stay when other days are shown: a ride is measured by what its rider weighed then.
  const [weights, setWeights] = useState<ReadonlyMap<number, DayWeights>>(new Map());
  const ids = useMemo(
    () => (start && start <= end ? athletes.map(({ id }) => Number(id)) : []),
    [athletes, start, end],
  );
  const nameOf = (id: number) =>
    athleteName(athletes.find((each) => Number(each.id) === id) ?? { id });
  const { found, failed, loading, retry } = useEach({
    ids,
    scope: `${start} ${end}`,
    async read(id, signal) {
      const days = answerList(
        await ApiService.getCalenderEvents(id, start, end, { copy: false, signal }),
      );
      const read = collectCalendarWeights(days);
      setWeights((before) =>
        new Map(before).set(id, new Map([...(before.get(id) ?? []), ...read])),
      );
      return doneWorkouts(days, id).map((each) => ({ ...each, athleteName: nameOf(id) }));
    },
  });
  const candidates = useMemo(
    () => newestFirst(ids.flatMap((id) => found.get(id) ?? [])),
    [ids, found],
  );
  return { candidates, weights, loading, missing: failed.map(nameOf), retry };
}
