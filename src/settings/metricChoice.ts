import type { Athlete, Id, MetricOption } from '#/backend/types';
import type { LocaleCode } from '#/locale/translate';
import { positiveNumber } from '#/workout-model/numbers';

const idOf = (entry: Id | { id?: Id } | null): number | null =>
  positiveNumber(typeof entry === 'object' ? entry?.id : entry);

/** The body metrics that an athlete follows, in the order in which they were chosen. */
export const chosenMetrics = ({ metrics, selected_metrics }: Partial<Athlete>): number[] =>
  (metrics ?? selected_metrics ?? []).flatMap((entry) => idOf(entry) ?? []);

/** What was ticked and unticked since the choice was read, on the choice that the server has by now. */
export const joinChoice = (
  chosen: readonly number[],
  read: readonly number[],
  newest: readonly number[],
): number[] => [
  ...newest.filter((id) => chosen.includes(id) || !read.includes(id)),
  ...chosen.filter((id) => !read.includes(id) && !newest.includes(id)),
];

export const metricLabel = ({ name, persian_name }: MetricOption, locale: LocaleCode): string =>
  (locale === 'fa' && persian_name?.trim()) || (name ?? '');
