import type { SyncedFitFile } from '#/backend/types';
import { t } from '#/locale/translate';
import { importName } from '#/rides/importRows';
import type { Ride } from '#/rides/ride';
import { type DeviceFitFile, getFitFileFingerprint } from './usbBridge';

type RowStatus = 'pending' | 'uploading' | 'queued' | 'processing' | 'already_synced' | 'error';

export interface DeviceFileRow extends DeviceFitFile {
  selected: boolean;
  status: RowStatus;
  /** By what it is known on its way, once the phone has it. */
  ride?: string;
  /** Why its last upload failed. */
  error?: string;
}

/** The server has it: it can't be chosen and never goes up again. */
export const isLocked = ({ status }: DeviceFileRow): boolean =>
  status === 'queued' || status === 'processing' || status === 'already_synced';

const statuses: Record<string, RowStatus> = {
  queued: 'queued',
  processing: 'processing',
  processed: 'already_synced',
  failed: 'pending',
};

const rowStatus = (imported: string | undefined): RowStatus =>
  (imported && Object.hasOwn(statuses, imported) && statuses[imported]) || 'queued';

/** A file that is on its way: that says more than the server's list. */
export function withRide(row: DeviceFileRow, ride: Ride | undefined): DeviceFileRow {
  if (!ride) return row;
  const { stage, problem, message } = ride;
  if (stage === 'saved') return { ...row, status: 'already_synced' };
  if (stage === 'processing') return { ...row, status: 'queued' };
  if (!problem) return { ...row, status: 'uploading' };
  return { ...row, status: 'error', error: message ?? t('native.ncb609ac5384c') };
}

const keyOf = (row: SyncedFitFile): string => `${importName(row)}|${Number(row.file_size) || 0}`;

/**
 * The device's files as the server knows them. What is new is chosen; what may have come under another
 * name, as by Bluetooth, is left to the user.
 */
export function buildRows(
  files: readonly DeviceFitFile[],
  imports: readonly SyncedFitFile[],
): DeviceFileRow[] {
  const there = imports.filter(({ status }) => status !== 'failed');
  const known = new Map(there.map((row) => [keyOf(row), row]));
  const sizes = new Set(there.map((row) => Number(row.file_size)));
  return files.map((file) => {
    const { key, size } = getFitFileFingerprint(file);
    const found = known.get(key);
    if (found) return { ...file, selected: false, status: rowStatus(found.status) };
    return { ...file, selected: !size || !sizes.has(size), status: 'pending' };
  });
}

const UNITS = ['B', 'KB', 'MB', 'GB'];

export function formatBytes(bytes?: number): string {
  if (!bytes || bytes <= 0) return '—';
  let value = bytes;
  let unit = 0;
  while (value >= 1024 && unit < UNITS.length - 1) {
    value /= 1024;
    unit += 1;
  }
  return `${value.toFixed(value < 10 ? 1 : 0)} ${UNITS[unit]}`;
}
