import type { RingTrends } from '#/devices/protocols/ring/trends';
import { formatMeasure } from '#/locale/formatMeasure';
import { hoursAndMinutes } from '../checkin/checkinModel';

/** What a ring measures, or what follows from it. */
export type RingMetric = keyof RingTrends['series'];

export const RING_ANALYTICS_GROUPS = {
  activity: ['steps', 'distance', 'calories'],
  sleepGroup: ['sleep', 'sleepEfficiency', 'sleepPulse', 'hrv', 'sleepOxygen', 'sleepTemperature'],
  vitals: ['pulse', 'hrvDay', 'stress', 'oxygen', 'temperature'],
} as const satisfies Record<string, readonly RingMetric[]>;

export type RingGroup = keyof typeof RING_ANALYTICS_GROUPS;

export const ringGroups = Object.keys(RING_ANALYTICS_GROUPS) as RingGroup[];

export const metricsOf = (group: RingGroup): readonly RingMetric[] => RING_ANALYTICS_GROUPS[group];

export const groupOf = (metric: RingMetric): RingGroup =>
  ringGroups.find((group) => metricsOf(group).includes(metric)) ?? 'vitals';

interface About {
  unit?: string;
  decimals?: number;
  note?: 'sleepEfficiencyNote' | 'hrvNote' | 'oxygenNote';
}

export const RING_METRICS: Record<RingMetric, About> = {
  steps: {},
  distance: { unit: 'km', decimals: 2 },
  calories: { unit: 'kcal' },
  sleep: {},
  sleepEfficiency: { unit: '%', note: 'sleepEfficiencyNote' },
  sleepPulse: { unit: 'bpm' },
  hrv: { note: 'hrvNote' },
  sleepOxygen: { unit: '%', note: 'oxygenNote' },
  sleepTemperature: { unit: '°C', decimals: 1 },
  pulse: { unit: 'bpm' },
  hrvDay: { note: 'hrvNote' },
  stress: {},
  oxygen: { unit: '%', note: 'oxygenNote' },
  temperature: { unit: '°C', decimals: 1 },
};

/** A number with its unit: 97%, but 36.4 °C. */
export function withUnit(value: number, { unit, decimals = 0 }: About): string {
  const number = formatMeasure(value, decimals, decimals);
  return [number, unit].filter(Boolean).join(unit === '%' ? '' : ' ');
}

export const ringValue = (metric: RingMetric, value: number): string =>
  metric === 'sleep' ? hoursAndMinutes(value) : withUnit(value, RING_METRICS[metric]);

const palettes: { metrics: RingMetric[]; color: string; gradientColor: string }[] = [
  { metrics: ['pulse', 'sleepPulse'], color: '#C93662', gradientColor: '#F78C75' },
  { metrics: ['hrv', 'hrvDay'], color: '#138B80', gradientColor: '#61CEB2' },
  { metrics: ['sleep', 'sleepEfficiency'], color: '#6554BF', gradientColor: '#B394E7' },
  { metrics: ['oxygen', 'sleepOxygen'], color: '#247CB4', gradientColor: '#72CDE1' },
  { metrics: ['temperature', 'sleepTemperature'], color: '#B56423', gradientColor: '#F2B45E' },
  { metrics: ['stress'], color: '#B46F28', gradientColor: '#EBB967' },
];
const activity = { color: '#51872A', gradientColor: '#B6E66F' };

/** The colours in which the charts of a ring draw a metric. */
export function ringChartPalette(metric: RingMetric): { color: string; gradientColor: string } {
  const { color, gradientColor } =
    palettes.find(({ metrics }) => metrics.includes(metric)) ?? activity;
  return { color, gradientColor };
}
