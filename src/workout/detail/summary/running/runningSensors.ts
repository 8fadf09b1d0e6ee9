import type { RunningMetrics } from '#/backend/types';
import type { IconName } from '#/design/text/Icon';
import { formatMeasure } from '#/locale/formatMeasure';
import { t } from '#/locale/translate';
import { serverNumber } from '#/workout-model/numbers';

type SensorKey =
  | 'cadence'
  | 'stride_length'
  | 'heart_rate'
  | 'power'
  | 'ground_contact_time'
  | 'ground_contact_balance'
  | 'vertical_oscillation'
  | 'vertical_ratio'
  | 'respiration_rate'
  | 'temperature';

interface RunningSensor {
  key: SensorKey;
  unit: string;
  decimals: number;
  icon: IconName;
}

const OTHER = 'ion/analytics-outline';

/** What watches and their sensors measure of a run, in the order in which it is shown. */
const runningSensors: readonly RunningSensor[] = [
  { key: 'cadence', unit: 'spm', decimals: 1, icon: 'ion/footsteps-outline' },
  { key: 'stride_length', unit: 'm', decimals: 2, icon: OTHER },
  { key: 'heart_rate', unit: 'bpm', decimals: 0, icon: 'ion/heart-outline' },
  { key: 'power', unit: 'W', decimals: 0, icon: 'ion/flash-outline' },
  { key: 'ground_contact_time', unit: 'ms', decimals: 0, icon: OTHER },
  { key: 'ground_contact_balance', unit: '%', decimals: 1, icon: OTHER },
  { key: 'vertical_oscillation', unit: 'cm', decimals: 1, icon: OTHER },
  { key: 'vertical_ratio', unit: '%', decimals: 1, icon: OTHER },
  { key: 'respiration_rate', unit: '', decimals: 1, icon: OTHER },
  { key: 'temperature', unit: '°C', decimals: 1, icon: 'ion/thermometer-outline' },
];

/** One sensor's figures as texts; null for one that is missing. */
export interface SensorFigures {
  key: SensorKey;
  title: string;
  unit: string;
  icon: IconName;
  min: string | null;
  avg: string | null;
  max: string | null;
}

/** A number with exactly so many decimals; null for what is none. */
export function formatDecimalMetric(value: unknown, decimals = 1): string | null {
  const number = serverNumber(value);
  return number === null ? null : formatMeasure(number, decimals, decimals);
}

/** The sensors that a run has figures of, and the names of those that it has none of. */
export function readRunningSensors(metrics: RunningMetrics | null | undefined): {
  present: SensorFigures[];
  missing: string[];
} {
  const present: SensorFigures[] = [];
  const missing: string[] = [];
  for (const { key, unit, decimals, icon } of runningSensors) {
    const title = t(`runningMetrics.${key}`);
    const range = metrics?.[key];
    const [min = null, avg = null, max = null] = [range?.min, range?.avg, range?.max].map((value) =>
      formatDecimalMetric(value, decimals),
    );
    if (min === null && avg === null && max === null) missing.push(title);
    else {
      const shownUnit = unit || t('runningMetrics.breathsPerMinute');
      present.push({ key, title, unit: shownUnit, icon, min, avg, max });
    }
  }
  return { present, missing };
}
