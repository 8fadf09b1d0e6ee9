/*
 * Sums up the bars of a periodic chart in one translated sentence. Values that aren't finite
 * numbers are dropped first, then the periods that may be incomplete. A clear change from the
 * earlier half to the later one decides the sentence; only when the halves lie close does the
 * spread around the mean decide it.
 */
import { isFiniteNumber } from '#/design/kit/plot';
import { persianDateDigits } from '#/locale/digits';
import type { TextKey } from '#/locale/texts';
import { t } from '#/locale/translate';
import { mean } from '#/workout-model/numbers';
import { type ChartGrouping, groupingName } from '../kit/days';

/**
 * A metric that isn't listed here still gets a sentence, with a general text in place of its name.
 */
const METRICS = new Map<string, TextKey>([
  ['tss_actual', 'display.s75a5e815ab4a'],
  ['total_time', 'display.s7d5e5446086e'],
  ['distance', 'display.sdde39463bab2'],
  ['calories', 'display.s1fa54d8350b2'],
  ['work', 'display.s563b4893f49c'],
  ['if_actual', 'display.s6da281ced7a9'],
  ['total_ascent', 'display.s9c86808e6185'],
  ['total_descent', 'display.s239dfe07e914'],
]);

/** In percent of the whole; 0 where there is none. */
const percent = (part: number, whole: number): number =>
  whole > 0 ? Math.round((part / whole) * 100) : 0;

/** One sentence on the trend of a periodic chart, or on how even it is; nothing without values. */
export function buildPeriodicInsight(
  buckets: readonly { value: unknown; cut?: boolean }[],
  metric: string,
  grouping: ChartGrouping,
): string | undefined {
  const numbers = (some: typeof buckets) => some.map(({ value }) => value).filter(isFiniteNumber);
  const all = numbers(buckets);
  if (all.length === 0) return undefined;
  // The first and the last period are seldom whole.
  const values = all.length >= 6 ? all.slice(1, -1) : numbers(buckets.filter(({ cut }) => !cut));
  const sentence = (key: TextKey, share?: number) =>
    t(key, {
      p0: t(METRICS.get(metric) ?? 'native.n8b5ac09e71e4'),
      p1: persianDateDigits(share),
      p2: groupingName(grouping),
    });
  // Two halves need a value each; a short chart whose buckets are nearly all cut ends here.
  if (values.length < 2) return sentence('native.n382b65eff1b3');

  // An odd count gives the middle value to the earlier half: 5 values are split into 3 and 2.
  const half = Math.ceil(values.length / 2);
  const before = mean(values.slice(0, half));
  // Means of 40 and then 50 give 25. An earlier mean of 0 gives 0, so a start from nothing is
  // judged by its spread below.
  const change = percent(mean(values.slice(half)) - before, before);
  if (change >= 15) return sentence('native.n3a8b83791554', change);
  if (change <= -15) return sentence('native.n4a9cf785973d', -change);

  const middle = mean(values);
  const deviation = Math.sqrt(mean(values.map((value) => (value - middle) ** 2)));
  // The standard deviation in percent of the mean: 100 and 110 have a mean of 105 and a deviation
  // of 5, which gives 5.
  const variation = percent(deviation, middle);
  if (variation <= 15) return sentence('native.nca1b93a39666', variation);
  return sentence(variation <= 30 ? 'native.ndeaa239da0fe' : 'native.nc6bfacd21211', variation);
}
