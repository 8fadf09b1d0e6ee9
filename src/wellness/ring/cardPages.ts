import type { IconName } from '#/design/text/Icon';
import { RING_DAY } from '#/devices/protocols/ring/clock';
import type { RingHistory } from '#/devices/protocols/ring/history';
import type { RingTrendPoint, RingTrends } from '#/devices/protocols/ring/trends';
import type { RingMetric } from './ringMetrics';

/** What the ring's card shows, page by page. */
export const RING_CARD_PAGES = [
  { key: 'pulse', icon: 'ion/pulse-outline' },
  { key: 'hrvDay', icon: 'ion/heart-outline' },
  { key: 'hrv', icon: 'ion/heart-outline' },
  { key: 'sleep', icon: 'ion/moon-outline' },
  { key: 'steps', icon: 'ion/footsteps-outline' },
  { key: 'stress', icon: 'ion/speedometer-outline' },
  { key: 'oxygen', icon: 'mci/water-outline' },
  { key: 'temperature', icon: 'ion/thermometer-outline' },
] as const satisfies { key: RingMetric; icon: IconName }[];

export type RingPageKey = (typeof RING_CARD_PAGES)[number]['key'];

const CARD_DAYS = 7;

export const cardStart = ({ today }: RingTrends): number => today - (CARD_DAYS - 1) * RING_DAY;

/** The days of a metric that the card shows, out of all that are known. */
export function cardPoints(trends: RingTrends, key: RingMetric): RingTrendPoint[] {
  const start = cardStart(trends);
  const points = trends.series[key].filter(({ time }) => time >= start);
  return key === 'sleep' ? points.map(({ time, value }) => ({ time, value: value / 60 })) : points;
}

export const hasReadings = (trends: RingTrends): boolean =>
  Object.values(trends.series).some((points) => (points.at(-1)?.time ?? 0) >= cardStart(trends));

/** Why a page is empty: by its name among the ring's texts. */
export function emptyReason(key: RingPageKey, { failures }: Pick<RingHistory, 'failures'>) {
  if (key !== 'hrv' && key !== 'hrvDay') return 'empty';
  if (failures.some((failure) => failure.key.startsWith('hrv_proxy:'))) return 'hrvReadFailed';
  return key === 'hrv' ? 'hrvEmpty' : 'empty';
}
