import { sportNameDisplayLabel } from '#/backend/catalogues/sports';
import type { Numeric, WorkoutTypeRef } from '#/backend/types';
import { workoutDigits } from '#/design/text/digits';
import { createDisplayNumberFormat, MISSING } from '#/locale/digits';
import type { LocaleCode } from '#/locale/texts';
import { getLocale, t } from '#/locale/translate';
import { amountOf, positiveNumber } from '#/workout-model/numbers';

type Planned = Numeric | null | undefined;

/** Metres in kilometres, without their unit. */
export function formatLibraryDistance(metres: Planned): string {
  const value = amountOf(metres);
  if (value === null) return MISSING;
  const options = { maximumFractionDigits: 2, useGrouping: false };
  return createDisplayNumberFormat(getLocale(), options).format(value / 1000);
}

const UNITS: Record<LocaleCode, [hours: string, minutes: string, seconds: string]> = {
  fa: ['ساعت', 'دقیقه', 'ثانیه'],
  ar: ['س', 'د', 'ث'],
  en: ['h', 'm', 's'],
};

/** Seconds in hours and minutes, or in seconds where they are all there is. */
export function formatLibraryDuration(seconds: Planned): string {
  const value = positiveNumber(seconds);
  if (value === null) return MISSING;
  const whole = Math.round(value);
  const hours = Math.floor(whole / 3600);
  const minutes = Math.floor((whole % 3600) / 60);
  const [h, m, s] = UNITS[getLocale()];
  const parts = [hours > 0 && `${hours} ${h}`, minutes > 0 && `${minutes} ${m}`].filter(Boolean);
  return workoutDigits(parts.join(' ') || `${whole} ${s}`);
}

/** How the library calls a kind of workout. */
export function librarySportLabel(type: Partial<WorkoutTypeRef> | null | undefined): string {
  const english = type?.english_name?.trim() ?? '';
  const name = type?.name?.trim() ?? '';
  const kind = english.toLowerCase();
  if (kind === 'brick' || kind === 'crosstrain') return t(`workoutForm.type.${kind}.label`);
  if (getLocale() === 'en') return english || name || MISSING;
  return name || sportNameDisplayLabel(english);
}
