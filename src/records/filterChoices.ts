/*
 * Turns lengths, ranges and sports into the value and label pairs that a select field takes, with
 * the labels in the user's language where they come from text keys.
 */
import { getLocalWorkoutTypes } from '#/backend/catalogues/workoutTypes';
import type { ServerDay } from '#/locale/serverDay';
import { t, textFor } from '#/locale/translate';
import type { SelectFieldOption } from './PeakTrendsSelectField';
import type { PeakOption } from './query/peakOptions';
import { recordRangeOptions } from './query/ranges';

export const lengthChoices = (options: readonly PeakOption[]): SelectFieldOption[] =>
  options.map(({ id, label }) => ({ value: id, label: t(label) }));

export const rangeChoices = (today: ServerDay): SelectFieldOption[] =>
  recordRangeOptions(today).map(({ id, label, group }) => ({
    value: id,
    label: textFor(label),
    ...(group && { group: t(group) }),
  }));

/**
 * Sport ids become strings here, so a chosen sport has to be compared as a string. The entry for
 * all sports comes first.
 */
export const sportChoices = (): SelectFieldOption[] => [
  { value: 'all', label: t('native.nbbc42f8eff26') },
  ...getLocalWorkoutTypes().map(({ id, name }) => ({ value: String(id), label: name })),
];
