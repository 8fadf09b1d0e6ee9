import type { ChartSetting } from '#/backend/types';

/** Built in English; screens show the translation of the value. */
const options = <Value extends string>(labels: Record<Value, string>) =>
  (Object.entries(labels) as [Value, string][]).map(([value, label]) => ({ value, label }));

export const PEAK_TYPE_OPTIONS = options({
  power: 'Power',
  heart_rate: 'Heart Rate',
  speed: 'Speed',
  pace: 'Pace',
  cadence: 'Cadence',
  pace_by_distance_peak: 'Pace by Distance',
});

export const PEAK_DURATION_OPTIONS = options({
  '5sec': '5 sec',
  '10sec': '10 sec',
  '12sec': '12 sec',
  '20sec': '20 sec',
  '30sec': '30 sec',
  '1min': '1 min',
  '2min': '2 min',
  '5min': '5 min',
  '6min': '6 min',
  '10min': '10 min',
  '12min': '12 min',
  '20min': '20 min',
  '30min': '30 min',
  '60min': '60 min',
  '90min': '90 min',
  '120min': '120 min',
  '180min': '180 min',
  '5hrs': '5 hrs',
  '10hrs': '10 hrs',
  '24hrs': '24 hrs',
});

export const WORKOUT_SUMMARY_TYPE_OPTIONS = options({
  tss_actual: 'TSS',
  distance: 'Distance',
  total_time: 'Duration',
  calories: 'Calories',
  if_actual: 'Intensity Factor',
  total_ascent: 'Elevation Gain',
  total_descent: 'Elevation Loss',
  work: 'Kilojoules',
});

export const BEST_PEAK_COUNT_OPTIONS = Array.from({ length: 10 }, (_, at) => at + 1);

type PeakType = (typeof PEAK_TYPE_OPTIONS)[number]['value'];
type PeakDuration = (typeof PEAK_DURATION_OPTIONS)[number]['value'];
export type SummaryMetric = (typeof WORKOUT_SUMMARY_TYPE_OPTIONS)[number]['value'];

interface BestPeakSettings {
  show_best_peaks: boolean;
  number_of_best_peaks: number;
  peak_types: PeakType;
  /** In the order of the user's choice; null is stored where none was sent. */
  durations: PeakDuration[] | null;
}

/** What the load chart reads of a stored setting, under the server's names. */
interface Groups {
  pmc: {
    show_pmc: boolean;
    fitness_CTL_constant: number;
    fitness_CTL_start: number;
    fatigue_ATL_constant: number;
    fatigue_ATL_start: number;
    show_IF: boolean;
    show_TSS: boolean;
    show_CTL: boolean;
    show_ATL: boolean;
    show_form_TSB: boolean;
    show_form_TSB_fill: boolean;
  };
  workout_summery: {
    show_workout_summery: boolean;
    workout_summery_types: SummaryMetric;
    /** As stored: `chartGrouping` reads it. */
    group_by: unknown;
    show_planed_vs_actual_values: boolean;
  };
  best_peaks_1: BestPeakSettings;
  best_peaks_2: BestPeakSettings;
}

/** Title, appearance and whatever else a chart's setting holds stay beside the groups. */
export type PmcChartSettings = Groups & ChartSetting;

export type PartialPmcSettings = { [Group in keyof Groups]?: Partial<Groups[Group]> | null };

const bestPeaks = (peak_types: PeakType): BestPeakSettings => ({
  show_best_peaks: false,
  number_of_best_peaks: 1,
  peak_types,
  durations: ['5sec', '10min'],
});

/** Made anew for each setting, which may be changed. */
const usualSettings = (): Groups => ({
  pmc: {
    show_pmc: true,
    fitness_CTL_constant: 42,
    fitness_CTL_start: 0,
    fatigue_ATL_constant: 7,
    fatigue_ATL_start: 0,
    show_IF: false,
    show_TSS: false,
    show_CTL: true,
    show_ATL: true,
    show_form_TSB: true,
    show_form_TSB_fill: false,
  },
  workout_summery: {
    show_workout_summery: false,
    workout_summery_types: 'tss_actual',
    group_by: 'week',
    show_planed_vs_actual_values: false,
  },
  best_peaks_1: bestPeaks('power'),
  best_peaks_2: bestPeaks('heart_rate'),
});

export const DEFAULT_PMC_CHART_SETTINGS = usualSettings();

/** A whole setting: what was never stored has its usual value, what was is kept, null included. */
export function mergePmcSettings(
  stored?: PartialPmcSettings | ChartSetting | null,
): PmcChartSettings {
  const given = { ...stored } as PartialPmcSettings & ChartSetting;
  const usual = usualSettings();
  return {
    ...given,
    pmc: { ...usual.pmc, ...given.pmc },
    workout_summery: { ...usual.workout_summery, ...given.workout_summery },
    best_peaks_1: { ...usual.best_peaks_1, ...given.best_peaks_1 },
    best_peaks_2: { ...usual.best_peaks_2, ...given.best_peaks_2 },
  };
}
