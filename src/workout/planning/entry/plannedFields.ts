/*
 * Tells whether a workout had a plan and lists the measured fields to show for a sport, each with
 * its label, unit and planned value. Stored seconds and metres are divided into the unit of the
 * field, so a plan can stand beside what the user types.
 */
import type { WorkoutRecord } from '#/backend/types';
import { t } from '#/locale/translate';
import { sportEntryProfile } from '#/workout-model/entries/sportProfile';
import { positiveNumber, roundTo } from '#/workout-model/numbers';
import type { ActualEntry } from './actualEntry';

export interface MeasuredField {
  name: 'minutes' | 'distance' | 'load';
  label: string;
  unit: string;
  /** The planned value in the field's unit. */
  plan: number | null;
}

/** Whether somebody planned what is reported. */
export const hasPlan = (workout: Partial<WorkoutRecord> | null | undefined): boolean =>
  [
    workout?.total_time_planned,
    workout?.distance_planned,
    workout?.tss_planned,
    workout?.structure,
  ].some((value) => value !== null && value !== undefined);

/**
 * Null means that there is no plan to show. With a scale of 60, 3020 seconds become 50.33 minutes.
 */
const planIn = (value: unknown, scale: number): number | null => {
  const number = positiveNumber(value);
  return number === null ? null : roundTo(number / scale, 2);
};

/** The measured fields that a sport has; `words` is where their labels are. */
export function measuredFields(
  sportId: unknown,
  loadMethod: ActualEntry['loadMethod'],
  workout: Partial<WorkoutRecord> | null | undefined,
  words: 'actualEntry' | 'manualEntry' = 'actualEntry',
): MeasuredField[] {
  const { distance, distanceUnit, distanceScale } = sportEntryProfile(sportId);
  // Order here is the order of the result. Minutes are in every list, distance needs a sport that
  // has one, and load is left out when it is estimated from effort, since nobody types it then.
  const fields: (MeasuredField | false)[] = [
    {
      name: 'minutes',
      label: t(`${words}.duration`),
      unit: t('manualEntry.minutes'),
      plan: planIn(workout?.total_time_planned, 60),
    },
    distance && {
      name: 'distance',
      label: t(`${words}.distance`),
      unit: t(`actualEntry.${distanceUnit}`),
      plan: planIn(workout?.distance_planned, distanceScale),
    },
    loadMethod === 'manual' && {
      name: 'load',
      label: t(`${words}.load`),
      unit: 'TSS',
      plan: planIn(workout?.tss_planned, 1),
    },
  ];
  // Conditions that failed left a false in the list, which must go before callers read the fields.
  return fields.filter((field) => field !== false);
}
