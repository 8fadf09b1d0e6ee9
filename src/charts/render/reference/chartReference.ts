/*
 * Picks the guide that explains a chart. Most types are looked up directly, while two general ones
 * are judged by the metric in their settings, which is tried against a list of patterns. Whatever
 * matches nothing ends at 'general', so a caller gets a key even for a type unknown here.
 */
import { isRecord } from '#/backend/api/readers';

/** What the guide of a chart explains. */
export type ChartReferenceKey =
  | 'pmc'
  | 'volume'
  | 'tss'
  | 'power'
  | 'zones'
  | 'body'
  | 'ftp'
  | 'wprime'
  | 'decoupling'
  | 'readiness'
  | 'durability'
  | 'scatter'
  | 'formula'
  | 'compliance'
  | 'nutrition'
  | 'intensity'
  | 'work'
  | 'elevation'
  | 'general';

const BY_TYPE = new Map<string, ChartReferenceKey>([
  ['pmc_report', 'pmc'],
  ['fitness_summery_report', 'volume'],
  ['nutrition_chart', 'nutrition'],
  ['power_profile', 'power'],
  ['peak_records', 'power'],
  ['power_duration', 'power'],
  ['time_in_zone', 'zones'],
  ['metrics_chart', 'body'],
  ['estimated_ftp', 'ftp'],
  ['w_prime', 'wprime'],
  ['decoupling', 'decoupling'],
  ['readiness', 'readiness'],
  ['durability', 'durability'],
  ['heatmap', 'tss'],
  ['scatter', 'scatter'],
  ['formula', 'formula'],
  ['compliance', 'compliance'],
]);

/** The first that a metric's name fits. */
const BY_METRIC: readonly [RegExp, ChartReferenceKey][] = [
  [/tss/, 'tss'],
  [/^distance|^total_time$|duration/, 'volume'],
  [/calor/, 'nutrition'],
  [/^(if_actual|if|intensity_factor)$/, 'intensity'],
  [/^work$/, 'work'],
  [/^total_(ascent|descent)$/, 'elevation'],
];

/**
 * The metric is turned into text first, so a missing or odd value simply fits no pattern and gives
 * 'general'. Order counts: the first fit wins, so 'tss_actual' gives 'tss'.
 */
const byMetric = (metric: unknown): ChartReferenceKey =>
  BY_METRIC.find(([name]) => name.test(String(metric)))?.[1] ?? 'general';

export function chartReferenceKey(type: string, setting?: unknown): ChartReferenceKey {
  // Settings that are no record count as empty, so the defaults below take over.
  const { workout_summery, fitness_type } = isRecord(setting) ? setting : {};
  if (type === 'fitness_summery_chart') return byMetric(fitness_type ?? 'distance');
  if (type !== 'periodic_chart') return BY_TYPE.get(type) ?? 'general';
  const summary = isRecord(workout_summery) ? workout_summery : {};
  return byMetric(summary.workout_summery_types ?? 'tss_actual');
}
