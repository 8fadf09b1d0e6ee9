import type { Athlete, Id, MetricOption } from '#/backend/types';
import { persianName } from '#/locale/digits';
import type { LocaleCode } from '#/locale/translate';
import type { Join } from '#/shell/requests/joinChanges';
import { positiveNumber } from '#/workout-model/numbers';

const idOf = (entry: Id | { id?: Id } | null): number | null =>
  positiveNumber(typeof entry === 'object' ? entry?.id : entry);

/** The body metrics that an athlete follows, in the order in which they were chosen. */
export const chosenMetrics = ({ metrics, selected_metrics }: Partial<Athlete>): number[] =>
  (metrics ?? selected_metrics ?? []).flatMap((entry) => idOf(entry) ?? []);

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
  return all.filter((id) => joined[id]);
}

export const metricLabel = (option: MetricOption, locale: LocaleCode): string =>
  persianName(option, locale) || (option.name ?? '');
