import { t } from '#/locale/translate';

/** "45s", "2m", "1h" in few letters: for an axis and for what floats above it. */
export function axisDuration(seconds: number): string {
  if (seconds === 0) return t('workoutCurve.maximum');
  const fits = (unit: number) => seconds >= unit && seconds % unit === 0;
  if (fits(3600)) return t('comparison.axis.hours', { count: seconds / 3600 });
  return fits(60)
    ? t('comparison.axis.minutes', { count: seconds / 60 })
    : t('comparison.axis.seconds', { count: seconds });
}
