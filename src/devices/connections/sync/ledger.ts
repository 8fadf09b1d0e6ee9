import type { SyncedFitFile } from '#/backend/types';
import type { DeviceWorkoutItem } from '#/devices/protocols/deviceWorkout';
import { importName, isImported, type KnownImports } from '#/rides/importRows';
import { type DeviceSyncCheckpoint, receiptOfRow, type SyncReceipt } from './checkpoint';
import type { FileFaults } from './fileFaults';

/** Which files of a sync are how far. */
export class SyncLedger {
  readonly received: Set<number>;
  private readonly processed: Set<number>;
  /** Those that the server has. */
  private readonly queued: Set<number>;
  private readonly receipts: Map<number, SyncReceipt>;

  constructor(
    private readonly checkpoint: DeviceSyncCheckpoint,
    readonly faults: FileFaults,
  ) {
    this.processed = new Set(checkpoint.processed);
    this.receipts = new Map(checkpoint.receipts?.map(({ timestamp, row }) => [timestamp, row]));
    this.queued = new Set([...this.processed, ...this.receipts.keys()]);
    this.received = new Set(this.queued);
  }

  get items(): DeviceWorkoutItem[] {
    return this.checkpoint.items;
  }

  /** Nothing more comes of it in this sync: it is a workout, or it was set aside. */
  isSettled = (item: DeviceWorkoutItem): boolean =>
    this.processed.has(item.timestamp) || this.faults.isAside(item);

  /** The server hasn't got it, or could make nothing of it. */
  isUnsent(item: DeviceWorkoutItem): boolean {
    const receipt = this.receipts.get(item.timestamp);
    return !this.isSettled(item) && (!receipt || receipt.status === 'failed');
  }

  /** Takes a file as known that the server has by another upload. */
  adopt(item: DeviceWorkoutItem, known: KnownImports | null): boolean {
    const row = known?.find(item);
    if (!row) return false;
    if (importName(row) === item.filename.toLowerCase()) this.note(item, row);
    else this.settle(item);
    return true;
  }

  /** Keeps what the server last said of a file. */
  note(item: DeviceWorkoutItem, row: SyncedFitFile): void {
    this.receipts.set(item.timestamp, receiptOfRow(row));
    this.received.add(item.timestamp);
    this.queued.add(item.timestamp);
    if (isImported(row)) this.settle(item);
  }

  private settle(item: DeviceWorkoutItem): void {
    this.received.add(item.timestamp);
    this.queued.add(item.timestamp);
    this.processed.add(item.timestamp);
    this.faults.forgive(item);
  }

  /** The files that the server works on, with what it last said of them. */
  underWay(): { item: DeviceWorkoutItem; receipt: SyncReceipt }[] {
    return this.items.flatMap((item) => {
      const receipt = this.receipts.get(item.timestamp);
      const open = receipt && receipt.status !== 'failed' && !this.processed.has(item.timestamp);
      return open ? [{ item, receipt }] : [];
    });
  }

  counts() {
    return {
      total: this.items.length,
      received: this.received.size,
      queued: this.queued.size,
      done: this.processed.size,
    };
  }

  /** Comes last in the next sync, so that it doesn't hold up the others again. */
  postpone(item: DeviceWorkoutItem): void {
    this.items.splice(this.items.indexOf(item), 1);
    this.items.push(item);
  }

  /** The checkpoint, with all of this written into it. */
  write(): string {
    const { checkpoint } = this;
    checkpoint.processed = [...this.processed];
    checkpoint.received = [...this.received];
    checkpoint.receipts = Array.from(this.receipts, ([timestamp, row]) => ({ timestamp, row }));
    return JSON.stringify(checkpoint);
  }
}
