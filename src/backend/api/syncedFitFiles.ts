/*
 * Turns an answer with the import list into complete SyncedFitFile records, whichever key the list
 * came under. Rows and bare names both pass through `fileOf`, which fills the gaps.
 */
import type { Answer, SyncedFitFile } from '#/backend/types';
import { writtenOut } from '../files/fileNames';
import { answerField, listIn, recordsOf, textOf } from './readers';

/** The server's import list, under each of the names it has had. */
export interface ImportList {
  items?: Partial<SyncedFitFile>[] | null;
  imports?: Partial<SyncedFitFile>[] | null;
  files?: string[] | null;
}

/**
 * "12" gives 12, while null and "abc" give null instead of 0 or NaN.
 */
const numberOf = (value: unknown): number | null =>
  value == null || !Number.isFinite(Number(value)) ? null : Number(value);

/**
 * An empty `normalized_filename` counts as missing too: "Ride.FIT" alone yields "ride.fit".
 */
const fileOf = (row: Partial<SyncedFitFile>): SyncedFitFile => {
  const filename = String(row.filename ?? '');
  return {
    id: row.id ?? null,
    filename,
    normalized_filename: String(row.normalized_filename || filename).toLowerCase(),
    file_size: numberOf(row.file_size) ?? 0,
    start_time: numberOf(row.start_time),
    status: row.status ?? '',
    workout_id: row.workout_id ?? null,
    source: row.source ?? '',
    error_message: row.error_message ?? null,
  };
};

export function syncedFitFiles(answer: Answer<ImportList>): SyncedFitFile[] {
  const lists = [answerField(answer, 'items'), answerField(answer, 'imports')];
  // The first list found is taken whole; `items` and `imports` are not merged.
  const rows = lists.find((each) => listIn(each));
  if (rows) return recordsOf(rows).map(fileOf);
  // Older servers send bare names, and only of files that are done.
  const names = listIn<string>(answerField(answer, 'files')) ?? [];
  return names.map((name) =>
    fileOf({ filename: writtenOut(textOf(name)), status: 'processed', source: 'legacy' }),
  );
}
