import { writtenOut } from '#/backend/files/fileNames';
import { sameId } from '#/backend/store/ids';
import type { SyncedFitFile } from '#/backend/types';
import { positiveNumber } from '#/workout-model/numbers';

type NamedRow = Pick<SyncedFitFile, 'filename' | 'normalized_filename'>;

/** The name of a file in the server's import list, in lower case. */
export const importName = ({ normalized_filename, filename }: NamedRow): string =>
  (normalized_filename || filename || '').toLowerCase();

/** Whether the file has become a workout. */
export const isImported = (row: SyncedFitFile): boolean =>
  row.status === 'processed' && positiveNumber(row.workout_id) !== null;

/** Whether the server still works on it. */
export const isUnderWay = ({ status }: SyncedFitFile): boolean =>
  status === 'queued' || status === 'processing';

/** A row without a size says nothing against any. */
export const hasSize = ({ file_size }: Pick<SyncedFitFile, 'file_size'>, size: number): boolean =>
  !file_size || Number(file_size) === size;

export const baseName = (path: string): string =>
  path.replaceAll('\\', '/').split('/').at(-1) ?? '';

/** The rows of a file that was sent: by their id, or by their name where none was told. */
export function importsOf(
  rows: readonly SyncedFitFile[],
  { importId, importName: name }: { importId?: SyncedFitFile['id']; importName?: string },
): SyncedFitFile[] {
  if (importId != null) return rows.filter(({ id }) => sameId(id, importId));
  const wanted = name && writtenOut(name).toLowerCase();
  return rows.filter((row) =>
    [row.filename, row.normalized_filename].some(
      (path) => baseName(path ?? '').toLowerCase() === wanted,
    ),
  );
}

const SAME_START_MS = 60_000;
/** The server writes times in seconds, or in milliseconds, which are above this. */
const LATEST_SECONDS = 1e12;

/** When the workout of an import began, in milliseconds; NaN while nobody knows. */
export const startOf = ({ start_time }: Partial<SyncedFitFile>): number => {
  const start = Number(start_time ?? Number.NaN);
  return start < LATEST_SECONDS ? start * 1000 : start;
};

/** A file that may have been imported before. */
export interface ImportCandidate {
  filename: string;
  size: number;
  /** ISO text, or empty. */
  startedAt?: string;
}

type Rows<Key> = Map<Key, SyncedFitFile[]>;

function groupRows<Key>(
  rows: readonly SyncedFitFile[],
  keyOf: (row: SyncedFitFile) => Key,
): Rows<Key> {
  const groups: Rows<Key> = new Map();
  for (const row of rows) {
    const key = keyOf(row);
    const group = groups.get(key);
    if (group) group.push(row);
    else groups.set(key, [row]);
  }
  return groups;
}

/** The server's import list, for finding many files in it. */
export class KnownImports {
  private readonly byName: Rows<string>;
  private readonly imported: SyncedFitFile[];
  /** Grouped once a name isn't found, which is rare. */
  private sizes: Rows<number> | undefined;

  constructor(rows: readonly SyncedFitFile[]) {
    this.byName = groupRows(
      rows.filter((row) => isImported(row) || isUnderWay(row)),
      importName,
    );
    this.imported = rows.filter(isImported);
  }

  private bySize(size: number): SyncedFitFile[] {
    this.sizes ??= groupRows(this.imported, ({ file_size }) => Number(file_size));
    return (size && this.sizes.get(size)) || [];
  }

  /**
   * The import of this file. One that came by another road bears another name there, and is known by
   * its size and start.
   */
  find({ filename, size, startedAt }: ImportCandidate): SyncedFitFile | undefined {
    const named = this.byName.get(filename.toLowerCase()) ?? [];
    const same = (row: SyncedFitFile) => hasSize(row, size);
    const found = named.find((row) => isImported(row) && same(row)) ?? named.find(same);
    if (found) return found;
    const start = Date.parse(startedAt ?? '');
    return this.bySize(size).find((row) => Math.abs(startOf(row) - start) <= SAME_START_MS);
  }

  /** Whether any import has this size: the file may well be the same. */
  hasSize = (size: number): boolean => this.bySize(size).length > 0;
}
