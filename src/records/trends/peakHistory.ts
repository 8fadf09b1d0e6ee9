import { answerList } from '#/backend/api/readers';
import { abortedRead } from '#/backend/http/readCache';
import type { PeakRecord } from '#/backend/types';
import { addDays, daysBetween, type ServerDay } from '#/locale/serverDay';
import type { RecordHistoryQuery } from '../query/historyQuery';
import { fetchRecordHistoryQueued } from './recordHistories';

/** As many as the server gives at once: a full answer may lack some. */
const PAGE = 500;
const YEAR = 365;

interface Reading {
  signal?: AbortSignal;
  read?: typeof fetchRecordHistoryQueued;
}

async function readPage(
  athleteId: number,
  start: ServerDay,
  end: ServerDay,
  query: RecordHistoryQuery,
  { signal, read = fetchRecordHistoryQueued }: Reading,
): Promise<PeakRecord[]> {
  const { all_time: _, ...rest } = query;
  const page = { ...rest, start_date: start, end_date: end, best_only: false, limit: PAGE };
  return answerList(await read(athleteId, page, { signal }));
}

const joined = (...lists: readonly PeakRecord[][]): PeakRecord[] => [
  ...new Map(lists.flat().map((record) => [record.id, record])).values(),
];

/** All records between two days, in as many parts as it takes. */
export async function loadPeakHistory(
  athleteId: number,
  start: ServerDay,
  end: ServerDay,
  query: RecordHistoryQuery,
  reading: Reading = {},
): Promise<PeakRecord[]> {
  const records = await readPage(athleteId, start, end, query, reading);
  const days = daysBetween(start, end);
  if (records.length < PAGE || !(days > 0)) return records;
  const middle = addDays(start, Math.floor(days / 2));
  const left = await loadPeakHistory(athleteId, start, middle, query, reading);
  const right = await loadPeakHistory(athleteId, addDays(middle, 1), end, query, reading);
  return joined(left, right);
}

/**
 * The same for any number of years. What doesn't fit into one answer comes year by year from the end,
 * and `onPart` has all that is there so far: most look at the last year only. Before a year without
 * any record there is little, which is asked for at once.
 */
export async function loadLongPeakHistory(
  athleteId: number,
  start: ServerDay,
  end: ServerDay,
  query: RecordHistoryQuery,
  { onPart, ...reading }: Reading & { onPart?: (records: PeakRecord[]) => void } = {},
): Promise<PeakRecord[]> {
  const read = (from: ServerDay, to: ServerDay) => {
    if (reading.signal?.aborted) throw abortedRead();
    return loadPeakHistory(athleteId, from, to, query, reading);
  };
  if (daysBetween(start, end) < YEAR) return read(start, end);
  const whole = await readPage(athleteId, start, end, query, reading);
  if (whole.length < PAGE) return whole;
  let found: PeakRecord[] = [];
  let last = end;
  while (last >= start) {
    const yearBegin = addDays(last, 1 - YEAR);
    const first = yearBegin > start ? yearBegin : start;
    const year = await read(first, last);
    found = joined(year, found);
    last = addDays(first, -1);
    if (year.length === 0 && last >= start) return joined(await read(start, last), found);
    onPart?.(found);
  }
  return found;
}
