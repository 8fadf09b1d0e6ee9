import type { KeyBelow } from '#/locale/texts';
import { OPTIONAL_PERFORMANCE_INSIGHTS, type OptionalInsight } from '../layout/items';

/** The analysis cards, in the order in which they stand where nobody has arranged them. */
export type PerformanceInsight = OptionalInsight | 'power_duration';

/** Those with a guide of their own. */
export type ExplainedInsight = KeyBelow<'charts.insightGuides'>;

const [ANNUAL, ...POWER_INSIGHTS] = OPTIONAL_PERFORMANCE_INSIGHTS;

export const PERFORMANCE_INSIGHTS: readonly PerformanceInsight[] = [
  ANNUAL,
  'power_duration',
  ...POWER_INSIGHTS,
];
