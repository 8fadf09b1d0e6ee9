import { workoutDigits } from '#/design/text/digits';
import { getLocale, t } from '#/locale/translate';

/** "45s", "2m", "1h" in few letters: for an axis and for what floats above it. */
export function axisDuration(seconds: number): string {
  if (seconds === 0) return t('workoutCurve.maximum');
  const fits = (unit: number) => seconds >= unit && seconds % unit === 0;
  const [count, latin, persian] = fits(3600)
    ? [seconds / 3600, 'h', 'س']
    : fits(60)
      ? [seconds / 60, 'm', 'د']
      : [seconds, 's', 'ث'];
  return getLocale() === 'fa' ? workoutDigits(`${count} ${persian}`) : `${count}${latin}`;
}
