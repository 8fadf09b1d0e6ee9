import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';

type File = Pick<DeviceWorkoutItem, 'filename' | 'size'>;

/** A ride that was listed while it was being recorded is another file once it has ended. */
const keyOf = ({ filename, size }: File): string => `${filename}/${size}`;

/** How often a file has failed for its own sake, and when it did so last. */
export type FaultRecord = Record<string, { runs: number; at: number }>;

const MOST_RUNS = 2;
const HOUR_MS = 3_600_000;
const LONGEST_MS = 7 * 24 * HOUR_MS;

/** Ever longer: where the server was at fault after all, all files of a device are waiting. */
const pauseAfter = (runs: number): number =>
  Math.min(HOUR_MS * 4 ** (runs - MOST_RUNS), LONGEST_MS);

/**
 * Files that can't be read or that the server won't take. One that failed in two syncs is left out
 * of the next ones, and tried again now and then without disturbing anybody.
 */
export class FileFaults {
  constructor(readonly record: FaultRecord = {}) {}

  isAside(file: File): boolean {
    const known = this.record[keyOf(file)];
    if (!known || known.runs < MOST_RUNS) return false;
    return Date.now() - known.at < pauseAfter(known.runs);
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
