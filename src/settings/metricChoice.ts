import { listIn } from '#/backend/api/readers';
import type { Athlete, Id, MetricOption } from '#/backend/types';
import { persianName } from '#/locale/digits';
import type { LocaleCode } from '#/locale/translate';
import type { Join } from '#/shell/requests/joinChanges';
import { positiveNumber } from '#/workout-model/numbers';

const idOf = (entry: Id | { id?: Id } | null): number | null =>
  positiveNumber(typeof entry === 'object' ? entry?.id : entry);

/** The body metrics that an athlete follows, in the order in which they were chosen. */
export const chosenMetrics = ({ metrics, selected_metrics }: Partial<Athlete>): number[] =>
  (listIn<Id | { id?: Id } | null>(metrics ?? selected_metrics) ?? []).flatMap(
    (entry) => idOf(entry) ?? [],
  );

/** What was ticked since the choice was read stands last in it, also what was unticked before. */
function tickedSince(chosen: readonly number[], read: readonly number[]): readonly number[] {
  const places = chosen.map((id) => read.indexOf(id));
  const first = places.findIndex((place, at) => place <= (places[at - 1] ?? -1));
  return first < 0 ? [] : chosen.slice(first);
}

/** What was ticked and unticked since the choice was read, on the choice that the server has by now. */
export function joinChoice(
  chosen: readonly number[],
  read: readonly number[],
  newest: readonly number[],
  join: Join,
): number[] {
  const all = [...new Set([...newest, ...chosen, ...read])];
  const ticks = (ids: readonly number[]) =>
    Object.fromEntries(all.map((id) => [id, ids.includes(id)]));
  const joined = join(ticks(chosen), ticks(read), ticks(newest));
  const last = tickedSince(chosen, read);
  return [...all.filter((id) => !last.includes(id)), ...last].filter((id) => joined[id]);
}

export const metricLabel = (option: MetricOption, locale: LocaleCode): string =>
  persianName(option, locale) || (option.name ?? '');
