import { formatApiDateCompact } from '#/locale/jalali';
import { t } from '#/locale/translate';
import { SecToHMS } from '#/workout-model/clock';
import type { ComparisonWorkoutSummary } from '../session';

export const titleOf = ({ title }: ComparisonWorkoutSummary): string =>
  title.trim() || t('native.n811715533106');

/** When it was and how long it took. */
export const dayAndTime = ({ workout_day, total_time }: ComparisonWorkoutSummary): string =>
  [formatApiDateCompact(workout_day), total_time !== null && SecToHMS(total_time)]
    .filter(Boolean)
    .join(' · ');
