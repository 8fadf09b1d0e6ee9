/*
 * Ties each tab of peaks to its label and to its map in the workout's details, and builds the rows
 * for all of them at once. The lists are read by tab number, so the order of DATA_PICKER_TABS has
 * to follow those numbers, and the empty list in front keeps the place of the laps. A workout
 * without peaks still gives one list per tab.
 */
import type { WorkoutRecord } from '#/backend/types';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { isRunningWorkout } from '#/workout-model/running';
import type { WorkoutPeaks } from '../ranges/types';
import { listedPeaks } from '../rows/listedRows';
import {
  CADENCE_TAB,
  ELEVATION_TAB,
  HEART_RATE_TAB,
  type ListedRow,
  type PeakModalRow,
  type PickerTab,
  POWER_TAB,
  SPEED_TAB,
} from '../rows/types';
import type { SampledWorkout } from '../samples/sampledWorkout';

interface PeakTab {
  tab: PickerTab;
  label: TextKey;
  map: keyof WorkoutPeaks;
}

/** The lists of peaks, in the order of their tabs. */
export const DATA_PICKER_TABS: readonly PeakTab[] = [
  { tab: POWER_TAB, label: 'display.s7645fa54dbc9', map: 'pw_peak' },
  { tab: HEART_RATE_TAB, label: 'display.sa9455a44ea3e', map: 'hr_peak' },
  { tab: SPEED_TAB, label: 'display.sa196eb8e321c', map: 'sd_peak' },
  { tab: CADENCE_TAB, label: 'native.nc825d7aadabe', map: 'cd_peak' },
  { tab: ELEVATION_TAB, label: 'elevationGainPeaks.title', map: 'eg_peak' },
];

/**
 * Cadence alone changes its name with the sport; the other tabs use the label from the table.
 */
export const peakTabLabel = ({ tab, label }: PeakTab, workout: WorkoutRecord | null | undefined) =>
  t(tab === CADENCE_TAB && isRunningWorkout(workout) ? 'runningMetrics.cadence' : label);

/** The rows of each tab, under its number; laps have none here. */
export const peakLists = (
  samples: SampledWorkout,
  workout: WorkoutRecord | null | undefined,
): ListedRow<PeakModalRow>[][] => [
  [],
  ...DATA_PICKER_TABS.map(({ map }) => listedPeaks(samples, workout?.details?.peaks?.[map])),
];
