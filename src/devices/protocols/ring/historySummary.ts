/*
 * Writes what a record holds as one short text: a step total, minutes asleep, or the lowest and
 * highest reading. The form follows from the shape of the data, so the list and the nights are
 * dealt with before numbersOf looks for plain readings.
 */
import type { SportDetail } from './activity';
import { dataOf, type RingHistoryRecord, type RingRecordData } from './history';

const NOTHING = '—';

function range(values: readonly number[], write: (value: number) => string): string {
  if (values.length === 0) return NOTHING;
  const lowest = values.reduce((least, value) => Math.min(least, value));
  const highest = values.reduce((most, value) => Math.max(most, value));
  return `${write(lowest)}–${write(highest)}`;
}

function numbersOf(data: Exclude<RingRecordData, SportDetail[]>): (number | null)[] {
  if ('heartRates' in data) return data.heartRates;
  if ('values' in data) return data.values;
  if (!('samples' in data)) return [];
  return data.samples.flatMap((sample) => {
    if ('value' in sample) return [sample.value];
    // Both ends of an oxygen sample go in, so the range runs from the lowest minimum to the
    // highest maximum.
    return 'spo2Min' in sample ? [sample.spo2Min, sample.spo2Max] : [];
  });
}

/** What a record holds, in a few characters. */
export function ringHistorySummary(record: RingHistoryRecord): string {
  const data = dataOf(record);
  if (!data) return NOTHING;
  if (Array.isArray(data)) {
    // A step count that is no number adds 0, where NaN would spoil the whole sum.
    return String(Math.round(data.reduce((sum, { steps }) => sum + (Number(steps) || 0), 0)));
  }
  if ('nights' in data) {
    const asleep = data.nights
      .flatMap(({ stages }) => stages)
      .filter(({ stage }) => stage !== 'awake');
    return `${asleep.reduce((sum, { durationMin }) => sum + durationMin, 0)} min`;
  }
  if (record.key === 'temperature' && 'samples' in data) {
    const degrees = data.samples.flatMap((each) => ('celsius' in each ? [each.celsius] : []));
    const text = range(degrees, (value) => value.toFixed(1));
    return text === NOTHING ? text : `${text} °C`;
  }
  // Readings of 0, 62, 255 and 71 give "62–71"; if none is left, range writes the dash.
  const readings = numbersOf(data).filter((value) => value !== null && value > 0 && value !== 255);
  return range(readings as number[], String);
}
