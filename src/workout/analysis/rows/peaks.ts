/*
 * Reads peak maps of unknown shape into sorted rows, and finds the title and the tab to show for
 * them. Entries without a numeric value are dropped, and the rest get an interval even if they
 * don't state one. An interval of 0 stands for the maximum throughout: it decides which rows are
 * merged into one and which title is used.
 */
import { isRecord } from '#/backend/api/readers';
import { t } from '#/locale/translate';
import { positiveNumber, serverNumber } from '#/workout-model/numbers';
import type { ModalItem } from './modalItems';
import type { PeakModalRow, PickerTab } from './types';

const known = (value: unknown): number | undefined => serverNumber(value) ?? undefined;

/**
 * Gives a list of one or none, so that flatMap leaves out unusable entries.
 */
function peakOf(entry: unknown): PeakModalRow[] {
  if (!isRecord(entry)) return [];
  const value = serverNumber(entry.value);
  if (value === null) return [];
  const [begin, end] = [known(entry.begin), known(entry.end)];
  // At least 1, since an entry that begins and ends in the same second would otherwise pass for
  // the maximum.
  const between =
    begin !== undefined && end !== undefined ? Math.max(1, Math.abs(end - begin)) : undefined;
  return [
    {
      value,
      interval: known(entry.interval) ?? between ?? 0,
      wkg: known(entry.wkg),
      label: typeof entry.label === 'string' ? entry.label : undefined,
      begin,
      end,
      start_time: known(entry.start_time) ?? begin,
      time_stamp: known(entry.time_stamp) ?? end,
    },
  ];
}

/** The peaks of a map, the shortest first; of several maxima only the highest. */
export function normalizePeakMap(map: unknown): PeakModalRow[] {
  const peaks = isRecord(map) ? Object.values(map).flatMap(peakOf) : [];
  const maxima = peaks.filter(({ interval }) => interval === 0);
  // Without maxima this is -Infinity, nothing matches it and only the others are returned. Of
  // equal maxima the first is kept.
  const highest = Math.max(...maxima.map(({ value }) => value));
  const maximum = maxima.find(({ value }) => value === highest);
  const others = peaks
    .filter(({ interval }) => interval !== 0)
    .sort((a, b) => a.interval - b.interval);
  return maximum ? [maximum, ...others] : others;
}

export const mapPeakModalRows = (map: unknown): PeakModalRow[] =>
  normalizePeakMap(map).map((peak) => ({ ...peak, title: peak.label }));

export function peakIntervalSeconds(row: ModalItem): number | null {
  const begin = serverNumber(row.begin ?? row.start_time);
  const end = serverNumber(row.end ?? row.time_stamp ?? row.end_time);
  // Keeps its sign, unlike the span in peakOf: an end before the begin gives no length.
  const between = begin !== null && end !== null ? end - begin : null;
  return positiveNumber(row.interval) ?? positiveNumber(between);
}

interface TitleParameters {
  n?: number | string;
  duration?: string;
}

/** The texts of peak titles, by what they are asked for. */
export function peakTitleT(key: string, { n, duration = '' }: TitleParameters = {}): string {
  // Looks for a part of the key, so the prefix doesn't matter. A key that matches nothing gives
  // back the bare duration.
  const asks = (name: string) => key.includes(name);
  const p0 = n ?? '';
  if (key === 'workoutCurve.maximum') return t('workoutCurve.maximum');
  if (asks('peakDurationSec')) return t('native.n78431a2f3d71', { p0 });
  if (asks('peakDurationMin')) return t('native.naf12e89cb633', { p0 });
  if (asks('peakDurationHour')) return t('native.n1654a52ee8de', { p0 });
  if (asks('peakSelectionTitle')) return t('native.n52423c7f1513', { p0: duration });
  return asks('selectedRange') ? t('native.nc83c9020a828') : duration;
}

export function formatPeakSelectionTitle(
  item: ModalItem,
  translate: typeof peakTitleT = peakTitleT,
): string {
  const { interval, label, title } = item;
  // Has to come before the length is worked out, which would pass over the 0 and use the times
  // instead.
  if (serverNumber(interval) === 0) return translate('workoutCurve.maximum');
  const titled = (duration: string) =>
    translate('workoutDetail.map.peakSelectionTitle', { duration });
  const long = (unit: string, n: number | string) =>
    titled(translate(`workoutDetail.map.peakDuration${unit}`, { n }));

  const seconds = peakIntervalSeconds(item);
  if (seconds !== null) {
    // 45 stays 45 seconds, 90 rounds to 2 minutes and 5400 becomes 1.5 hours. From 3570 seconds up
    // to the hour, rounding gives 60 minutes.
    if (seconds < 60) return long('Sec', seconds);
    if (seconds < 3600) return long('Min', Math.round(seconds / 60));
    return long('Hour', (seconds / 3600).toFixed(1));
  }
  // The title is read only if the label is null or undefined; a blank label leads to the general
  // text.
  const written = (label ?? title ?? '').trim();
  return written ? titled(written) : translate('workoutDetail.map.selectedRange');
}

/** The list that is opened: the one asked for, or the first one of peaks that has any. */
export function resolvePeakPickerTab(counts: readonly number[], requested: PickerTab): PickerTab {
  // Tab 0 is kept even when its count is 0. With counts of 3, 0, 0 and 5, asking for tab 1 opens
  // tab 3; if no later tab has entries, the request stands.
  if (requested === 0 || (counts[requested] ?? 0) > 0) return requested;
  const found = counts.findIndex((count, tab) => tab > 0 && count > 0);
  return found < 0 ? requested : (found as PickerTab);
}
