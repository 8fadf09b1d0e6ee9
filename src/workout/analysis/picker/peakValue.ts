/*
 * Turns the number of a peak into text, with the unit and rounding that its tab calls for. A value
 * that serverNumber can't read becomes MISSING before any tab is looked at. Tabs without a branch
 * of their own end in the power format, where W/kg falls back to watts if it can't be worked out.
 */
import { workoutDigits } from '#/design/text/digits';
import { MISSING } from '#/locale/digits';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import { formatAnnualRecord } from '#/workout-model/recordValues';
import {
  CADENCE_TAB,
  ELEVATION_TAB,
  HEART_RATE_TAB,
  type PeakModalRow,
  type PickerTab,
  SPEED_TAB,
} from '../rows/types';

export type PowerUnit = 'W' | 'W/kg';

interface PeakContext {
  tab: PickerTab;
  /** Runners count steps, of which the server's strides have two. */
  running: boolean;
  powerUnit: PowerUnit;
  weightKg?: number | null;
}

/**
 * The peak's own wkg wins. Otherwise 253.6 W at 70 kg gives 3.6228…, shown as 3.62; without a
 * positive weight the result is null, never a division by zero.
 */
function perKilogram({ value, wkg }: PeakModalRow, weightKg: number | null | undefined) {
  const weight = positiveNumber(weightKg);
  return serverNumber(wkg) ?? (weight === null ? null : value / weight);
}

/** The value of a peak with its unit. */
export function formatPeakValue(row: PeakModalRow, context: PeakContext): string {
  const { tab, running, powerUnit, weightKg } = context;
  const value = serverNumber(row.value);
  if (value === null) return MISSING;
  const whole = (number: number, unit: string) => workoutDigits(`${formatMeasure(number)} ${unit}`);
  if (tab === ELEVATION_TAB) return `${formatAnnualRecord(value, 'elevation_gain')} m`;
  if (tab === SPEED_TAB) return workoutDigits(`${roundedUp(value)} kph`);
  if (tab === HEART_RATE_TAB) return whole(value, 'bpm');
  if (tab === CADENCE_TAB) {
    // 88 strides read as 176 steps for a runner, and as 88 rpm otherwise.
    return running ? whole(value * 2, t('runningMetrics.cadenceUnit')) : whole(value, 'rpm');
  }
  const relative = powerUnit === 'W/kg' ? perKilogram(row, weightKg) : null;
  return relative === null ? whole(value, 'W') : workoutDigits(`${relative.toFixed(2)} W/kg`);
}

/** With one decimal; 42.25 is 42.3. */
const roundedUp = (value: number): string => (Math.round(value * 10) / 10).toFixed(1);
