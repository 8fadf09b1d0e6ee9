import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';

type File = Pick<DeviceWorkoutItem, 'filename' | 'size'>;

/** A ride that was listed while it was being recorded is another file once it has ended. */
const keyOf = ({ filename, size }: File): string => `${filename}/${size}`;

/** How often a file has failed for its own sake, and when it did so last. */
export type FaultRecord = Record<string, { runs: number; at: number }>;

const MOST_RUNS = 2;
/** The server may have been at fault after all, or a new version may read the file. */
const ASIDE_MS = 7 * 24 * 3600 * 1000;

/**
 * Files that can't be read or that the server won't take. One that failed in two syncs is left out
 * of the next ones, and doesn't disturb anybody any more.
 */
export class FileFaults {
  constructor(readonly record: FaultRecord = {}) {}

  isAside(file: File): boolean {
    const known = this.record[keyOf(file)];
    return known !== undefined && known.runs >= MOST_RUNS && Date.now() - known.at < ASIDE_MS;
  }

  /** Whether the user is to hear of it. */
  note(file: File): boolean {
    const runs = (this.record[keyOf(file)]?.runs ?? 0) + 1;
    this.record[keyOf(file)] = { runs, at: Date.now() };
    return runs <= MOST_RUNS;
  }

  forgive(file: File): void {
    if (this.record[keyOf(file)]) delete this.record[keyOf(file)];
  }
}
