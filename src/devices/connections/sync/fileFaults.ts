import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { refusalPause } from '#/rides/ride';

type File = Pick<DeviceWorkoutItem, 'filename' | 'size'>;

/** A ride that was listed while it was being recorded is another file once it has ended. */
const keyOf = ({ filename, size }: File): string => `${filename}/${size}`;

/** How often a file has failed for its own sake, when it did so last, and by what code. */
export type FaultRecord = Record<string, { runs: number; at: number; code?: string }>;

const MOST_RUNS = 2;

/**
 * Files that can't be read or that the server won't take. One that failed in two syncs is left out
 * of those that begin by themselves, but for a try now and then. A press tries all of them.
 */
export class FileFaults {
  readonly record: FaultRecord = {};

  constructor(private readonly isPress = false) {}

  isAside = (file: File): boolean => !this.isPress && this.isPaused(file);

  /** Whether syncs that begin by themselves leave it out for now. */
  isPaused(file: File): boolean {
    const known = this.record[keyOf(file)];
    if (!known || known.runs < MOST_RUNS) return false;
    return Date.now() - known.at < refusalPause(known.runs - MOST_RUNS);
  }

  note(file: File, code: string): void {
    const runs = (this.record[keyOf(file)]?.runs ?? 0) + 1;
    this.record[keyOf(file)] = { runs, at: Date.now(), code };
  }

  /** Why it has failed, if it has. */
  codeOf = (file: File): string | undefined => {
    const known = this.record[keyOf(file)];
    return known && (known.code ?? 'DEVICE_SYNC_FAILED');
  };

  forgive(file: File): void {
    if (this.record[keyOf(file)]) delete this.record[keyOf(file)];
  }
}
