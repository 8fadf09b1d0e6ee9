/*
 * Makes the texts of the target pickers, where the index of a text is its value. The percent lists
 * pair each percent with watts, beats or a pace for one threshold, and the absolute list counts
 * whole units up to a maximum. All of them go through one shared cache, whose key must name
 * everything that the texts depend on.
 */
import { MISSING } from '#/locale/digits';
import { positiveNumber } from '#/workout-model/numbers';
import { formatPaceFromSpeedMps, formatPaceSecPerKm } from '#/workout-model/pace';
import {
  FTP_PERCENT_MAX,
  fromPercent,
  HR_PERCENT_MAX,
  type IntensityThresholds,
  metricRule,
  metricThreshold,
  PACE_PERCENT_MAX,
} from '#/workout-model/targets/metrics';
import { absoluteTargetMax } from './pickerPositions';

type Metric = string | null | undefined;

/** The text of a whole number of watts, beats or seconds per kilometre. */
export function formatAbsoluteTargetValue(value: number, metric: Metric): string {
  // NaN and infinity would otherwise be printed as they are.
  if (!Number.isFinite(value)) return MISSING;
  switch (metricRule(metric)?.category) {
    case 'power':
      return `${Math.round(value)} W`;
    case 'hr':
      return `${Math.round(value)} bpm`;
    case 'speed':
      // Here the value is seconds per kilometre, not a speed; the percent lists below start from
      // metres per second and need the other formatter.
      return formatPaceSecPerKm(value);
    default:
      return String(Math.round(value));
  }
}

const LISTS_KEPT = 16;
/**
 * Shared by every picker for as long as the module lives, hence the limit. The lists are readonly
 * because several pickers may hold the same one.
 */
const lists = new Map<string, readonly string[]>();

/** Pickers ask for the same thousands of texts whenever they are drawn. */
function optionList(name: string, count: number, text: (i: number) => string): readonly string[] {
  // The name alone decides, and text isn't called again: two lists that differ must never share a
  // name.
  const known = lists.get(name);
  if (known) return known;
  const list = Array.from({ length: count }, (_, i) => text(i));
  // When 16 lists are kept, the next new one empties the map first. Pickers that hold an old list
  // can go on using it.
  if (lists.size >= LISTS_KEPT) lists.clear();
  lists.set(name, list);
  return list;
}

/** In each of the lists the position of a text is the value that it stands for. */
export function buildFtpPercentOptions(ftp: number): readonly string[] {
  // One more than the maximum, because the list begins at 0. With an FTP of 250, index 80 reads
  // "80% (200 W)".
  return optionList(`ftp ${ftp}`, FTP_PERCENT_MAX + 1, (i) => {
    // Where no watts can be worked out, the text says 0 W; the other two percent lists leave the
    // brackets out instead.
    const watts = fromPercent(i, 'percentOfFtp', { ftp }) ?? 0;
    return `${i}% (${Math.round(watts)} W)`;
  });
}

export function buildLthrPercentOptions(ltHr: number): readonly string[] {
  return optionList(`hr ${ltHr}`, HR_PERCENT_MAX + 1, (i) => {
    const beats = fromPercent(i, 'percentOfLTHR', { ltHr });
    return beats === null ? `${i}%` : `${i}% (${Math.round(beats)} bpm)`;
  });
}

export function buildPacePercentOptions(thresholdSpeedMps: number): readonly string[] {
  return optionList(`pace ${thresholdSpeedMps}`, PACE_PERCENT_MAX + 1, (i) => {
    const speed = fromPercent(i, 'percentOfThresholdSpeed', { thresholdSpeedMps });
    // A speed of 0 is left out as well as null, since it has no pace.
    return speed ? `${i}% (${formatPaceFromSpeedMps(speed)} /km)` : `${i}%`;
  });
}

export function buildSingleTargetPercentOptions(
  metric: Metric,
  thresholds: IntensityThresholds,
): readonly string[] {
  // An unknown threshold becomes 0, which gives the builders a number to use in the cache key.
  const threshold = metricThreshold(metric, thresholds) ?? 0;
  switch (metricRule(metric)?.category) {
    case 'hr':
      return buildLthrPercentOptions(threshold);
    case 'speed':
      return buildPacePercentOptions(threshold);
    default:
      // Reads the FTP itself, because metrics without a rule end up here too.
      return buildFtpPercentOptions(positiveNumber(thresholds.ftp) ?? 0);
  }
}

export function buildAbsoluteTargetOptions(
  metric: Metric,
  thresholds: IntensityThresholds,
): readonly string[] {
  // Rounded down, so that the last index is a whole number within the maximum.
  const highest = Math.floor(absoluteTargetMax(metric, thresholds));
  // The thresholds aren't part of the name: the texts depend on the metric and the index, and the
  // thresholds change no more than the length.
  return optionList(`absolute ${metric} ${highest}`, highest + 1, (i) =>
    formatAbsoluteTargetValue(i, metric),
  );
}
