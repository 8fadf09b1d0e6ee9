import type { SampledWorkout } from '../samples/sampledWorkout';
import type { StreamSelection } from '../selection';
import { findStreamIndicesForLap, lapRecords, normalizeLapModalRows } from './laps';
import { findStreamIndicesForModalItem } from './modalItems';
import { mapPeakModalRows } from './peaks';
import type { LapModalRow, ListedRow, PeakModalRow } from './types';

/** Makes the rows of a list once for the samples that they lie on, however often they are drawn. */
function listed<Row>(make: (samples: SampledWorkout, list: object) => ListedRow<Row>[]) {
  const known = new WeakMap<object, { samples: SampledWorkout; rows: ListedRow<Row>[] }>();
  return (samples: SampledWorkout, list: unknown): ListedRow<Row>[] => {
    if (typeof list !== 'object' || list === null) return [];
    const found = known.get(list);
    if (found?.samples === samples) return found.rows;
    const rows = make(samples, list);
    known.set(list, { samples, rows });
    return rows;
  };
}

/** The length of a workout that says nothing about it. */
const UNKNOWN_SECONDS = 7200;

export const listedLaps = listed<LapModalRow>(({ points, totalTime }, list) => {
  const laps = lapRecords(list);
  return normalizeLapModalRows(list).map((row, at) => ({
    row,
    range: findStreamIndicesForLap(laps, at, points, totalTime || UNKNOWN_SECONDS),
  }));
});

export const listedPeaks = listed<PeakModalRow>(({ points }, map) =>
  mapPeakModalRows(map).map((row) => ({ row, range: findStreamIndicesForModalItem(points, row) })),
);

type Row = LapModalRow | PeakModalRow;

const intervalOf = (row: Row | undefined) => (row && 'interval' in row ? row.interval : undefined);

/**
 * The place of the row that is selected: the one with the samples of the selection. The highest value
 * and the best second may share theirs, so the length decides between them.
 */
export function markedRow(
  rows: readonly ListedRow<Row>[],
  selection: (StreamSelection & { sourceItem?: Row }) | null | undefined,
): number {
  if (!selection) return -1;
  const { start, end, sourceItem } = selection;
  const covers = ({ range }: ListedRow<Row>) =>
    range?.startIdx === Math.min(start, end) && range.endIdx === Math.max(start, end);
  const same = rows.findIndex(
    (each) => covers(each) && intervalOf(each.row) === intervalOf(sourceItem),
  );
  return same < 0 ? rows.findIndex(covers) : same;
}
