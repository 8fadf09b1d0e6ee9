import type { Athlete, Id, MetricOption } from '#/backend/types';
import type { LocaleCode } from '#/locale/translate';
import { positiveNumber } from '#/workout-model/numbers';

const idOf = (entry: Id | { id?: Id } | null): number | null =>
  positiveNumber(typeof entry === 'object' ? entry?.id : entry);

/** The body metrics that an athlete follows, in the order in which they were chosen. */
export const chosenMetrics = ({ metrics, selected_metrics }: Partial<Athlete>): number[] =>
  (metrics ?? selected_metrics ?? []).flatMap((entry) => idOf(entry) ?? []);

export const metricLabel = ({ name, persian_name }: MetricOption, locale: LocaleCode): string =>
  (locale === 'fa' && persian_name?.trim()) || (name ?? '');
