import type { KeyBelow, TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';

export type RecordCategory = 'power' | 'heart_rate' | 'pace';

export interface PeakOption {
  /** The peak type: a category and the length of the effort, such as "power5sec". */
  id: string;
  /** The key of the length's name. */
  label: TextKey;
}

type Length = 'max' | KeyBelow<'charts.pmcSettings.durations'>;

const LENGTHS = [
  ...['max', '5sec', '10sec', '12sec', '20sec', '30sec', '1min', '2min', '5min'],
  ...['6min', '10min', '12min', '20min', '30min', '60min', '90min', '180min'],
] as const;

const optionsOf = (category: RecordCategory, lengths: readonly Length[]): readonly PeakOption[] =>
  lengths.map((length) => ({
    id: category + length,
    label: length === 'max' ? 'workoutCurve.maximum' : `charts.pmcSettings.durations.${length}`,
  }));

export const RECORD_POWER_PEAK_OPTIONS = optionsOf('power', LENGTHS);
export const RECORD_HEART_RATE_PEAK_OPTIONS = optionsOf('heart_rate', LENGTHS);
export const RECORD_PACE_PEAK_OPTIONS = optionsOf('pace', LENGTHS);

/** Coaches compare their athletes over the lengths that most of them have ridden. */
export const COACH_TREND_POWER_PEAK_OPTIONS = optionsOf('power', [
  ...['5sec', '10sec', '20sec', '30sec', '1min', '5min', '10min', '20min', '30min', '60min'],
] as const);
export const COACH_TREND_HEART_RATE_PEAK_OPTIONS = optionsOf('heart_rate', [
  ...['5sec', '1min', '5min', '20min', '60min'],
] as const);
export const COACH_TREND_PACE_PEAK_OPTIONS = optionsOf('pace', [
  ...['5sec', '1min', '5min', '10min', '20min', '60min'],
] as const);

export function peakOptionsForCategory(category: string): readonly PeakOption[] {
  if (category === 'heart_rate') return RECORD_HEART_RATE_PEAK_OPTIONS;
  return category === 'pace' ? RECORD_PACE_PEAK_OPTIONS : RECORD_POWER_PEAK_OPTIONS;
}

export function coachTrendPeakOptionsForCategory(category: string): readonly PeakOption[] {
  if (category === 'heart_rate') return COACH_TREND_HEART_RATE_PEAK_OPTIONS;
  return category === 'pace' ? COACH_TREND_PACE_PEAK_OPTIONS : COACH_TREND_POWER_PEAK_OPTIONS;
}

const CATEGORY = /^(?:power|heart_rate|pace)/;

export function peakCategoryFromType(peakType: string): RecordCategory {
  return (CATEGORY.exec(peakType)?.[0] as RecordCategory | undefined) ?? 'power';
}

/** The peak type of the same length in another category. */
export const recordPeakType = (category: RecordCategory, peakType: string): string =>
  category + (peakType.replace(CATEGORY, '') || '5sec');

/** How long the effort of a peak type is, in the user's language; empty for an unknown one. */
export function peakLengthName(peakType: string): string {
  const options = peakOptionsForCategory(peakCategoryFromType(peakType));
  const option = options.find(({ id }) => id === peakType);
  return option ? t(option.label) : '';
}
